#include "engine/ui/Button.h"

namespace engine {

static constexpr float GROWTH = 0.1f;
static constexpr float ZOOM_SECONDS = 0.05f;

// What a state shows: its own, or what the normal state has. Null when there is neither.
template <class T>
static const T* shown(const std::map<unsigned, T>& byState, unsigned state)
{
    auto found = byState.find(state);
    if (found == byState.end())
        found = byState.find(STATE_NORMAL);
    return found == byState.end() ? nullptr : &found->second;
}

Button* Button::create(SpriteFrame* background, std::string_view title, std::string_view font, float fontSize)
{
    auto* button = engine::create<Button>();
    if (!title.empty())
        button->setTitleLabel(TextLabel::create(title, font, fontSize));
    if (background)
        button->setBackground(background);
    return button;
}

Button::Button()
{
    m_background = NineSlice::create();
    Node::addChild(m_background, -1, TAG_NONE);
}

void Button::setBackground(SpriteFrame* frame, unsigned state)
{
    m_frames[state] = frame;
    refresh();
    layOut();
}

void Button::setTitle(std::string_view title, unsigned state)
{
    m_titles[state] = title;
    if (!m_title)
        setTitleLabel(TextLabel::create());
    refresh();
    layOut();
}

std::string Button::title(unsigned state) const
{
    const std::string* title = shown(m_titles, state);
    return title ? *title : std::string();
}

void Button::setTitleColour(Colour colour, unsigned state)
{
    m_titleColours.emplace(STATE_NORMAL, WHITE);
    m_titleColours[state] = colour;
    refresh();
}

void Button::setTitleLabel(Node* node)
{
    removeChild(m_title);
    m_title = node;
    const Label* label = titleLabel();
    if (!label)
        return;
    m_shownTitle = label->text();
    if (!m_shownTitle.empty())
        m_titles[STATE_NORMAL] = m_shownTitle;
    node->setAnchor({0.5f, 0.5f});
    Node::addChild(node, 0, TAG_NONE);
    refresh();
    layOut();
}

void Button::setContentSize(Size size)
{
    m_preferred = size;
    layOut();
}

// Without a preferred size it is as large as its picture, or else as its title.
void Button::layOut()
{
    Size size = m_preferred;
    if (size == Size())
        size = m_background->originalSize();
    if (size == Size() && m_title)
        size = m_title->contentSize();

    Control::setContentSize(size);
    const Point centre{size.width / 2, size.height / 2};
    m_background->setPreferredSize(size);
    m_background->setPosition(centre);
    if (m_title)
        m_title->setPosition(centre);
}

void Button::refresh()
{
    const Ref<SpriteFrame>* frame = shown(m_frames, state());
    if (frame)
        m_background->setFrame(*frame);
    Label* label = titleLabel();
    if (!label)
        return;
    // Only what differs between the states is written, so that a text set on the label itself stays.
    if (const std::string* title = shown(m_titles, state()); title && *title != m_shownTitle)
        label->setText(m_shownTitle = *title);
    if (const Colour* colour = shown(m_titleColours, state()))
        label->setLabelColor(*colour);
}

void Button::tintChanged()
{
    m_background->setColor(getDisplayedColor());
    m_background->setOpacity(getDisplayedOpacity());
}

// ---- Growing under the finger

// By a timer of its own and not by an action, which others may stop before the button has its size back.
void Button::pressChanged(bool pressed)
{
    if (m_zoom == 0 && !isTouchActionRunning()) {
        m_restScaleX = scaleX();
        m_restScaleY = scaleY();
    }
    m_zoomGoal = pressed && m_zooms ? 1 : 0;
    if (isTouchActionRunning())
        scheduleEvery({this, &Button::stepZoom}, 0);
}

void Button::stepZoom(float seconds)
{
    const float way = seconds / ZOOM_SECONDS;
    setZoom(std::clamp(m_zoomGoal, m_zoom - way, m_zoom + way));
    if (!isTouchActionRunning())
        unschedule({this, &Button::stepZoom});
}

void Button::setZoom(float zoom)
{
    m_zoom = zoom;
    setScale(m_restScaleX * (1 + GROWTH * zoom), m_restScaleY * (1 + GROWTH * zoom));
}

void Button::exit()
{
    Control::exit();
    m_zoomGoal = 0;
    if (m_zoom != 0)
        setZoom(0);
    unschedule({this, &Button::stepZoom});
}

}
