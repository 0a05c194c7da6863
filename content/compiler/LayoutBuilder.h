#pragma once

#include "content/compiler/Contract.h"
#include "content/compiler/Problems.h"
#include "engine/layout/LayoutFile.h"

#include <functional>

namespace content {

struct KindRule;

// A compiled layout with what it relies on, for the checks.
struct Layout {
    // Names that the file's root must answer.
    enum class Asks { member, control, menu, callback };
    struct Question {
        Asks asks;
        std::string name;
        Place place;
        std::string className = {}; // of a member's node
        std::string layout = {};    // whose root the node is instead
    };
    struct Use {
        std::string name;
        Place place;
    };
    struct CustomProperty {
        std::string name, className;
        Place place;
    };
    struct Touchable {
        Place place;
        bool isFullScreenItem;
    };

    std::string name; // "scene/CCBSceneShop"
    Place place;
    engine::LayoutFile file;
    std::vector<Question> questions;
    std::vector<CustomProperty> customProperties;
    std::vector<Touchable> touchables;
    std::vector<Use> pictures, fonts, particles, layouts;
};

// Where the file of a layout lies below the search path.
std::string layoutPath(const std::string& name);

// Turns an expanded source into a layout, and the containers that scroll views have in place into layouts of their own.
class LayoutBuilder {
public:
    // `sheetOf` answers the sheet that holds a picture, or an empty text.
    LayoutBuilder(const Contract& contract, std::function<std::string(const std::string&)> sheetOf, Problems& problems)
        : m_contract(contract),
          m_sheetOf(std::move(sheetOf)),
          m_problems(problems)
    {}

    std::vector<Layout> build(const std::string& name, const Source& source);

private:
    engine::LayoutTimeline readTimeline(const Source::Field& field);
    std::vector<engine::LayoutTimeline::Key> readTimelineKeys(const Source& source) const;

    engine::LayoutNode buildNode(const Source& source, bool isRoot);
    void readNode(const Source& source, bool isRoot, engine::LayoutNode& node);
    const KindRule& chooseKind(const Source& source, bool isRoot) const;
    void checkFields(const Source& source, const KindRule& rule, bool isRoot);
    void readKind(const KindRule& rule, const Source& source, engine::LayoutNode& node);
    void readCommon(const Source& source, bool isRoot, engine::LayoutNode& node);
    void readCustom(const Source& custom, engine::LayoutNode& node);
    void readSelector(const Source& press, const Source* events, engine::LayoutNode& node);
    void readContainer(const Source& scroll, engine::LayoutNode& node);
    void noteTouchable(const engine::LayoutNode& node, const Place& place);

    void readTracks(const Source& keys, engine::LayoutNode& node);
    engine::LayoutTrack readTrack(const engine::LayoutTimeline& timeline, const Source::Field& field);

    void add(engine::LayoutNode& node, const std::string& name, engine::LayoutValue value, const Place& place);
    engine::LayoutValue resolved(engine::LayoutValue value, const Place& place);

    const Contract& m_contract;
    std::function<std::string(const std::string&)> m_sheetOf;
    Problems& m_problems;
    Layout m_layout;
    std::vector<Layout> m_containers;
};

}
