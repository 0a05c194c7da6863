/*
 * Runs the part of the screen that power-up and limit break have in common, with the Feeding
 * supplying what differs. onEntry shows the chosen base and the forecast, and update keeps the
 * skill forecast in step with the campaign. A press on the main button goes through a server
 * check, the price and the warning before anything grows. When the reply arrives, saveLocalData
 * turns it into the outcome that the next screens read.
 */
#include "ccb/scene/card/growth/FeedingScreen.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/parts/base/Labels.h"
#include "common/Json.h"
#include "framework/QNHttpResponseData.h"
#include "framework/QNSaveDataManager.h"
#include "save/Rewards.h"
#include "save/StoredPlayer.h"

using namespace engine;

void FeedingScreen::Forecast::bind(LayoutBindings& layout, const std::string& name)
{
    layout.member(name + "Red", red);
    layout.member(name + "Blk", black);
}

// Both bars are scaled to what is still missing, so the difference between them is the gain. With
// width 0.82, a level 0.4 full and 0.7 full after the gain, red gets 0.492 and black 0.246. At the
// top red keeps the full width.
void FeedingScreen::Forecast::show(const GrowthScale& scale, int gain, float width) const
{
    red->setScaleX(width * (scale.isAtTop() ? 1 : 1 - scale.filled()));
    black->setScaleX(width * (1 - scale.filled(gain)));
}

FeedingScreen::FeedingScreen(const Road& road, const Feeding& feeding) : GrowthScreen(road), m_feeding(feeding) {}

void FeedingScreen::bindLayout(LayoutBindings& layout)
{
    GrowthScreen::bindLayout(layout);
    m_skillGauge.bind(layout, "_ccbSpriteGaugeSkillExp");
    layout.member("_ccbLabelHp", m_ccbLabelHp);
    layout.member("_ccbLabelAtk", m_ccbLabelAtk);
    layout.member("_ccbLabelHeal", m_ccbLabelHeal);
    layout.member("_ccbLabelSkillLv", m_ccbLabelSkillLv);
    layout.member("_ccbLabelSkillLvMax", m_ccbLabelSkillLvMax);
    layout.member("_ccbLabelSkillLvFont", m_ccbLabelSkillLvFont);
    layout.member("_ccbLabelNextSkillExp", m_ccbLabelNextSkillExp);
    layout.member("_ccbLabelGetSkillExp", m_ccbLabelGetSkillExp);
    layout.member("_ccbNodeBoardSkillOn", m_ccbNodeBoardSkillOn);
    layout.member("_ccbNodeBoardSkillOff", m_ccbNodeBoardSkillOff);
    layout.member("_ccbPowerUpCampaignObjNode", m_ccbPowerUpCampaignObjNode);
    layout.member("_limitBreakObj", m_limitBreakObj);
    layout.member("_ccbButtonComposite", m_next.button);
    layout.member("_ccbLabelComposite", m_next.caption);
    layout.member("_ccbButtonMatSelect", m_select.button);
    layout.member("_ccbLabelMatSelect", m_select.caption);
    layout.control("pressedSelect:", &FeedingScreen::pressedSelect);
}

// ---- What it shows

void FeedingScreen::onEntry()
{
    GrowthScreen::onEntry();
    CharacterParameter base = ownedCard(m_feeding.chosen.base);
    showCards(base);
    showNumber(m_ccbLabelHp, base.getHp());
    showNumber(m_ccbLabelAtk, base.getAtk());
    showNumber(m_ccbLabelHeal, base.getHeal());
    m_limitBreakObj->initializeParameter(&base, 0);
    showPrice(m_ccbLabelNeedCoin, m_feeding.price());
    // Without materials there is nothing to feed, so the main button is off until some are chosen.
    m_next.setEnabled(!m_feeding.chosen.materials.empty());

    // showSkill passes the campaign type to the forecast, so the campaign has to be checked first.
    m_campaign.check();
    showSkill();
    m_banner = CCBPowerUpCampaignObj::addTo(m_ccbPowerUpCampaignObjNode);
    // update uses m_banner without a test, so it is scheduled just when there is a banner and a
    // campaign runs.
    if (m_banner && m_campaign.type() != GrowthCampaign::NONE) {
        m_banner->onCampaingType(m_campaign.type());
        scheduleUpdate();
    }
}

void FeedingScreen::showSkill()
{
    static constexpr float GAUGE_WIDTH = 0.87f;

    const GrowthScale skill = GrowthScale::skillOf(ownedCard(m_feeding.chosen.base));
    const int gain = m_feeding.skillExp(m_campaign.type());
    // A top of 0 means the card has no skill to raise, and the other board is shown. isAtTop()
    // holds for such a card as well, so the growing parts are hidden in both cases.
    m_ccbNodeBoardSkillOn->setVisible(skill.top > 0);
    m_ccbNodeBoardSkillOff->setVisible(skill.top <= 0);
    showNumber(m_ccbLabelSkillLv, skill.level);
    showNumber(m_ccbLabelNextSkillExp, skill.missing());
    showNumber(m_ccbLabelGetSkillExp, gain);
    m_skillGauge.show(skill, gain, GAUGE_WIDTH);

    m_ccbLabelSkillLvMax->setVisible(skill.isAtTop());
    for (Node* growing : std::initializer_list<Node*>{
             m_ccbLabelSkillLv, m_ccbLabelNextSkillExp, m_ccbLabelSkillLvFont, m_skillGauge.red, m_skillGauge.black})
        growing->setVisible(!skill.isAtTop());
}

void FeedingScreen::update(float)
{
    // While the banner still counts down there is nothing to do. Afterwards the updates stop, the
    // campaign is checked again and the skill forecast is drawn anew, so a doubled amount does not
    // stay on show.
    if (m_banner->updateCampaingTime(m_campaign.end()))
        return;
    unscheduleUpdate();
    m_campaign.check();
    showSkill();
}

// ---- Touches

void FeedingScreen::setInputEnabled(bool on)
{
    GrowthScreen::setInputEnabled(on);
    m_select.button->setTouchEnabled(on);
}

void FeedingScreen::thumbnailTapEvent(ThumbnailSprite* sender, Touch*)
{
    // These two lessons allow their one button alone, so taps on cards are ignored.
    if (!takesInput() || getTutorialStep() == LESSON_OPEN_MATERIALS || getTutorialStep() == LESSON_FEED)
        return;
    if (sender->m_kind == THUMBNAIL_KIND_EMPTY)
        pressedSelect(sender, 0);
    else
        showStatus(sender->getInventoryId());
}

void FeedingScreen::pressedSelect(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    setSceneOut(m_feeding.materialScreen);
}

void FeedingScreen::pressedNext(Object*, unsigned)
{
    if (!takesInput())
        return;
    playSe(SE_TAP);
    // The press itself changes nothing. confirm runs from the reply to this request.
    request(requestOf("tool/checkalive", {}, [this](QNHttpResponseData&) { confirm(); }));
}

// The price comes first, so a player who cannot pay is not asked about the materials. With no
// notice from warning() the growth starts at once.
void FeedingScreen::confirm()
{
    if (!canPay(m_feeding.price()))
        warn({.texts = {{m_feeding.tooDear}}, .buttons = ScreenNotice::ok("attention_ok")});
    else if (const std::optional<ScreenNotice> notice = warning())
        warn(*notice);
    else
        grow();
}

// ---- Request and reply

picojson::object FeedingScreen::requestBody() const
{
    picojson::array materials;
    // Cards are held by inventory number here, and the server is sent their keys instead. The
    // order of picking is kept.
    for (const int material : m_feeding.chosen.materials)
        materials.emplace_back(QNSaveDataManager::keyOf(material));
    picojson::object player;
    // The step is sent just in the feeding lesson; otherwise "player" goes out as an empty object.
    if (getTutorialStep() == LESSON_FEED)
        player["tutorial"] = json::value(LESSON_FEED);
    return {{m_feeding.key, json::value(QNSaveDataManager::keyOf(m_feeding.chosen.base))},
        {"material", picojson::value(materials)}, {"player", picojson::value(player)}};
}

// The order matters here: the old states are copied before the reply is stored, and the new state
// is read after it.
void FeedingScreen::saveLocalData(const QNHttpResponseData& reply)
{
    CompositeResultData& outcome = m_feeding.outcome;
    // A fresh outcome also drops the materials and grade of the last feeding.
    outcome = {.before = storedCard(m_feeding.chosen.base)};
    // Takes the materials out of the choice while copying them, since these cards are about to go.
    // The base stays chosen, so it can be fed again. The copies must be made before removeCards.
    for (const int material : std::exchange(m_feeding.chosen.materials, {}))
        outcome.materials.push_back(storedCard(material));

    storeRewards(reply.getBody());
    removeCards(json::array(reply.getBody(), "material"));

    outcome.after = storedCard(m_feeding.chosen.base);
    const int success = reply.getIntegerObject("success");
    // 3 is super and 2 is great; any other number counts as normal.
    outcome.grade = success == 3 ? SuccessGrade::super : success == 2 ? SuccessGrade::great : SuccessGrade::normal;
}
