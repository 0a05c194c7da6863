#include "scenario/ScenarioMessage.h"

#include "engine/core/Text.h"
#include "scenario/ScenarioCsv.h"

using namespace engine;

int ScenarioMessage::getStringLength(std::string_view text)
{
    static constexpr int TOO_LONG = 100;

    const int length = utf8::length(text);
    return length < TOO_LONG ? length : 0;
}

std::string ScenarioMessage::getString(std::string_view text, int count, int from)
{
    return utf8::cut(text, from, count);
}

// The name is read as a text too, but without a name of its own: a player may call himself "[player]".
static void resolve(std::string_view text, std::string_view playerName, Colour& colour, ScenarioMessage& message)
{
    static constexpr Colour GREEN{27, 219, 46};

    while (!text.empty()) {
        if (text.front() != '[') {
            const size_t bytes = utf8::step(text, 0);
            message.text += text.substr(0, bytes);
            message.colours.push_back(colour);
            text.remove_prefix(bytes);
            continue;
        }
        const size_t end = text.find(']');
        if (end == std::string_view::npos)
            return;
        std::string tag(text.substr(0, end));
        std::erase(tag, '[');
        text.remove_prefix(end + 1);

        if (tag == "player")
            resolve(playerName, {}, colour, message);
        else if (tag == "player1char")
            resolve(utf8::cut(playerName, 0, 1), {}, colour, message);
        else if (tag == "color0" || tag == "color1")
            colour = tag == "color0" ? WHITE : GREEN;
    }
}

ScenarioMessage ScenarioMessageManager::parseMessage(std::string_view text, std::string_view playerName)
{
    ScenarioMessage message;
    Colour colour = WHITE;
    resolve(text, playerName, colour, message);
    return message;
}

void ScenarioMessageManager::setCsv(std::string_view bytes, std::string_view playerName)
{
    m_messages.clear();
    for (ScenarioCsv csv(bytes, ScenarioCsv::Quotes::group); !csv.isAtEnd();) {
        const std::string id = csv.getCellString(), speaker = csv.getCellString(), text = csv.getCellString();
        if (id.empty() || text.empty())
            continue;
        ScenarioMessage& message = m_messages[id] = parseMessage(text, playerName);
        message.speaker = speaker;
    }
}

const ScenarioMessage* ScenarioMessageManager::getMessage(const std::string& id) const
{
    const auto found = m_messages.find(id);
    return found == m_messages.end() ? nullptr : &found->second;
}
