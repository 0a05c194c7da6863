/*
 * Builds a tree of nodes from a parsed layout. A name goes through a cache of parsed files, and
 * one LayoutReader then walks the records of one file depth first: make the node, apply its
 * properties, note it for the timelines where needed, then build its children against its size.
 * The first node made becomes the target, which is asked for selectors and takes the members. A
 * record that stands for another file gets a nested reader, linked by m_outer, whose root also
 * receives the properties of that record.
 */
#include "engine/layout/LayoutReader.h"

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/draw/FrameCache.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutBindings.h"

#include <mutex>
#include <unordered_map>

namespace engine {

using Type = LayoutValue::Type;
using FilePointer = std::shared_ptr<const LayoutFile>;

// The parsed files by full path. Paths may be purged on any thread.
struct ParsedFiles {
    std::mutex mutex;
    std::unordered_map<std::string, FilePointer> files;

    static ParsedFiles& get()
    {
        // The object is never destroyed, so the purge callback finds a live map even while statics
        // are torn down at exit.
        static ParsedFiles& parsed = *new ParsedFiles;
        return parsed;
    }
    ParsedFiles()
    {
        files::onPurge([] {
            ParsedFiles& parsed = get();
            const std::lock_guard lock(parsed.mutex);
            parsed.files.clear();
        });
    }
};

static FilePointer load(std::string_view name)
{
    std::string path(name);
    // Only a dot after the last slash counts as an ending: "ui.v2/shop" becomes "ui.v2/shop.ccbi".
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name is searched.
    if (path.find('.', path.rfind('/') + 1) == std::string::npos)
        path += ".ccbi";
    path = files::fullPath(path);

    ParsedFiles& parsed = ParsedFiles::get();
    {
        const std::lock_guard lock(parsed.mutex);
        if (const auto found = parsed.files.find(path); found != parsed.files.end())
            return found->second;
    }
    const std::optional<Bytes> bytes = files::read(path);
    if (!bytes) {
        log(LogLevel::warning, "layout", "missing layout: %s", path.c_str());
        return nullptr;
    }
    FilePointer file = LayoutFile::parse(*bytes, path);
    // A failed parse is not kept, so the next request reads the file again. The lock is not held
    // while reading, and emplace leaves an entry that came in meanwhile.
    if (file) {
        const std::lock_guard lock(parsed.mutex);
        parsed.files.emplace(path, file);
    }
    return file;
}

Node* LayoutReader::read(std::string_view name, Size parentSize)
{
    checkGlThread();
    const FilePointer file = load(name);
    return file ? LayoutReader(file, parentSize).build() : nullptr;
}

Node* LayoutReader::readBytes(std::string_view bytes, Size parentSize)
{
    checkGlThread();
    const FilePointer file = LayoutFile::parse(bytes);
    return file ? LayoutReader(file, parentSize).build() : nullptr;
}

Scene* LayoutReader::readScene(std::string_view name)
{
    Node* root = read(name);
    if (!root)
        return nullptr;
    Scene* scene = Scene::create();
    scene->addChild(root);
    return scene;
}

Node* LayoutReader::readOrEmpty(std::string_view name)
{
    if (Node* root = read(name))
        return root;
    // The default root record has the kind "Node" and no children, so build() takes its usual way
    // and attaches Timelines here too.
    const auto empty = std::make_shared<LayoutFile>();
    empty->name = name;
    return LayoutReader(empty, Director::shared().size()).build();
}

// The parameter is moved from first; m_timelines takes the member m_file, which is filled by then
// because it is declared earlier.
LayoutReader::LayoutReader(FilePointer file, Size parentSize)
    : m_file(std::move(file)),
      m_parentSize(parentSize),
      m_timelines(Ref<Timelines>::adopt(new Timelines(m_file, parentSize)))
{}

Node* LayoutReader::build(Node* parent)
{
    Node* root = buildNode(m_file->root, parent);
    m_timelines->attach(root);
    // makeNode() leaves this call out for the target, so that it comes when the members are
    // assigned and the timelines attached.
    if (auto* bound = as<LayoutBound>(root))
        bound->endLayoutBindings();
    return root;
}

static bool isCustom(const LayoutProperty& property)
{
    return property.value.type == Type::customText || property.value.type == Type::customNumber;
}

// Whether anybody may ask for the node later: a timeline, or a test that looks for a member or selector.
static bool isAskedFor(const LayoutNode& record)
{
    return !record.member.empty() || !record.tracks.empty()
           || std::any_of(record.properties.begin(), record.properties.end(),
               [](const LayoutProperty& property) { return property.value.type == Type::selector; });
}

static const std::string& classOf(const LayoutNode& record)
{
    return record.className.empty() ? record.kind : record.className;
}

// For what is missing.
static NodeLoader* plainLoader()
{
    static const auto loader = Ref<NodeLoader>::adopt(new NodeLoader);
    return loader;
}

Node* LayoutReader::buildNode(const LayoutNode& record, Node* parent)
{
    m_record = &record;
    // m_target is still null for the file's own root, so a "layout" property there starts no part.
    const LayoutValue* part = m_target ? property("layout") : nullptr;
    Node* node = part ? readPart(part->file, m_parentSize, parent, &record)
                      : makeNode(record, parent, LoaderLibrary::shared().find(classOf(record)));
    if (!node)
        node = makeNode(record, parent, plainLoader());
    // The target is kept as null; attach() in build() is what hands over the root.
    if (isAskedFor(record))
        m_timelines->keep(node == m_target ? nullptr : node, record);
    addChildren(node, record);
    return node;
}

Node* LayoutReader::makeNode(const LayoutNode& record, Node* parent, Ref<NodeLoader> loader)
{
    Node* node = loader ? loader->createNode(parent, this) : nullptr;
    if (!node) {
        log(LogLevel::error, "layout", "%s: nobody makes a \"%s\"", m_file->name.c_str(), classOf(record).c_str());
        loader = plainLoader();
        node = Node::create();
    }
    // Set before the properties are applied, because a selector on the root itself is already
    // looked up in it.
    if (!m_target) {
        m_target = node;
        m_resolver = as<SelectorResolver>(node);
        m_assigner = as<MemberAssigner>(node);
    }

    applyProperties(node, *loader, record);
    // The outer record goes second and so wins: a part's root with scale 1 under a record with
    // scale 2 ends at 2. The outer reader applies it, so places and selectors resolve against the
    // outer parent and target.
    if (node == m_target && m_outerRecord)
        m_outer->applyProperties(node, *loader, *m_outerRecord);
    if (node != m_target && std::any_of(record.properties.begin(), record.properties.end(), isCustom)) {
        if (auto* bound = as<LayoutBound>(node))
            bound->endLayoutBindings();
    }
    return node;
}

void LayoutReader::applyProperties(Node* node, NodeLoader& loader, const LayoutNode& record)
{
    // A layout inside the node measures it, so it comes last.
    for (const bool layouts : {false, true}) {
        for (const LayoutProperty& property : record.properties) {
            if ((property.value.type == Type::layout) != layouts)
                continue;
            if (!isCustom(property))
                loader.apply(node, property, *this);
            else if (auto* assigner = as<MemberAssigner>(node))
                assigner->onAssignCCBCustomProperty(node, property.name, property.value);
        }
    }
}

void LayoutReader::addChildren(Node* node, const LayoutNode& record)
{
    // Percentages in a child refer to this node: 50 percent under a node 200 wide is 100. The old
    // size comes back at the end for the siblings of this node.
    const Size outerSize = std::exchange(m_parentSize, node->contentSize());
    for (const LayoutNode& childRecord : record.children) {
        Node* child = buildNode(childRecord, node);
        node->addChild(child, child->z(), child->tag());
        if (m_assigner && !childRecord.member.empty())
            m_assigner->onAssignCCBMemberVariable(m_target, childRecord.member, child);
    }
    m_parentSize = outerSize;
}

Node* LayoutReader::readPart(std::string_view name, Size parentSize, Node* parent, const LayoutNode* record)
{
    const FilePointer file = load(name);
    if (!file)
        return nullptr;
    for (const LayoutReader* reader = this; reader; reader = reader->m_outer) {
        // Compared by pointer, which works because load() gives out the cached object for a path.
        // With A holding B and B holding A, the second A is refused, and a plain node takes its
        // place.
        if (reader->m_file == file) {
            log(LogLevel::error, "layout", "%s is a part of itself", file->name.c_str());
            return nullptr;
        }
    }
    LayoutReader part(file, parentSize);
    part.m_outer = this;
    part.m_outerRecord = record;
    return part.build(parent);
}

Node* LayoutReader::subLayout(std::string_view name, Size parentSize)
{
    Node* root = readPart(name, parentSize);
    return root ? root : Node::create();
}

const LayoutValue* LayoutReader::property(std::string_view name) const
{
    for (const LayoutProperty& property : m_record->properties) {
        if (property.name == name)
            return &property.value;
    }
    return nullptr;
}

Selector<Object*> LayoutReader::menuSelector(std::string_view name) const
{
    const Selector<Object*> selector =
        m_resolver ? m_resolver->onResolveCCBCCMenuItemSelector(m_target, name) : nullptr;
    if (!selector)
        logLack(*m_file, "menu selector", name);
    return selector;
}

Selector<Object*, unsigned> LayoutReader::controlSelector(std::string_view name) const
{
    const Selector<Object*, unsigned> selector =
        m_resolver ? m_resolver->onResolveCCBCCControlSelector(m_target, name) : nullptr;
    if (!selector)
        logLack(*m_file, "control selector", name);
    return selector;
}

// In a parent 320 wide, 20 from the end gives 300 and 25 percent gives 80. A missing number counts
// as 0, so from the end it gives the parent's full length.
static float resolveLength(const LayoutValue& value, int axis, float parent)
{
    const float length = value.number(axis);
    switch (value.units[axis]) {
    case LayoutUnit::fromEnd:
        return parent - length;
    case LayoutUnit::percent:
        return parent * length / 100;
    default:
        return length;
    }
}

Point resolvePlace(const LayoutValue& value, Size parent)
{
    return {resolveLength(value, 0, parent.width), resolveLength(value, 1, parent.height)};
}

Size resolveSize(const LayoutValue& value, Size parent)
{
    return {resolveLength(value, 0, parent.width), resolveLength(value, 1, parent.height)};
}

SpriteFrame* resolveFrame(const LayoutValue& value)
{
    if (value.text.empty())
        return SpriteFrame::fromFile(value.file);
    FrameCache& cache = FrameCache::shared();
    // The sheet is loaded only when the cache lacks the picture; the second lookup is null if the
    // sheet does not have it either.
    if (SpriteFrame* frame = cache.frame(value.file))
        return frame;
    cache.addSheet(value.text);
    return cache.frame(value.file);
}

}
