#pragma once

#include "engine/layout/LayoutFile.h"
#include "engine/layout/LayoutHooks.h"
#include "engine/node/Node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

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
    const std::string& running() const { return m_running; }
    float runningDuration() const;
    const std::string& lastCompleted() const { return m_lastCompleted; }    // changes only at an end
    void setListener(TimelineListener* listener) { m_listener = listener; } // one, not kept alive; may be null
    TimelineListener* listener() const { return m_listener; }

    // Where the sounds of timelines go.
    static void setSoundHook(void (*play)(const std::string& file));

private:
    friend class LayoutReader;
    friend class TimelineRun;

    struct Track {
        Ref<Node> node;
        std::shared_ptr<const LayoutFile> file; // keeps `track`
        const LayoutTrack* track;
    };
    struct Callback {
        const LayoutTimeline::Key* key;
        Selector<Node*> call;
    };
    struct Sequence {
        const LayoutTimeline* timeline;
        std::vector<Track> tracks;
        std::vector<Callback> callbacks;
    };

    const Sequence* find(std::string_view name) const;

    Node* m_root = nullptr; // keeps this object
    std::shared_ptr<const LayoutFile> m_file;
    std::vector<Sequence> m_sequences;
    std::string m_running, m_lastCompleted;
    TimelineListener* m_listener = nullptr;
};

}
