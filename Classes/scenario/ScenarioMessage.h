#pragma once

#include "engine/math/Geometry.h"
#include "scenario/ScenarioCommand.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// What somebody says in a story, with its tags resolved.
struct ScenarioMessage {
    std::string speaker; // may be empty
    std::string text;
    std::vector<engine::Colour> colours; // one for each character

    static int getStringLength(std::string_view text); // in characters; 0 for 100 and more
    static std::string getString(std::string_view text, int count, int from);
};

// The messages of one story, by id. Their file has three cells a row: id, speaker, text.
//
// In a text, [player] stands for the player's name and [player1char] for its first character; [color1] makes what
// follows green, [color0] white again. Other tags are dropped.
class ScenarioMessageManager {
public:
    void setCsv(std::string_view bytes, std::string_view playerName);
    const ScenarioMessage* getMessage(const std::string& id) const; // null when there is none
    static ScenarioMessage parseMessage(std::string_view text, std::string_view playerName);

private:
    std::map<std::string, ScenarioMessage> m_messages;
};

// What has been shown so far, the oldest first. The story's player keeps the messages.
class ScenarioMessageLog {
public:
    struct Log {
        const ScenarioMessage* message;
        ScenarioCommand::TextSize size;
        const ScenarioMessage *choice1 = nullptr, *choice2 = nullptr; // that it asked to choose from
    };

    void add(const Log& entry) { m_entries.push_back(entry); }
    int count() const { return static_cast<int>(m_entries.size()); }
    const Log& get(int index) const { return m_entries.at(index); }

private:
    std::vector<Log> m_entries;
};
