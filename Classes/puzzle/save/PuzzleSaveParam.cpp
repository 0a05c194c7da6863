// The two formats of a saved battle: the file's bytes and the server's JSON.
#include "puzzle/save/PuzzleSaveParam.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "common/ReadWriteBytes.h"
#include "engine/core/Text.h"
#include "puzzle/save/PuzzleSaveFields.h"
#include "puzzle/save/PuzzleSaveManager.h"

#include <algorithm>
#include <type_traits>

namespace {

using Codec = ReadWriteBytesXOR;
using MatchlessGuests = std::array<std::optional<PuzzleGuest>, 3>;

template <class T>
constexpr bool isWhole = std::is_same_v<T, int> || std::is_same_v<T, int64_t>;
template <class T>
constexpr bool isFlag = std::is_same_v<T, bool> || std::is_same_v<T, WideFlag>;

// The file

struct BytesOut {
    // Bytes are appended here and nothing is cleared first, so the caller passes an empty string.
    std::string& out;

    // The key and the remaining arguments are dropped: the bytes carry no names, so a field is
    // known by its position alone.
    template <class T, class... Place>
    void operator()(const char*, T& field, Place&&...)
    {
        write(field);
    }
    // Such fields leave no bytes at all. BytesIn skips them as well, which keeps the two in step.
    template <class T>
    void operator()(ServerOnly, T&)
    {}

    // Widened to int so that the four-byte overload is taken and not the one for bool. BytesIn
    // reads it back as a number.
    void write(WideFlag flag) { write(int{flag.isOn}); }
    void write(bool flag) { Codec::SetBoolPtrBE(&out, flag); }
    void write(int number) { Codec::SetIntPtrBE(&out, number); }
    void write(int64_t number) { Codec::SetLongPtrBE(&out, number); }
    void write(std::string& text) { Codec::SetStringPtrBE(&out, text); }
    void write(engine::Ref<PuzzleServerData>& data) { data->serializeWrite(&out); }

    // Records without an overload of their own end up here. fields() calls this visitor back for
    // their members, so nested records are written in place, without a header.
    template <class T>
    void write(T& record)
    {
        fields(*this, record);
    }
    template <class T>
    void write(engine::Ref<T>& record)
    {
        write(*record);
    }
    // An empty optional becomes false followed by a default record. The reader always consumes a
    // record after the flag, so leaving it out would shift whatever comes next.
    template <class T>
    void write(std::optional<T>& record) // the block is there in any case
    {
        write(record.has_value());
        T fallback;
        write(record ? *record : fallback);
    }
    // The count goes first, then the items: three enemies give 3 and three records. BytesIn relies
    // on that count.
    template <class T>
    void write(std::vector<T>& list)
    {
        write(static_cast<int>(list.size()));
        for (T& item : list)
            write(item);
    }
    // No count is written, as the reader takes COUNT from the type. Changing the length of such an
    // array therefore changes the file's format.
    template <class T, size_t COUNT>
    void write(std::array<T, COUNT>& list)
    {
        for (T& item : list)
            write(item);
    }
};

// Mirrors BytesOut overload by overload. Both are driven by the same field lists, so the order of
// reading follows the order of writing; a change to one overload needs its twin here.
struct BytesIn {
    ByteCursor& cursor;

    template <class T, class... Place>
    void operator()(const char*, T& field, Place&&...)
    {
        read(field);
    }
    template <class T>
    void operator()(ServerOnly, T&)
    {}

    // Whatever number other than 0 is found counts as on.
    void read(WideFlag& flag) { flag = Codec::GetIntPtrBE(cursor) != 0; }
    void read(bool& flag) { flag = Codec::GetBoolPtrBE(cursor); }
    void read(int& number) { number = Codec::GetIntPtrBE(cursor); }
    void read(int64_t& number) { number = Codec::GetLongPtrBE(cursor); }
    void read(std::string& text) { text = Codec::GetStringPtrBE(cursor); }
    void read(engine::Ref<PuzzleServerData>& data) { data->serializeRead(cursor); }

    template <class T>
    void read(T& record)
    {
        fields(*this, record);
    }
    // A new record replaces the one held before, so other holders of the old Ref don't see the
    // loaded values.
    template <class T>
    void read(engine::Ref<T>& record)
    {
        record = T::create();
        read(*record);
    }
    template <class T>
    void read(std::optional<T>& record)
    {
        const bool isThere = Codec::GetBoolPtrBE(cursor);
        // Read even when the flag is false, because the writer puts a default record there. Its
        // values are thrown away afterwards, but the cursor has to pass them.
        read(record.emplace());
        if (!isThere)
            record.reset();
    }
    template <class T>
    void read(std::vector<T>& list)
    {
        // A count of 0 or less gives no items, and a count larger than the data stops at the end
        // of the bytes instead of growing the list further. Items are appended, so the list has to
        // be empty before.
        for (int count = Codec::GetIntPtrBE(cursor); count > 0 && !cursor.atEnd(); --count)
            read(list.emplace_back());
    }
    template <class T, size_t COUNT>
    void read(std::array<T, COUNT>& list)
    {
        for (T& item : list)
            read(item);
    }
};

// The server's copy. Lists of records are objects with the keys "00", "01" and so on.

std::string listKey(size_t index)
{
    // 0 gives "00", 7 gives "07" and 12 gives "12". Two digits are a minimum: 100 gives "100".
    return engine::format("%02d", static_cast<int>(index));
}

// Gathers the fields of one record in one object. A nested record gets a JsonOut of its own, whose
// row becomes the value under the outer key.
struct JsonOut {
    picojson::object row;

    template <class T, class... Place>
    void operator()(const char* key, T& field, Place&&...)
    {
        // A null key keeps a field out of the JSON.
        if (!key)
            return;
        const picojson::value value = write(field);
        // Null stands for "nothing to say" here: empty optionals and the server data leave no key,
        // and JsonIn then keeps the field's default.
        if (!value.is<picojson::null>())
            row[key] = value;
    }

    template <class T>
    static picojson::value write(T& field)
    {
        if constexpr (isWhole<T> || std::is_same_v<T, std::string>) {
            return json::value(field);
        } else if constexpr (isFlag<T>) {
            // Both kinds of flag become a plain JSON boolean; the four bytes of a WideFlag matter
            // to the file alone.
            return json::value(bool{field});
        } else {
            JsonOut record;
            fields(record, field);
            return picojson::value(record.row);
        }
    }
    static picojson::value write(engine::Ref<PuzzleServerData>&) { return {}; } // the server adds it
    template <class T>
    static picojson::value write(engine::Ref<T>& record)
    {
        return write(*record);
    }
    template <class T>
    static picojson::value write(std::optional<T>& record)
    {
        return record ? write(*record) : picojson::value();
    }
    // Chosen over the template for arrays, since a team without a guest is left out. The keys have
    // one digit: a guest in the second team alone gives {"1": {...}}. Without guests the result is
    // null, so the whole key is missing.
    static picojson::value write(MatchlessGuests& guests)
    {
        picojson::object teams;
        for (size_t team = 0; team < guests.size(); ++team) {
            if (guests[team])
                teams[std::to_string(team)] = write(*guests[team]);
        }
        return teams.empty() ? picojson::value() : picojson::value(teams);
    }
    template <class List>
    static picojson::value writeRecords(List& list)
    {
        picojson::object records;
        for (size_t i = 0; i < list.size(); ++i)
            records[listKey(i)] = write(list[i]);
        return picojson::value(records);
    }
    template <class T>
    static picojson::value write(std::vector<T>& list)
    {
        // Numbers, strings and this one record type go into a real JSON array; other records go
        // into an object with numbered keys. An empty list still writes an empty array or object.
        constexpr bool isArray =
            isWhole<T> || std::is_same_v<T, std::string> || std::is_same_v<T, AtkUpWithSerialIDParam>;
        if constexpr (!isArray)
            return writeRecords(list);
        picojson::array array;
        for (T& item : list)
            array.push_back(write(item));
        return picojson::value(array);
    }
    // Numbered keys even for plain numbers, unlike in a vector: five ints become "00" to "04".
    template <class T, size_t COUNT>
    static picojson::value write(std::array<T, COUNT>& list)
    {
        return writeRecords(list);
    }
};

struct JsonIn {
    const picojson::object& row;

    // What is missing keeps its value.
    template <class T, class... Place>
    void operator()(const char* key, T& field, Place&&...)
    {
        if (!key || !json::has(row, key))
            return;
        // Flags are looked up by key in the row itself, so they are handled here and have no
        // branch in read().
        if constexpr (isFlag<T>)
            field = json::isTrue(row, key);
        else
            read(json::find(row, key), field);
    }

    template <class T>
    static void read(const picojson::value& value, T& field)
    {
        if constexpr (std::is_same_v<T, int>) {
            field = json::integer(value);
        } else if constexpr (std::is_same_v<T, int64_t>) {
            field = json::integer64(value);
        } else if constexpr (std::is_same_v<T, std::string>) {
            field = json::text(value);
        } else {
            JsonIn record{json::object(value)};
            fields(record, field);
        }
    }
    static void read(const picojson::value& value, engine::Ref<PuzzleServerData>& data)
    {
        // Cleared first so that nothing of an earlier parse remains. The outcome of the parse is
        // kept as the data's own flag and doesn't make the load fail.
        data->clear();
        data->setIsFlag(data->parse(json::object(value)));
    }
    template <class T>
    static void read(const picojson::value& value, engine::Ref<T>& record)
    {
        record = T::create();
        read(value, *record);
    }
    // Reached when the key exists, and that alone makes the optional filled. Fields that its
    // object lacks keep their defaults.
    template <class T>
    static void read(const picojson::value& value, std::optional<T>& record)
    {
        read(value, record.emplace());
    }
    // Uses the one-digit keys of JsonOut. A team without a key is left as it was.
    static void read(const picojson::value& value, MatchlessGuests& guests)
    {
        for (size_t team = 0; team < guests.size(); ++team) {
            const std::string key = std::to_string(team);
            if (json::has(json::object(value), key))
                read(json::find(json::object(value), key), guests[team]);
        }
    }
    // Accepts both forms that JsonOut writes. Numbered records are taken up to the first missing
    // key, so "00", "01", "03" gives two items. As with the file, items are appended.
    template <class T>
    static void read(const picojson::value& value, std::vector<T>& list)
    {
        for (const picojson::value& item : json::array(value))
            read(item, list.emplace_back());
        const picojson::object& records = json::object(value);
        for (size_t i = 0; json::has(records, listKey(i)); ++i)
            read(json::find(records, listKey(i)), list.emplace_back());
    }
    template <class T, size_t COUNT>
    static void read(const picojson::value& value, std::array<T, COUNT>& list)
    {
        for (size_t i = 0; i < COUNT; ++i)
            read(json::find(json::object(value), listKey(i)), list[i]);
    }
};

// One list serves writing and reading, so the two can't drift apart. Moving, adding or removing a
// visit changes the format of files already written. The server's copy doesn't pass through here:
// it names version and flag itself and puts the session's fields at its top level.
template <class Visit>
void fileFields(Visit& visit, PuzzleSaveParam& saved)
{
    visit(FILE_ONLY, saved.version);
    visit(FILE_ONLY, saved.flag);
    visit(FILE_ONLY, saved.state);
    visit(FILE_ONLY, saved.session);
    battleFields(visit, saved);
}

}

// A well sealed file may still hold anything. The battle computes with these without looking again.
static bool isSound(const std::optional<PuzzleGuest>& guest)
{
    // From 0 to 9999. One number outside, such as a level of -1 or 10000, makes the whole save
    // unusable; a missing guest is fine.
    const auto isSmall = [](int number) { return number >= 0 && number < 10000; };
    return !guest
           || (isSmall(guest->leader.lv) && isSmall(guest->leader.skillLv) && isSmall(guest->leader.hpPlus)
               && isSmall(guest->leader.atkPlus) && isSmall(guest->leader.healPlus)
               && isSmall(guest->leader.limitBreak));
}

static bool isSound(const PuzzleSaveParam& saved)
{
    // UNIT_NONE is allowed, so a place on the board may be without a colour.
    const auto isColour = [](int colour) { return colour >= UNIT_NONE && colour < UNIT_COLOURS; };
    // The end itself is excluded, as these numbers serve as indices: with the three entries of
    // deckLostWave, 0 to 2 pass and 3 fails.
    const auto isBelow = [](int number, size_t end) { return number >= 0 && number < static_cast<int>(end); };
    return isBelow(saved.state, PuzzleSaveManager::STATES) && std::ranges::all_of(saved.units, isColour)
           && isBelow(saved.battleCnt, MasterAreaData().group.size())
           && isBelow(saved.myTeamDeckIndex, saved.deckLostWave.size()) && isSound(saved.session.guest)
           && std::ranges::all_of(saved.session.matchlessGuests, [](const auto& guest) { return isSound(guest); });
}

std::string PuzzleSaveParam::serializeWrite()
{
    std::string body;
    BytesOut bytes{body};
    fileFields(bytes, *this);
    return body;
}

// Fills this object in place, so after false it may be partly overwritten and has to be thrown
// away. Start from a fresh one, because lists are appended to.
bool PuzzleSaveParam::serializeRead(std::string_view body)
{
    ByteCursor cursor(body);
    BytesIn bytes{cursor};
    fileFields(bytes, *this);
    // The overrun is tested first: values read past the end of a cut body mean nothing, so there
    // is no point in judging them.
    return !cursor.isOverrun() && isSound(*this);
}

picojson::object PuzzleSaveParam::createTemporarySaveData(bool withBattle)
{
    JsonOut copy;
    copy("version", version);
    copy("flag", flag);
    fields(copy, session);
    // The guests of the three teams matter to one sort of quest; for others the key is taken out
    // again after fields() has written it.
    if (!QNCommon::isMatchLessQuest(session.questId))
        copy.row.erase("matchless_guest");
    if (withBattle)
        battleFields(copy, *this);
    // row is a member of copy, so a plain return would copy the object; the move avoids that.
    return std::move(copy.row);
}

// Without the battle its fields stay as they were, but isSound() still checks them, and state too,
// which isn't read at this level. As with serializeRead(), discard the object after false.
bool PuzzleSaveParam::readTemporarySaveData(const picojson::object& saved, bool withBattle)
{
    JsonIn copy{saved};
    copy("version", version);
    copy("flag", flag);
    fields(copy, session);
    if (withBattle)
        battleFields(copy, *this);
    return isSound(*this);
}
