#pragma once

#include "engine/layout/LayoutFile.h"
#include "engine/layout/LayoutHooks.h"
#include "engine/node/Node.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SpriteFrame;
class TimelineRun;

// The named timelines of one layout file. Its root node keeps them as its user object.
//
// Running another timeline replaces the one that runs, which then reports nothing. The end comes from the frame's
// action phase, never from inside run(): last keyframes, callbacks still due, the follower started, the listener told.
// A timeline that the listener starts wins over the follower. Time passes only while the root is on the stage.
class Timelines : public Object {
public:
    static Timelines* of(const Node* root); // null when it has none

    // Applies the first keyframes at once; with a tween above 0 it glides there from the present values. An unknown
    // name does nothing, keeps what runs and logs once.
    void run(std::string_view name, float tween = 0);
    void stop(); // no report
    bool has(std::string_view name) const;
    float duration(std::string_view name) const; // 0 when unknown
    const std::string& running() const;          // "" when none does
    float runningDuration() const;
    const std::string& lastCompleted() const { return m_lastCompleted; }    // changes only at an end
    void setListener(TimelineListener* listener) { m_listener = listener; } // one, not kept alive; may be null
    TimelineListener* listener() const { return m_listener; }

    // Where the sounds of timelines go.
    static void setSoundHook(void (*play)(const std::string& file));

    // What the layout says of one of its nodes, for tests and play files that look for members and selectors. Null for
    // nodes that code made. Asks the timelines of all its parents.
    static const LayoutNode* recordOf(const Node* node);

private:
    friend class LayoutReader;
    friend class TimelineRun;

    // A node of the layout with a name, a selector or tracks.
    struct Kept {
        Ref<Node> node; // null for the root, which keeps this object
        const LayoutNode* record;
    };
    struct Due {
        float time;
        Selector<Node*> call;
        const std::string* sound; // null for a call
    };
    struct Sequence {
        const LayoutTimeline* timeline;
        std::vector<Due> due; // by time
    };

    Timelines(std::shared_ptr<const LayoutFile> file, Size parentSize);
    void keep(Node* node, const LayoutNode& record);
    // The layout is complete: its callbacks find their functions, and what starts by itself does so.
    void attach(Node* root);
    const Sequence* find(std::string_view name) const;
    const Sequence* findOrLog(std::string_view name) const;

    Node* m_root = nullptr;
    std::shared_ptr<const LayoutFile> m_file;
    Size m_parentSize;
    std::vector<Kept> m_kept;
    std::map<const LayoutValue*, Ref<SpriteFrame>> m_frames; // of the keys, also when the caches are emptied
    std::vector<Sequence> m_sequences;
    TimelineRun* m_run = nullptr; // kept by the root's actions
    std::string m_lastCompleted;
    TimelineListener* m_listener = nullptr;
};

}
