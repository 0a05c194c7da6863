#pragma once

#include <string>
#include <vector>

namespace engine {

// The outside services for measurement and cross-promotion. Here they only log and remember.
class Services {
public:
    static Services& shared();
    static void set(Services* services); // null: the remembering ones
    virtual ~Services() = default;

    struct Measurement {
        virtual ~Measurement() = default;
        virtual void conversion(const std::string& url) = 0;
        virtual void appStart() = 0;
        virtual void parameter(const std::string& name, const std::string& value) = 0;
        virtual void event(
            const std::string& name, const std::string& product, double price, const std::string& currency) = 0;
        virtual void lifetimeValue(int point) = 0; // 3915 after the tutorial, 3916 after a purchase
    };
    struct Promotion {
        virtual ~Promotion() = default;
        virtual void debugMode(bool on) = 0;
        virtual void appStart() = 0;
        virtual void conversion(const std::string& userId) = 0;
        virtual void showBanner(const std::string& kind, const std::string& place) = 0;
        virtual void hideBanner() = 0;
    };

    virtual Measurement& measurement() = 0;
    virtual Promotion& promotion() = 0;
    virtual std::vector<std::string> takeCalls() = 0; // one line each, since the last time
};

}
