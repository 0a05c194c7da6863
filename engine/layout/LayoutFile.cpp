/*
 * Converts layouts between their binary form and a LayoutFile tree, and walks a tree to report the
 * images and layouts it names. One set of transfer functions describes the format and runs with a
 * Reader or a Writer, so reading and writing follow the same order of fields. A file holds the
 * magic, version and flags, then a table of texts, the timelines and the root node; the rest
 * refers to texts by their number in the table. Damage is only marked while a transfer runs, and
 * parse() and write() check the mark at the end and discard the result.
 */
#include "engine/layout/LayoutFile.h"

#include "engine/core/Log.h"

#include <bit>
#include <cmath>
#include <cstring>
#include <set>
#include <unordered_map>

namespace engine {

// Both directions copy numbers byte for byte, without swapping.
static_assert(std::endian::native == std::endian::little, "layout files are little-endian");

namespace {

    constexpr std::string_view MAGIC = "ibcc";
    // The root counts as 1, so 64 levels pass and the 65th fails. This bounds the recursion in
    // transferNode() and, since a deeper file is refused, in visit() after a parse.
    constexpr int DEEPEST = 64;
    // The least bytes that an item of a list takes, so that a wrong count never asks for more than is left.
    constexpr size_t SMALLEST_RECORD = 4, SMALLEST_KEY = 8;
    // Records name texts by number, so a damaged file could ask for far more text than it holds.
    constexpr size_t MOST_TEXT = 64 << 20;

    using Type = LayoutValue::Type;

    // Takes values out of a file and never reads past the record it stands in. After the first damage all values are 0
    // and all lists end, so that the caller checks once, at the end.
    class Reader {
    public:
        explicit Reader(std::string_view bytes) : m_bytes(bytes), m_end(bytes.size()) {}

        bool isDamaged() const { return m_damaged; }
        void fail() { m_damaged = true; }

        template <class T>
        void number(T& value)
        {
            // Zeroed first, so that a caller who goes on after damage works with 0 and not with an
            // uninitialised value.
            value = {};
            if (m_damaged || sizeof(T) > left()) {
                fail();
                return;
            }
            // Values follow each other without padding, so the position may be unaligned for T;
            // memcpy copes with that.
            std::memcpy(&value, m_bytes.data() + m_at, sizeof(T));
            m_at += sizeof(T);
            if constexpr (std::is_same_v<T, float>) {
                // NaN and infinity count as damage, which keeps them out of every float of a
                // parsed layout.
                if (!std::isfinite(value))
                    fail();
            }
        }
        void numbers(std::vector<float>& values, size_t count)
        {
            values.resize(count);
            for (float& value : values)
                number(value);
        }
        template <class Choice>
        void choice(Choice& value, Choice last)
        {
            number(value);
            // A choice beyond the last known one damages the whole file, unlike an unknown
            // property type, which costs just its own record.
            if (value > last)
                fail();
        }
        void text(std::string& value)
        {
            int32_t index;
            number(index);
            // -1 stands for an empty text and leaves the value as it was, which is empty in a
            // fresh layout.
            if (m_damaged || index == -1)
                return;
            // The sign is tested before the cast, which would turn a negative index into a huge
            // one. The budget is charged for each use, not each distinct text: a text of 1 MiB can
            // be used 64 times, and the 65th use fails.
            if (index < 0 || static_cast<size_t>(index) >= m_texts.size() || m_texts[index].size() > m_textLeft) {
                fail();
                return;
            }
            value = m_texts[index];
            m_textLeft -= value.size();
        }
        template <class Transfer>
        void record(Transfer transfer)
        {
            uint32_t length;
            number(length);
            if (m_damaged || length > left()) {
                fail();
                return;
            }
            // The end is narrowed to this record while its content is read. With the content at
            // 100 and a length of 10, m_end is 110; if the transfer stops at 106, the position
            // still moves on to 110 and the outer end returns. Content that a transfer leaves
            // unread is skipped this way.
            const size_t outerEnd = std::exchange(m_end, m_at + length);
            transfer();
            m_at = std::exchange(m_end, outerEnd);
        }
        template <class Item, class Transfer>
        void list(std::vector<Item>& items, size_t smallest, Transfer transfer)
        {
            uint32_t count;
            number(count);
            // Dividing avoids the overflow that count times smallest could have. With 40 bytes
            // left and at least 4 for each item, 10 items pass and 11 are damage, before any item
            // is made.
            if (count > left() / smallest)
                fail();
            for (; count > 0 && !m_damaged; --count)
                transfer(items.emplace_back());
        }
        template <class Item, class Transfer>
        void records(std::vector<Item>& items, Transfer transfer)
        {
            // Each item has its own length in front, so one that is not understood can be stepped
            // over without losing the next.
            list(items, SMALLEST_RECORD, [&](Item& item) { record([&] { transfer(*this, item); }); });
        }
        void readTexts()
        {
            // The texts are views into the file's bytes, which must outlive the Reader; text()
            // copies them. The table has to be read before the first text(), or each index would
            // be out of range.
            list(m_texts, SMALLEST_RECORD,
                [&](std::string_view& text) { record([&] { text = m_bytes.substr(m_at, left()); }); });
        }

    private:
        // What is left of the innermost open record, not of the file. m_at never passes m_end, so
        // the difference cannot wrap.
        size_t left() const { return m_end - m_at; }

        std::string_view m_bytes;
        size_t m_at = 0, m_end, m_textLeft = MOST_TEXT;
        bool m_damaged = false;
        std::vector<std::string_view> m_texts;
    };

    // The other direction, with the same operations.
    class Writer {
    public:
        bool isDamaged() const { return m_damaged; }
        void fail() { m_damaged = true; }

        template <class T>
        void number(const T& value)
        {
            m_bytes.append(reinterpret_cast<const char*>(&value), sizeof(T));
        }
        void numbers(std::vector<float>& values, size_t count)
        {
            // Pads with 0 or cuts to the count, because the Reader takes exactly that many. This
            // can change the value, so write() works on a copy.
            values.resize(count);
            for (const float value : values)
                number(value);
        }
        template <class Choice>
        void choice(Choice value, Choice /*last*/)
        {
            number(value);
        }
        void text(const std::string& value)
        {
            if (value.empty()) {
                number<int32_t>(-1);
                return;
            }
            // Each distinct text is stored once and numbered by first use: "a", "b", "a" are
            // written as 0, 1, 0.
            const auto [known, added] = m_numbers.try_emplace(value, static_cast<int32_t>(m_texts.size()));
            if (added)
                m_texts.push_back(value);
            number(known->second);
        }
        template <class Transfer>
        void record(Transfer transfer)
        {
            // The length is not known yet, so four bytes are held free and filled in afterwards.
            // The start is kept as an offset because appending may move the buffer. A record that
            // starts at 20 with 12 bytes of content ends at 36, and 36 - 20 - 4 gives the length
            // 12.
            const size_t start = m_bytes.size();
            number<uint32_t>(0);
            transfer();
            const auto length = static_cast<uint32_t>(m_bytes.size() - start - sizeof(uint32_t));
            std::memcpy(m_bytes.data() + start, &length, sizeof(length));
        }
        template <class Item, class Transfer>
        void list(std::vector<Item>& items, size_t /*smallest*/, Transfer transfer)
        {
            number(static_cast<uint32_t>(items.size()));
            for (Item& item : items)
                transfer(item);
        }
        template <class Item, class Transfer>
        void records(std::vector<Item>& items, Transfer transfer)
        {
            list(items, SMALLEST_RECORD, [&](Item& item) { record([&] { transfer(*this, item); }); });
        }

        Bytes finish()
        {
            // The text table is complete only after the whole body is written, yet the Reader
            // needs it first. So the head is made in a Writer of its own and the body is put
            // behind it.
            Writer head;
            head.m_bytes = MAGIC;
            // Has to be four bytes wide, as parse() reads it into a uint32_t.
            head.number(LAYOUT_VERSION);
            head.number<uint32_t>(0); // flags; none are defined
            head.records(m_texts, [](Writer& file, const std::string& text) { file.m_bytes += text; });
            return head.m_bytes + m_bytes;
        }

    private:
        Bytes m_bytes;
        std::unordered_map<std::string, int32_t> m_numbers;
        std::vector<std::string> m_texts;
        bool m_damaged = false;
    };

    // The format, described once for both directions: `File` is a Reader or a Writer.

    template <class File>
    void transferValue(File& file, LayoutValue& value)
    {
        // The type must be set before this is called. The locals below start from the value for
        // the Writer and are overwritten by the Reader, so the same lines serve both.
        switch (value.type) {
        case Type::place:
            file.numbers(value.numbers, 2);
            file.choice(value.units[0], LayoutUnit::percent);
            file.choice(value.units[1], LayoutUnit::percent);
            break;
        case Type::numbers: {
            // The count takes one byte, so the format carries at most 255 numbers in a value.
            auto count = static_cast<uint8_t>(value.numbers.size());
            file.number(count);
            file.numbers(value.numbers, count);
            break;
        }
        case Type::integer:
            file.number(value.integer);
            break;
        case Type::boolean: {
            auto on = static_cast<uint8_t>(value.boolean());
            file.number(on);
            value.integer = on != 0;
            break;
        }
        case Type::colour:
            file.number(value.colour);
            break;
        case Type::text:
        case Type::customText:
            file.text(value.text);
            break;
        case Type::frame:
            file.text(value.text);
            file.text(value.file);
            break;
        case Type::texture:
        case Type::layout:
            file.text(value.file);
            break;
        case Type::selector:
            file.text(value.text);
            file.number(value.integer);
            break;
        case Type::font:
            file.text(value.file);
            file.numbers(value.numbers, 1);
            break;
        case Type::customNumber:
            file.numbers(value.numbers, 1);
            break;
        }
    }

    // The record of an unknown type is skipped; nobody asks for its value.
    bool isKnown(Type type)
    {
        // The type comes unchecked from the file and can be any number. A new type must lie within
        // this range and needs its own case in transferValue().
        if (type >= Type::place && type <= Type::customNumber)
            return true;
        log(LogLevel::warning, "layout", "Unexpected property type: '%d'!", static_cast<int>(type));
        return false;
    }

    template <class File>
    void transferProperty(File& file, LayoutProperty& property)
    {
        file.text(property.name);
        file.number(property.value.type);
        if (isKnown(property.value.type))
            transferValue(file, property.value);
    }

    template <class File>
    void transferTrack(File& file, LayoutTrack& track)
    {
        file.text(track.timeline);
        file.text(track.property);
        // All keys of a track share one type, written once and taken from the first key. A track
        // without keys is written as integer, since some known type has to stand there.
        Type type = track.keys.empty() ? Type::integer : track.keys.front().value.type;
        file.number(type);
        if (!isKnown(type))
            return;
        file.list(track.keys, SMALLEST_KEY, [&](LayoutKey& key) {
            file.number(key.time);
            file.choice(key.easing, Easing::bounceOut);
            file.number(key.rate);
            // The type is not stored with the key, and transferValue() chooses by it, so it must
            // be set first.
            key.value.type = type;
            transferValue(file, key.value);
        });
    }

    template <class File>
    void transferTimeline(File& file, LayoutTimeline& timeline)
    {
        file.text(timeline.name);
        file.number(timeline.duration);
        file.text(timeline.follower);
        // Goes through a whole byte, because reading a byte other than 0 or 1 straight into a bool
        // would be undefined.
        auto starts = static_cast<uint8_t>(timeline.startsByItself);
        file.number(starts);
        timeline.startsByItself = starts != 0;
        // Both lists have the same form; their order here is their order in the file.
        for (auto* keys : {&timeline.callbacks, &timeline.sounds}) {
            file.list(*keys, SMALLEST_KEY, [&](LayoutTimeline::Key& key) {
                file.number(key.time);
                file.text(key.name);
            });
        }
    }

    template <class File>
    void transferNode(File& file, LayoutNode& node, int depth = 1)
    {
        if (depth > DEEPEST) {
            file.fail();
            return;
        }
        file.text(node.className);
        file.text(node.kind);
        file.text(node.member);
        file.records(node.properties, transferProperty<File>);
        file.records(node.tracks, transferTrack<File>);
        // The lambda is there to hand the depth on; the other lists need no more than their item.
        file.records(node.children, [&](File&, LayoutNode& child) { transferNode(file, child, depth + 1); });
    }

    template <class File>
    void transferLayout(File& file, LayoutFile& layout)
    {
        file.records(layout.timelines, transferTimeline<File>);
        file.record([&] { transferNode(file, layout.root); });
    }

}

std::shared_ptr<const LayoutFile> LayoutFile::parse(std::string_view bytes, std::string_view name)
{
    // Answers nullptr so that a failing check can log and leave in one statement.
    const auto damaged = [&] {
        log(LogLevel::error, "layout", "damaged layout: %.*s", static_cast<int>(name.size()), name.data());
        return nullptr;
    };
    Reader file(bytes);
    uint32_t magic, version, flags;
    file.number(magic);
    // Checked on the bytes themselves; reading the number before serves to move past it. Input
    // shorter than the magic fails here too.
    if (!bytes.starts_with(MAGIC))
        return damaged();
    file.number(version);
    // A file that ends within the version reads as 0; the damage test lets it go on and be
    // reported as damaged, not as incompatible.
    if (!file.isDamaged() && version != LAYOUT_VERSION) {
        log(LogLevel::error, "layout", "WARNING! Incompatible ccbi file version (file: %d reader: %d)",
            static_cast<int>(version), static_cast<int>(LAYOUT_VERSION));
        return nullptr;
    }
    file.number(flags);
    file.readTexts();
    const auto layout = std::make_shared<LayoutFile>();
    layout->name = name;
    transferLayout(file, *layout);
    // The one check for everything read since the magic. A half-filled layout is dropped here and
    // never reaches the caller.
    if (file.isDamaged())
        return damaged();
    return layout;
}

Bytes LayoutFile::write() const
{
    Writer file;
    // The transfer functions take the layout by non-const reference and may change it, so they get
    // a copy.
    LayoutFile copy = *this;
    transferLayout(file, copy);
    // Too many levels is the one thing that makes a Writer fail, which is why the message can name
    // it. The caller gets empty bytes.
    if (file.isDamaged()) {
        log(LogLevel::error, "layout", "%s is deeper than %d nodes", name.c_str(), DEEPEST);
        return {};
    }
    return file.finish();
}

void logLack(const LayoutFile& file, const char* what, std::string_view name)
{
    // Remembers the full line for the rest of the run, so that a layout used many times logs each
    // lack once.
    static std::set<std::string> logged;
    const std::string line =
        format("%s has no %s \"%.*s\"", file.name.c_str(), what, static_cast<int>(name.size()), name.data());
    if (logged.insert(line).second)
        log(LogLevel::warning, "layout", "%s", line.c_str());
}

static void visit(const LayoutValue& value, LayoutVisitor& visitor)
{
    // A frame is reported if either its name or its file is given; with both empty it refers to
    // nothing.
    if (value.type == Type::frame && !(value.text.empty() && value.file.empty()))
        visitor.spriteFrame(value.text, value.file);
    else if (value.type == Type::texture && !value.file.empty())
        visitor.texture(value.file);
    else if (value.type == Type::layout && !value.file.empty())
        visitor.layout(value.file);
}

static void visit(const LayoutNode& node, LayoutVisitor& visitor)
{
    // The node's own properties and animated values are reported before its children. A file used
    // twice is reported twice, so a visitor that wants each one once has to filter.
    for (const LayoutProperty& property : node.properties)
        visit(property.value, visitor);
    for (const LayoutTrack& track : node.tracks) {
        for (const LayoutKey& key : track.keys)
            visit(key.value, visitor);
    }
    for (const LayoutNode& child : node.children)
        visit(child, visitor);
}

bool scanLayout(std::string_view bytes, LayoutVisitor& visitor, std::string_view name)
{
    const auto file = LayoutFile::parse(bytes, name);
    // The walk starts at the root, so sounds and callbacks of the timelines are not reported. A
    // nested layout is reported by its file name and not opened. False means the bytes could not
    // be parsed; a layout that names no files still answers true.
    if (file)
        visit(file->root, visitor);
    return file != nullptr;
}

}
