/*
 * Keeps the player's options in one small file on the device. A single list of fields, STREAM,
 * drives both directions: Writer appends each field to a body that is then sealed, and Reader
 * takes them back in the same order after the seal is opened. The version stored first decides
 * which later fields an older file holds. Loading starts from defaults, so whatever the file lacks
 * still has a value.
 */
#include "common/ReadWriteBytes.h"
#include "engine/io/Files.h"
#include "framework/QNSaveDataManager.h"

#include <type_traits>

namespace {

using Codec = ReadWriteBytesXOR;

// The fields in the order of the file, each with the first version that has it.
constexpr auto STREAM = [](auto&& visit, auto& options) {
    // Must stay first: Reader judges the fields below by it.
    visit(0, options.version);
    visit(0, options.reservedValue);
    visit(0, options.bgmVolume);
    visit(0, options.seOn);
    visit(0, options.voiceOn);
    visit(0, options.extraFlag1);
    visit(0, options.skillConfirmOn);
    visit(0, options.sortTarget);
    visit(0, options.evolutionListMode);
    visit(0, options.advSpriteVisible);
    visit(0, options.comboEffectOn);
    visit(0, options.listArrangement);
    visit(0, options.getVoiceFirstOnly);
    visit(0, options.refinementTarget);
    visit(1, options.leaderSkillDisplayOn);
    visit(2, options.extraFlag2);
    visit(2, options.extraFlag3);
    visit(2, options.unitMode);
    visit(3, options.extraFlag4);
    visit(5, options.lastAdviceEventId);
};

// Ignores the version numbers and writes every field, as a saved record has the current version.
// The plain overloads win for bool and string; numbers and enums go out as int.
struct Writer {
    std::string& out;

    void operator()(int, bool value) { Codec::SetBoolPtrBE(&out, value); }
    void operator()(int, const std::string& value) { Codec::SetStringPtrBE(&out, value); }
    template <class Number>
    void operator()(int, Number value)
    {
        Codec::SetIntPtrBE(&out, static_cast<int>(value));
    }
};

struct Reader {
    ByteCursor cursor;
    // Refers into the record being filled, so it holds the file's version after the first visit.
    const int& version; // read first

    template <class T>
    void operator()(int since, T& field)
    {
        // A skipped field leaves the cursor where it is. With a version 2 file, unitMode is read,
        // while extraFlag4 (3) and lastAdviceEventId (5) keep their values.
        if (since > 0 && version < since)
            return;
        if constexpr (std::is_same_v<T, bool>)
            field = Codec::GetBoolPtrBE(cursor, field);
        else if constexpr (std::is_same_v<T, std::string>)
            field = Codec::GetStringPtrBE(cursor, field);
        else
            field = static_cast<T>(Codec::GetIntPtrBE(cursor, static_cast<int>(field)));
    }
};

std::string optionFile()
{
    return engine::files::writableDirectory() + "000.bin";
}

}

// Resets all but two fields, which survive from the record passed in.
void QNSaveDataManager::setDefaultOptionData(SaveOptionData* data) const
{
    SaveOptionData fresh;
    fresh.extraFlag4 = data->extraFlag4;
    fresh.lastAdviceEventId = data->lastAdviceEventId;
    *data = fresh;
}

int QNSaveDataManager::loadOptionData()
{
    setDefaultOptionData(&m_optionData);
    const int result = getOptionDataFromLocalStrage(&m_optionData);
    // A missing file needs no deleting. The caller still gets the original result.
    if (result == OPTION_DAMAGED || result == OPTION_WRONG_SIZE)
        deleteOptionDataFromLocalStrage();
    return result;
}

bool QNSaveDataManager::saveOptionData()
{
    return setOptionDataFromLocalStrage(&m_optionData);
}

int QNSaveDataManager::getOptionDataFromLocalStrage(SaveOptionData* data) const
{
    const auto file = engine::files::read(optionFile());
    if (!file)
        return OPTION_NO_FILE;
    std::string body;
    // The codes of sealedFile go out as they are, so their numbers must match OptionFileResult.
    // The record is untouched up to here.
    if (const auto result = sealedFile::open(*file, body); result != sealedFile::READ)
        return result;

    STREAM(Reader{ByteCursor(body), data->version}, *data);
    checkOptionDataValue(data);
    return OPTION_READ;
}

bool QNSaveDataManager::setOptionDataFromLocalStrage(SaveOptionData* data) const
{
    // Stamped before writing, because the next read relies on it. This changes the caller's
    // record.
    data->version = SaveOptionData::VERSION;
    data->reservedValue = 0;
    std::string body;
    STREAM(Writer{body}, *data);
    return engine::files::write(optionFile(), sealedFile::seal(std::move(body)));
}

bool QNSaveDataManager::deleteOptionDataFromLocalStrage() const
{
    return engine::files::remove(optionFile());
}

void QNSaveDataManager::checkOptionDataValue(SaveOptionData* data) const
{
    // Records of version 2 or lower are left as they are.
    if (data->version > 2 && data->refinementTarget > RefinementTarget::items)
        data->refinementTarget = RefinementTarget::all;
}
