#pragma once

#include "engine/node/Label.h"
#include "scenario/ScenarioMessage.h"

// The typewriter. It draws a message character by character, each in its colour, onto a canvas that takes the place of
// a label's own picture. Lines break only at line feeds; what passes the canvas's edge is cut off.
//
// The label's texture keeps its pixels, so the text outlasts a lost graphics context.
class ScenarioLabelFont : public engine::Object {
public:
    // The label gives the font. Without a size, in points, the canvas fits the text; null when that is empty.
    static ScenarioLabelFont* create(engine::TextLabel* label, const ScenarioMessage& message, engine::Size size = {});
    static void showWhole(engine::TextLabel* label, const ScenarioMessage& message);
    static engine::Image* createImage(const engine::TextLabel* label, std::string_view text); // null for nothing

    void reset(const ScenarioMessage& message); // on the same canvas
    void clearString();
    void setLineSpacing(float points) { m_lineSpacing = points; }

    int length() const; // in characters, however many
    // Goes on until so many characters stand. False when they did already.
    bool showString(int count);
    const engine::Image* canvas() const { return m_canvas; }

private:
    void type(std::string_view character, engine::Colour colour);

    engine::Ref<engine::TextLabel> m_label;
    engine::Ref<engine::Image> m_canvas;
    ScenarioMessage m_message;
    float m_lineSpacing = 0;
    int m_shown = 0;
    size_t m_shownBytes = 0;
    int m_x = 0, m_y = 0, m_lineHeight = 0; // pixels, from the upper left corner
};
