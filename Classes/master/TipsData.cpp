/*
 * Holds one shared set of tips, read from a JSON file, and hands them out by number or at random.
 * createTipsData() must run first, since getInstance() gives null before it and after
 * releaseTipsData(). Loading stores the document and its number of titles together, and the
 * getters look each title and its items up in that document by four-digit keys.
 */
#include "master/TipsData.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "protocol/Ids.h"

#include <numeric>
#include <utility>

static constexpr char TIPS_FILE[] = "data/100/data/tips_data.plist"; // JSON, despite its name

TipsData* TipsData::m_SharedTipsData = nullptr;

TipsData* TipsData::createTipsData()
{
    if (!m_SharedTipsData) {
        m_SharedTipsData = new TipsData;
        // Tried only when the instance is made. If the file cannot be read the instance stays, and
        // later calls return it without another attempt.
        m_SharedTipsData->loadTipsDataFromFile();
    }
    return m_SharedTipsData;
}

TipsData* TipsData::getInstance()
{
    return m_SharedTipsData;
}

void TipsData::releaseTipsData()
{
    // Clears the pointer before the object is destroyed; a second call deletes null, which does
    // nothing.
    delete std::exchange(m_SharedTipsData, nullptr);
}

void TipsData::loadTipsDataFromFile()
{
    if (const auto file = engine::files::read(QNCommon::getCachePath() + TIPS_FILE))
        loadTipsData(*file);
}

// ---- Titles and items, numbered without gaps

static const picojson::object& numbered(const picojson::object& list, int number)
{
    // Number 7 is looked up as "0007".
    return json::object(list, engine::format("%04d", number));
}

static int countNumbered(const picojson::object& list)
{
    int count = 0;
    // Stops at the first gap: with "0000", "0001" and "0003" the count is 2.
    while (json::has(list, engine::format("%04d", count)))
        ++count;
    return count;
}

static const picojson::object& titles(const picojson::value& document)
{
    return json::object(json::object(document), "tips");
}

static const picojson::object& items(const picojson::value& document, int title)
{
    return json::object(numbered(titles(document), title), "subitem");
}

bool TipsData::loadTipsData(std::string_view json)
{
    auto document = json::parse(json);
    // Text that does not parse leaves the earlier document and its count in place.
    if (!document)
        return false;
    m_document = std::move(*document);
    setTitleMax(countNumbered(titles(m_document)));
    return true;
}

bool TipsData::getTitle(int title, std::string& text) const
{
    const picojson::object& row = numbered(titles(m_document), title);
    // A missing title and an empty one are treated alike, and `text` keeps its old value.
    if (row.empty())
        return false;
    text = json::text(row, "title");
    return true;
}

int TipsData::getSubTitleMax(int title) const
{
    return countNumbered(items(m_document, title));
}

bool TipsData::getSubTitle(int title, int item, std::string& subtitle, std::string& description) const
{
    const picojson::object& row = numbered(items(m_document, title), item);
    if (row.empty())
        return false;
    subtitle = json::text(row, "subtitle");
    description = json::text(row, "description");
    return true;
}

// ---- Random tips

int TipsData::getRandTitleIndexWithIgnoreKey(const std::string& key) const
{
    // Holds title numbers, so a drawn entry still names its title after others are erased. Each
    // rejected draw removes one candidate, which ends the loop; 0 is returned when every title has
    // the ignored key or there are none.
    std::vector<int> candidates(getTitleMax());
    std::iota(candidates.begin(), candidates.end(), 0);
    while (!candidates.empty()) {
        const auto drawn = candidates.begin() + QNCommon::getRandValue(0, static_cast<int>(candidates.size()) - 1);
        if (json::text(numbered(titles(m_document), *drawn), "key") != key)
            return *drawn;
        candidates.erase(drawn);
    }
    return 0;
}

bool TipsData::getRandSelectSubTitle(
    std::string& subtitle, std::string& description, const std::string& ignoreKey) const
{
    // The key "null" excludes nothing. The title is drawn before the item, so its chance does not
    // depend on how many items it has.
    const int title =
        ignoreKey == NO_ID ? QNCommon::getRandValue(0, getTitleMax() - 1) : getRandTitleIndexWithIgnoreKey(ignoreKey);
    getSubTitle(title, QNCommon::getRandValue(0, getSubTitleMax(title) - 1), subtitle, description);
    return true;
}
