/*
 * Builds two columns: one lists the chance of each rarity and the cards that can be drawn, the
 * other describes a single offer. Both clear themselves and then append row after row, so the
 * order of the calls is the order of the rows. The rates come from the shared GachaParcentData,
 * which must be filled before enter runs, since enter builds the list at once. The offer is looked
 * up by its id in the layout manager.
 */
#include "ccb/parts/gacha/GachaColumns.h"

#include "ccb/CCBFontNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/obj/gacha/CCBGachaWidgets.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "master/MasterCharacterData.h"
#include "protocol/Ids.h"
#include "records/GachaLayoutData.h"
#include "records/GachaResultData.h"

#include <ctime>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsListGachaPercent);
LAYOUT_CLASS(CCBScenePartsListGachaInfo);

// ---- The rates

static constexpr int ATTRIBUTES = 5;

void CCBScenePartsListGachaPercent::enter()
{
    ColumnList::enter();
    createList();
}

void CCBScenePartsListGachaPercent::createList()
{
    const picojson::object& data = GachaParcentData::dataObject;
    clear();
    placeCaption("提供割合");
    placeRates(json::object(data, "rate"), json::object(data, "rate_color"));
    placeNote(json::text(data, "add_text"));
    placeCaption("出現ユニット一覧");
    for (int rarity = HIGHEST_RARITY; rarity >= 0; --rarity)
        placeCards(rarity, json::object(data, format("character_%d", rarity)));
}

void CCBScenePartsListGachaPercent::placeCaption(std::string_view text)
{
    auto* const row = as<CCBGachaPercentCaptionObj>(LayoutReader::read("interface/obj/CCBGachaPercentCaptionObj.ccbi"));
    if (row)
        row->setName(text);
    append(row);
}

void CCBScenePartsListGachaPercent::placeRates(const picojson::object& rates, const picojson::object& raised)
{
    // Indexed by a rarity that counts from 0, so rarity 0 reads "★1" and rarity 4 "超Sレア". A higher
    // HIGHEST_RARITY needs more names here.
    static constexpr const char* NAMES[] = {"★1", "★2", "レア", "Sレア", "超Sレア", "★6", "★7"};

    for (int rarity = HIGHEST_RARITY; rarity >= 0; --rarity) {
        const std::string key = std::to_string(rarity);
        // A rarity that can't be drawn gets no row.
        if (json::integer(rates, key) <= 0)
            continue;
        auto* const row =
            as<CCBGachaRarityPercentObj>(LayoutReader::read("interface/obj/CCBGachaRarityPercentObj.ccbi"));
        if (!row)
            return;
        row->setName(NAMES[rarity]);
        // The second object holds only flags: a number other than 0 under the same key marks this
        // rate as raised.
        row->setPercent(json::integer(rates, key), json::integer(raised, key) != 0);
        append(row);
    }
}

void CCBScenePartsListGachaPercent::placeNote(std::string note)
{
    if (!isNamed(note))
        return;
    TextLabel* const label = TextLabel::create(withLineBreaks(std::move(note)), FONT_TEXT, 12, {}, Align::left);
    label->setColor({255, 0, 52});
    // A label is placed by its middle, so half its width puts the left edge at 0: a label 200 wide
    // goes to x = 100.
    label->setX(label->contentSize().width / 2);
    append(label);
}

void CCBScenePartsListGachaPercent::placeCards(int rarity, const picojson::object& namesByAttribute)
{
    // The rows are gathered before anything is appended, so that a rarity without cards gets no
    // heading either. Attributes are keyed from "1" to "5", and their order here groups the cards.
    std::vector<Node*> rows;
    for (int attribute = 1; attribute <= ATTRIBUTES; ++attribute) {
        for (const picojson::value& name : json::array(namesByAttribute, std::to_string(attribute))) {
            auto* const row =
                as<CCBGachaWarriorListObj>(LayoutReader::read("interface/obj/CCBGachaWarriorListObj.ccbi"));
            if (!row)
                return;
            row->setRegion(attribute);
            row->setName(json::text(name));
            rows.push_back(row);
        }
    }
    if (rows.empty())
        return;
    auto* const heading = as<CCBGachaRarityNameObj>(LayoutReader::read("interface/obj/CCBGachaRarityNameObj.ccbi"));
    if (heading)
        heading->setRarity(rarity);
    append(heading);
    for (Node* const row : rows)
        append(row);
}

// ---- An offer

static Sprite* createBanner(const GachaLayoutElementData& offer)
{
    const GachaLayoutConfigData& config = offer.config;
    // The tutorial's offer takes its banner from the app's own images, the others from the archive
    // of their layout id.
    if (config.button_type != GACHA_TUTORIAL) {
        const std::string& file = config.button_type == GACHA_BEGINNER ? config.banner_name : config.big_banner_name;
        return GachaLayoutElementData::getLayoutImageFromKey(offer.layoutId, file, 0);
    }
    // The name becomes part of a path, so anything but a plain name gets the dummy picture
    // instead.
    if (!isPlainName(config.banner_name))
        return Sprite::create("images/layout/dummy_default.png");
    return Sprite::create(format("images/gacha/banner/%s.png", config.banner_name.c_str()));
}

static std::string localTime(time_t time)
{
    tm fields{};
    localtime_r(&time, &fields);
    // The time is shown in the device's time zone. tm_mon counts from 0, hence the + 1: January
    // prints as 01.
    return format("%02d/%02d %02d:%02d", fields.tm_mon + 1, fields.tm_mday, fields.tm_hour, fields.tm_min);
}

void CCBScenePartsListGachaInfo::createList(const std::string& layoutId)
{
    static constexpr float GAP = 3;

    clear();
    const GachaLayoutElementData* const offer =
        GachaLayoutDataManager::sharedGachaLayoutManager()->findElement(layoutId);
    // The column has been cleared by now, so an unknown id leaves it empty instead of showing the
    // previous offer.
    if (!offer)
        return;
    const GachaLayoutConfigData& config = offer->config;
    append(createBanner(*offer), GAP);
    // A date of -1 stands for none, and if either is missing the whole period line is left out.
    if (config.commence_date != -1 && config.complete_date != -1) {
        const std::string period = "期間 " + localTime(config.commence_date) + " 〜 " + localTime(config.complete_date);
        append(BitmapLabel::create(period, FONT_WORDS_S), GAP);
    }
    if (!config.description.empty())
        append(TextLabel::create(config.description, FONT_TEXT, 16), GAP);
    if (!config.fine_print.empty())
        append(TextLabel::create(config.fine_print, FONT_TEXT, 12), GAP);
}
