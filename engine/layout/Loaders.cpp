/*
 * Turns the named properties of a layout record into setter calls on a node. Tables of rules map a
 * property name to the value type it accepts and a function that applies it; for plain setters the
 * templates work out both from the signature. A loader makes a node and holds a list of such
 * tables, searched from the most specific down to the one for plain nodes. LoaderLibrary hands the
 * loaders out by class name, and the reader calls createNode first and then apply for each
 * property that is not custom.
 */
#include "engine/layout/Loaders.h"

#include "engine/layout/LayoutReader.h"
#include "engine/node/Label.h"
#include "engine/node/NineSlice.h"
#include "engine/node/ParticleSystem.h"
#include "engine/ui/Button.h"
#include "engine/ui/Menu.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

#include <unordered_map>

namespace engine {

namespace {

    using Type = LayoutValue::Type;

    struct Given {
        const LayoutValue& value;
        std::string_view part; // of "frame.disabled": "disabled"
        LayoutReader& reader;
    };

    unsigned stateOf(const Given& given)
    {
        // "frame.disabled" gives STATE_DISABLED; no part, or an unknown one, means the normal
        // state.
        return given.part == "highlighted" ? STATE_HIGHLIGHTED
               : given.part == "disabled"  ? STATE_DISABLED
               : given.part == "selected"  ? STATE_SELECTED
                                           : STATE_NORMAL;
    }

    // How a value of the layout becomes the argument of a setter.
    template <class T>
    struct Argument;
    // The general template has no body, so a setter whose argument type is not listed here does
    // not compile. TYPE is what the value must be for from() to be called.
    template <>
    struct Argument<bool> {
        static constexpr Type TYPE = Type::boolean;
        static bool from(const Given& given) { return given.value.boolean(); }
    };
    template <>
    struct Argument<int> {
        static constexpr Type TYPE = Type::integer;
        static int from(const Given& given) { return given.value.integer; }
    };
    template <>
    struct Argument<uint8_t> {
        static constexpr Type TYPE = Type::integer;
        static uint8_t from(const Given& given)
        {
            // Without the limits the cast would wrap, and 300 would come out as 44 instead of 255.
            return static_cast<uint8_t>(std::clamp(given.value.integer, 0, 255));
        }
    };
    template <>
    struct Argument<float> {
        static constexpr Type TYPE = Type::numbers;
        static float from(const Given& given) { return given.value.number(); }
    };
    // Resolved when the property is applied, against the size that the reader holds at that
    // moment: the content size of the parent, or for a root the size handed to its reader.
    template <>
    struct Argument<Point> {
        static constexpr Type TYPE = Type::place;
        static Point from(const Given& given) { return resolvePlace(given.value, given.reader.parentSize()); }
    };
    template <>
    struct Argument<Size> {
        static constexpr Type TYPE = Type::place;
        static Size from(const Given& given) { return resolveSize(given.value, given.reader.parentSize()); }
    };
    template <>
    struct Argument<Insets> {
        static constexpr Type TYPE = Type::numbers;
        static Insets from(const Given& given)
        {
            const LayoutValue& value = given.value;
            return {value.number(0), value.number(1), value.number(2), value.number(3)};
        }
    };
    template <>
    struct Argument<Colour> {
        static constexpr Type TYPE = Type::colour;
        static Colour from(const Given& given)
        {
            const ColourAlpha colour = given.value.colour;
            // The alpha is dropped; opacity is a property of its own.
            return {colour.r, colour.g, colour.b};
        }
    };
    template <>
    struct Argument<std::string_view> {
        static constexpr Type TYPE = Type::text;
        static std::string_view from(const Given& given) { return given.value.text; }
    };
    template <>
    struct Argument<SpriteFrame*> {
        static constexpr Type TYPE = Type::frame;
        static SpriteFrame* from(const Given& given) { return resolveFrame(given.value); }
    };
    template <>
    struct Argument<Align> {
        static constexpr Type TYPE = Type::integer;
        static Align from(const Given& given) { return static_cast<Align>(std::clamp(given.value.integer, 0, 2)); }
    };
    template <>
    struct Argument<VerticalAlign> {
        static constexpr Type TYPE = Type::integer;
        static VerticalAlign from(const Given& given)
        {
            return static_cast<VerticalAlign>(std::clamp(given.value.integer, 0, 2));
        }
    };
    template <>
    struct Argument<ScrollView::Direction> {
        static constexpr Type TYPE = Type::integer;
        static ScrollView::Direction from(const Given& given)
        {
            return static_cast<ScrollView::Direction>(std::clamp(given.value.integer, 1, 3));
        }
    };
    template <>
    struct Argument<Selector<Object*>> {
        static constexpr Type TYPE = Type::selector;
        static Selector<Object*> from(const Given& given) { return given.reader.menuSelector(given.value.text); }
    };

    // What a kind does with a property. A value of another type is skipped, like a property that the kind lacks.
    struct Rule {
        // NodeLoader::apply compares this first, so the function may read the fields of that type
        // without asking.
        Type type;
        void (*apply)(Node& node, const Given& given);
    };

}

// The keys are views and must outlive the map, which string literals do. A named struct, unlike an
// alias, can also be declared ahead without showing Rule.
struct PropertyRules : std::unordered_map<std::string_view, Rule> {
    using unordered_map::unordered_map;
};

namespace {

    // A rule for nodes that are a T; others skip it.
    template <class T, class Apply>
    Rule rule(Type type, Apply)
    {
        // A function pointer can hold no captures, so the behaviour travels as the type Apply and
        // is made anew inside with Apply{}. That works only for lambdas that capture nothing.
        return {type, [](Node& node, const Given& given) {
                    if (T* typed = as<T>(&node))
                        Apply{}(*typed, given);
                }};
    }
    template <auto SETTER, class T, class A>
    Rule rule(void (T::*)(A))
    {
        using Value = Argument<std::remove_cvref_t<A>>;
        // The setter is a template argument for the same reason. T is the class that declares it,
        // so an inherited setter gives a rule for nodes of the base class. A setter taking bool
        // yields Type::boolean and Argument<bool>::from.
        return rule<T>(Value::TYPE, [](T& node, const Given& given) { (node.*SETTER)(Value::from(given)); });
    }
    template <auto SETTER, class T, class A>
    Rule rule(void (T::*)(A, unsigned))
    {
        using Value = Argument<std::remove_cvref_t<A>>;
        // Chosen by the second parameter: such a setter also gets the state named after the dot.
        return rule<T>(
            Value::TYPE, [](T& node, const Given& given) { (node.*SETTER)(Value::from(given), stateOf(given)); });
    }
    // The property is the argument of a setter, or of one that takes the state of a control too.
    template <auto SETTER>
    Rule set()
    {
        // Passed twice: as a template argument to be called later, and as a function argument so
        // that T and A can be deduced.
        return rule<SETTER>(SETTER);
    }

    // Every loader knows these, since the constructor of NodeLoader adds them. The cast picks one
    // overload of setPosition. The Tinted rules do nothing on a node that is not Tinted.
    const PropertyRules NODE = {
        {"place", set<static_cast<void (Node::*)(Point)>(&Node::setPosition)>()},
        {"size", set<&Node::setContentSize>()},
        {"anchor", rule<Node>(Type::numbers,
                       [](Node& node, const Given& given) {
                           node.setAnchor({given.value.number(0), given.value.number(1)});
                       })},
        {"scale", rule<Node>(Type::numbers,
                      [](Node& node, const Given& given) {
                          // One number scales both axes: 2 gives 2 and 2, while 2 and 3 stay
                          // apart.
                          node.setScale(given.value.number(0), given.value.number(1, given.value.number(0)));
                      })},
        {"rotation", set<&Node::setRotation>()},
        {"visible", set<&Node::setVisible>()},
        {"z", set<&Node::setZ>()},
        {"tag", set<&Node::setTag>()},
        {"colour", set<&Tinted::setColor>()},
        {"opacity", set<&Tinted::setOpacity>()},
        {"cascadeColour", set<&Tinted::setCascadeColorEnabled>()},
        {"cascadeOpacity", set<&Tinted::setCascadeOpacityEnabled>()},
    };

    const PropertyRules LAYER = {
        {"touch", set<&Layer::setTouchEnabled>()},
        {"oneTouch", set<&Layer::setOneTouchMode>()},
        {"keypad", set<&Layer::setKeypadEnabled>()},
        {"priority", set<&Layer::setTouchPriority>()},
    };

    const PropertyRules MENU = {
        {"enabled", set<&Menu::setEnabled>()},
    };

    // One table for two picture classes. Its "insets" rule tests for NineSlice, so it is skipped
    // on a plain Sprite.
    template <class T>
    PropertyRules pictureRules()
    {
        return {
            {"frame", set<&T::setFrame>()},
            {"texture",
                rule<T>(Type::texture, [](T& picture, const Given& given) { picture.setFile(given.value.file); })},
            {"flipX", set<&T::setFlipX>()},
            {"flipY", set<&T::setFlipY>()},
            {"blend", rule<T>(Type::text,
                          [](T& picture, const Given& given) {
                              if (given.value.text == "add") // The normal one comes with the picture.
                                  picture.setBlend(BLEND_ADD);
                          })},
            {"insets", set<&NineSlice::setInsets>()},
        };
    }
    const PropertyRules SPRITE = pictureRules<Sprite>(), NINE_SLICE = pictureRules<NineSlice>();

    const PropertyRules LABEL = {
        {"text", set<&Label::setText>()},
        {"align", set<&Label::setAlign>()},
    };

    const PropertyRules TEXT_LABEL = {
        {"font", rule<TextLabel>(Type::font,
                     [](TextLabel& label, const Given& given) {
                         label.setFont(given.value.file);
                         label.setFontSize(given.value.number());
                     })},
        {"box", rule<TextLabel>(Type::numbers,
                    [](TextLabel& label, const Given& given) {
                        label.setBox({given.value.number(0), given.value.number(1)});
                    })},
        {"verticalAlign", set<&TextLabel::setVerticalAlign>()},
    };

    // "font" and "box" repeat names from TEXT_LABEL, which works because a kind here uses one
    // table or the other. The size in a font value is not read.
    const PropertyRules BITMAP_LABEL = {
        {"font", rule<BitmapLabel>(
                     Type::font, [](BitmapLabel& label, const Given& given) { label.setFont(given.value.file); })},
        {"box", set<&BitmapLabel::setWidthLimit>()},
    };

    const PropertyRules CONTROL = {
        {"press", rule<Control>(Type::selector,
                      [](Control& control, const Given& given) {
                          control.addTarget(given.reader.controlSelector(given.value.text), given.value.integer);
                      })},
        {"priority", set<&Control::setTouchPriority>()},
        {"enabled", set<&Control::setEnabled>()},
        {"touch", set<&Control::setTouchEnabled>()},
    };

    const PropertyRules BUTTON = {
        {"frame", set<&Button::setBackground>()},
        {"insets", set<&Button::setInsets>()},
        {"title", set<&Button::setTitle>()},
        {"titleColour", set<&Button::setTitleColour>()},
        {"font", rule<Button>(Type::font,
                     [](Button& button, const Given& given) {
                         const std::string& file = given.value.file;
                         // The ending decides the class of label, and the comparison is
                         // case-sensitive. The size is read only for the other fonts.
                         if (file.ends_with(".fnt"))
                             button.setTitleLabel(BitmapLabel::create({}, file));
                         else
                             button.setTitleLabel(TextLabel::create({}, file, given.value.number()));
                     })},
        {"zoom", set<&Button::setZoomOnTouch>()},
    };

    const PropertyRules SLIDER = {
        {"range", rule<Slider>(Type::numbers,
                      [](Slider& slider, const Given& given) {
                          // Numbers 0, 100 and 30 give a range of 0 to 100 at 30; with none at all
                          // it is 0 to 1 at 0. The value is set last, when both of its new bounds
                          // are in place.
                          slider.setMinimum(given.value.number(0));
                          slider.setMaximum(given.value.number(1, 1));
                          slider.setValue(given.value.number(2));
                      })},
    };

    const PropertyRules IMAGE_ITEM = {
        {"frame", rule<ImageItem>(Type::frame,
                      [](ImageItem& item, const Given& given) {
                          // An image item has a setter per look instead of state flags. A part
                          // other than these two, "highlighted" included, sets the normal frame.
                          SpriteFrame* frame = resolveFrame(given.value);
                          if (given.part == "selected")
                              item.setSelectedFrame(frame);
                          else if (given.part == "disabled")
                              item.setDisabledFrame(frame);
                          else
                              item.setNormalFrame(frame);
                      })},
        {"press", set<&ImageItem::setPressed>()},
        {"enabled", set<&ImageItem::setEnabled>()},
    };

    const PropertyRules SCROLL_VIEW = {
        {"container", rule<ScrollView>(Type::layout,
                          [](ScrollView& view, const Given& given) {
                              // Being of type layout, this runs in the reader's second pass, when
                              // "size" has been applied, so the container is measured against the
                              // view's own size. The sub-layout resolves names in its own root.
                              view.setContainer(given.reader.subLayout(given.value.file, view.contentSize()));
                          })},
        {"direction", set<&ScrollView::setDirection>()},
        {"clip", set<&ScrollView::setClipping>()},
        {"bounce", set<&ScrollView::setBouncing>()},
    };

    // Of the kinds that the game derives no classes from.
    class KindLoader : public NodeLoader {
    public:
        using Make = Node* (*)(const LayoutReader& reader);

        // The base constructor has already added NODE. Later tables go in front of earlier ones,
        // so list them from general to special.
        KindLoader(Make make, const std::vector<const PropertyRules*>& kinds) : m_make(make)
        {
            for (const PropertyRules* rules : kinds)
                know(*rules);
        }
        // The reader must not be null here, because some kinds need properties to create the node.
        Node* createNode(Node*, LayoutReader* reader) override { return m_make(*reader); }

    private:
        Make m_make;
    };

    // The three pictures are needed at creation, so they are fetched by their full names before
    // any property is applied. None of the slider's tables has a "frame" rule, so apply() later
    // passes over them. A picture not given is null.
    Node* makeSlider(const LayoutReader& reader)
    {
        const auto frame = [&](std::string_view name) {
            const LayoutValue* value = reader.property(name);
            return value ? resolveFrame(*value) : nullptr;
        };
        return Slider::create(frame("frame"), frame("frame.progress"), frame("frame.knob"));
    }

    Node* makeParticles(const LayoutReader& reader)
    {
        const LayoutValue* file = reader.property("file");
        // Null makes LayoutReader::makeNode log an error and put a plain node in its place.
        return file ? ParticleSystem::create(file->text) : nullptr;
    }

}

NodeLoader::NodeLoader()
{
    know(NODE);
}

Node* NodeLoader::createNode(Node*, LayoutReader*)
{
    return Node::create();
}

void NodeLoader::know(const PropertyRules& rules)
{
    // Putting each table in front makes special rules hide general ones: a Button searches BUTTON,
    // CONTROL, NODE. Only the address is kept, so a table has to outlive the loader.
    m_rules.insert(m_rules.begin(), &rules);
}

void NodeLoader::apply(Node* node, const LayoutProperty& property, LayoutReader& reader)
{
    const std::string_view name = property.name;
    // "frame.disabled" splits into "frame" and "disabled". Without a dot find gives npos, which
    // min turns into the length, so the whole name is looked up and the part is empty.
    const size_t dot = std::min(name.find('.'), name.size());
    for (const PropertyRules* rules : m_rules) {
        const auto found = rules->find(name.substr(0, dot));
        if (found == rules->end())
            continue;
        const std::string_view part = dot < name.size() ? name.substr(dot + 1) : std::string_view();
        // The first table that has the name decides. If its type does not fit, the search still
        // ends, and a general rule of the same name is not tried.
        if (found->second.type == property.value.type)
            found->second.apply(*node, {property.value, part, reader});
        return;
    }
}

LayerLoader::LayerLoader()
{
    know(LAYER);
}

Node* LayerLoader::createNode(Node*, LayoutReader*)
{
    return Layer::create();
}

SpriteLoader::SpriteLoader()
{
    know(SPRITE);
}

Node* SpriteLoader::createNode(Node*, LayoutReader*)
{
    return Sprite::create();
}

BitmapLabelLoader::BitmapLabelLoader()
{
    know(LABEL);
    know(BITMAP_LABEL);
}

Node* BitmapLabelLoader::createNode(Node*, LayoutReader*)
{
    return BitmapLabel::create();
}

ScrollViewLoader::ScrollViewLoader()
{
    know(SCROLL_VIEW);
}

Node* ScrollViewLoader::createNode(Node*, LayoutReader*)
{
    return ScrollView::create({});
}

LoaderLibrary& LoaderLibrary::shared()
{
    static LoaderLibrary library;
    return library;
}

LoaderLibrary::LoaderLibrary()
{
    add("Node", create<NodeLoader>());
    add("Layer", create<LayerLoader>());
    add("Sprite", create<SpriteLoader>());
    add("BitmapLabel", create<BitmapLabelLoader>());
    add("ScrollView", create<ScrollViewLoader>());

    // Captureless lambdas convert to the plain function pointer Make. The loaders keep the table
    // addresses and not the vectors, so this array may go away after the loop.
    const struct {
        const char* name;
        KindLoader::Make make;
        std::vector<const PropertyRules*> rules;
    } kinds[] = {
        {"ColourLayer", [](const LayoutReader&) -> Node* { return ColourLayer::create(); }, {&LAYER}},
        {"Menu", [](const LayoutReader&) -> Node* { return Menu::create(); }, {&LAYER, &MENU}},
        {"ImageItem", [](const LayoutReader&) -> Node* { return ImageItem::create(); }, {&IMAGE_ITEM}},
        {"NineSlice", [](const LayoutReader&) -> Node* { return NineSlice::create(); }, {&NINE_SLICE}},
        {"TextLabel", [](const LayoutReader&) -> Node* { return TextLabel::create(); }, {&LABEL, &TEXT_LABEL}},
        {"Button", [](const LayoutReader&) -> Node* { return Button::create(); }, {&CONTROL, &BUTTON}},
        {"Slider", makeSlider, {&CONTROL, &SLIDER}},
        {"ParticleSystem", makeParticles, {}},
    };
    for (const auto& kind : kinds)
        add(kind.name, create<KindLoader>(kind.make, kind.rules));
}

void LoaderLibrary::add(std::string_view className, NodeLoader* loader)
{
    // A second loader under the same name replaces the first, which also lets a built-in kind be
    // overridden.
    m_loaders.insert_or_assign(std::string(className), loader);
}

void LoaderLibrary::remove(std::string_view className)
{
    const auto found = m_loaders.find(className);
    // Unknown names are ignored. After a removal, records of that class get the plain node from
    // makeNode().
    if (found != m_loaders.end())
        m_loaders.erase(found);
}

NodeLoader* LoaderLibrary::find(std::string_view className) const
{
    // Null when the name has no loader. The pointer is borrowed from the library; the reader puts
    // it into a Ref before using it.
    const auto found = m_loaders.find(className);
    return found == m_loaders.end() ? nullptr : found->second.get();
}

std::vector<std::string> LoaderLibrary::names() const
{
    std::vector<std::string> names;
    for (const auto& [name, loader] : m_loaders)
        names.push_back(name);
    return names;
}

}
