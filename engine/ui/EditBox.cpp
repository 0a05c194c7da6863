#include "engine/ui/EditBox.h"

#include "engine/draw/View.h"
#include "engine/java/Java.h"

namespace engine {

static constexpr float MARGIN = 5; // of the text, left and right

static EditBox* editedBox = nullptr;
static int lastNumber = 0;

// ---- The way from the platform, in its place among the touches

static void arrivedText(int number, const std::string& text)
{
    TouchDispatcher::shared().post([=] { EditBox::textChanged(number, text); });
}

static void arrivedEnd(int number, const std::string& text)
{
    TouchDispatcher::shared().post([=] { EditBox::textDone(number, text); });
}

[[maybe_unused]] static const bool registered = [] {
    java::addNatives({"TextField", {java::native<arrivedText>("textChanged"), java::native<arrivedEnd>("textDone")}});
    return true;
}();

static bool closeByKey()
{
    if (!editedBox)
        return false;
    editedBox->close();
    return true;
}

static void closeByTouch(Point world)
{
    if (editedBox && !Rect({}, editedBox->contentSize()).contains(editedBox->toNode(world)))
        editedBox->close();
}

// ---- The box

EditBox* EditBox::create(Size size, SpriteFrame* background, Insets insets)
{
    auto* box = engine::create<EditBox>();
    box->m_background->setInsets(insets);
    if (background)
        box->m_background->setFrame(background);
    box->setContentSize(size);
    return box;
}

EditBox::EditBox()
{
    m_background = NineSlice::create();
    m_label = TextLabel::create();
    m_label->setAnchor({0, 0.5f});
    m_label->setAlign(Align::left);
    Node::addChild(m_background, -1, TAG_NONE);
    Node::addChild(m_label, 0, TAG_NONE);
    addTarget({this, &EditBox::pressed}, TOUCH_UP_INSIDE);
}

EditBox::~EditBox()
{
    drop();
}

EditBox* EditBox::openBox()
{
    return editedBox;
}

void EditBox::setText(std::string_view text)
{
    m_text = text;
    layOut();
}

void EditBox::setFont(std::string_view file, float size)
{
    m_label->setFont(file);
    m_label->setFontSize(size);
    layOut();
}

void EditBox::setContentSize(Size size)
{
    Control::setContentSize(size);
    m_background->setPreferredSize(size);
    m_background->setPosition(size.width / 2, size.height / 2);
    layOut();
}

// A text that is too long for the box shows its beginning.
void EditBox::layOut()
{
    const auto [width, height] = contentSize();
    const float room = width - 2 * MARGIN;
    m_label->setBox({});
    m_label->setText(m_text);
    if (const Size natural = m_label->contentSize(); natural.width > room && room > 0)
        m_label->setBox({room, natural.height});
    m_label->setPosition(MARGIN, height / 2);
}

void EditBox::tintChanged()
{
    m_background->setColor(getDisplayedColor());
    m_background->setOpacity(getDisplayedOpacity());
    m_label->setOpacity(getDisplayedOpacity());
}

// ---- An entry

void EditBox::pressed(Object*, unsigned)
{
    open();
}

template <class... A>
void EditBox::tell(void (EditBoxListener::*event)(EditBox*, A...), A... what)
{
    if (!m_listener)
        return;
    const Ref<Object> hold(as<Object>(m_listener));
    (m_listener->*event)(this, what...);
}

void EditBox::open()
{
    if (editedBox && editedBox != this)
        editedBox->close();
    if (editedBox || !isEnabled() || !isOnStage()) // Whoever heard of that end may have opened another.
        return;
    TouchDispatcher::shared().setBackFilter(closeByKey);
    TouchDispatcher::shared().setTouchWatcher(closeByTouch);

    const Ref<EditBox> hold(this);
    editedBox = this;
    m_number = ++lastNumber;
    m_fieldPlace = {};
    placeField();
    scheduleUpdate();
    tell(&EditBoxListener::editBoxEditingDidBegin);
}

void EditBox::placeField()
{
    const Rect area = toWorldTransform().apply(Rect({}, contentSize()));
    const Point upperLeft = View::shared().toPixels({area.minX(), area.maxY()});
    const Point lowerRight = View::shared().toPixels({area.maxX(), area.minY()});
    const Rect place(upperLeft, {lowerRight.x - upperLeft.x, lowerRight.y - upperLeft.y});
    if (place == m_fieldPlace)
        return;
    m_fieldPlace = place;
    java::callJava("TextField", "open", "(ISIIIIIII)V", m_number, m_text, m_maxLength, static_cast<int>(m_mode),
        static_cast<int>(m_returnType), static_cast<int>(place.minX()), static_cast<int>(place.minY()),
        static_cast<int>(place.size.width), static_cast<int>(place.size.height));
}

void EditBox::update(float)
{
    if (isShown())
        placeField();
    else
        drop();
}

void EditBox::drop()
{
    if (!isOpen())
        return;
    java::callJava("TextField", "close", "(I)V", m_number);
    m_number = 0;
    editedBox = nullptr;
    unscheduleUpdate();
}

void EditBox::close()
{
    if (!isOpen())
        return;
    const Ref<EditBox> hold(this);
    drop();
    tell(&EditBoxListener::editBoxEditingDidEnd);
    tell(&EditBoxListener::editBoxReturn);
}

void EditBox::take(const std::string& typed)
{
    const std::string text = m_maxLength > 0 ? utf8::cut(typed, 0, m_maxLength) : typed;
    if (text == m_text)
        return;
    setText(text);
    tell<const std::string&>(&EditBoxListener::editBoxTextChanged, text);
}

void EditBox::textChanged(int number, const std::string& text)
{
    const Ref<EditBox> box(editedBox);
    if (box && box->m_number == number)
        box->take(text);
}

void EditBox::textDone(int number, const std::string& text)
{
    const Ref<EditBox> box(editedBox);
    if (!box || box->m_number != number)
        return;
    box->take(text);
    box->close();
}

void EditBox::setEnabled(bool enabled)
{
    if (!enabled)
        drop();
    Control::setEnabled(enabled);
}

void EditBox::setVisible(bool visible)
{
    if (!visible)
        drop();
    Control::setVisible(visible);
}

void EditBox::exit()
{
    drop();
    Control::exit();
}

}
