/*
 * Turns calls meant for outside measurement and promotion services into lines of text, which are
 * logged and kept until takeCalls() fetches them. Callers go through Services::shared(), which
 * answers the object given to set() or, without one, a built-in recorder. The recorder's two parts
 * share one list, so their lines stand in the order of the calls.
 */
#include "engine/java/Services.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"

#include <utility>

namespace engine {

class RememberingServices : public Services {
public:
    Measurement& measurement() override { return m_measurement; }
    Promotion& promotion() override { return m_promotion; }
    // Hands the lines over and leaves an empty list behind, so no line is answered twice.
    std::vector<std::string> takeCalls() override { return std::exchange(m_calls, {}); }

private:
    void note(std::string call)
    {
        // Logging comes before the move, which takes the text away. Passing it through %s keeps a
        // percent sign in a url from being read as a format.
        log(LogLevel::info, "services", "%s", call.c_str());
        m_calls.push_back(std::move(call));
    }

    struct NotingMeasurement : Measurement {
        explicit NotingMeasurement(RememberingServices& services) : services(services) {}

        void conversion(const std::string& url) override { services.note("measurement conversion " + url); }
        void appStart() override { services.note("measurement appStart"); }
        void parameter(const std::string& name, const std::string& value) override
        {
            services.note("measurement parameter " + name + " " + value);
        }
        void event(
            const std::string& name, const std::string& product, double price, const std::string& currency) override
        {
            // %g keeps six significant digits: 4.99 stays 4.99, while 1234567 becomes 1.23457e+06.
            services.note(
                format("measurement event %s %s %g %s", name.c_str(), product.c_str(), price, currency.c_str()));
        }
        void lifetimeValue(int point) override { services.note(format("measurement lifetimeValue %d", point)); }

        RememberingServices& services;
    };

    struct NotingPromotion : Promotion {
        explicit NotingPromotion(RememberingServices& services) : services(services) {}

        void debugMode(bool on) override { services.note(on ? "promotion debugMode on" : "promotion debugMode off"); }
        void appStart() override { services.note("promotion appStart"); }
        void conversion(const std::string& userId) override { services.note("promotion conversion " + userId); }
        void showBanner(const std::string& kind, const std::string& place) override
        {
            services.note("promotion showBanner " + kind + " " + place);
        }
        void hideBanner() override { services.note("promotion hideBanner"); }

        RememberingServices& services;
    };

    // Both parts keep a reference to this object, so it must not be copied or moved.
    NotingMeasurement m_measurement{*this};
    NotingPromotion m_promotion{*this};
    std::vector<std::string> m_calls;
};

static Services* chosen = nullptr;

Services& Services::shared()
{
    static RememberingServices remembering;
    return chosen ? *chosen : remembering;
}

void Services::set(Services* services)
{
    // Ownership stays with the caller: the object must live until another one or null is set.
    chosen = services;
}

}
