/*
 * Fills the loading picture when the layer enters: the card's image, its name and its text, then
 * the idle timeline, and it stops the music. The card is passed through the static s_serialId, so
 * chooseCharacter() has to run before enter() to affect the picture.
 */
#include "ccb/parts/quest/CCBScenePartsLoading.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "ccb/parts/base/Labels.h"
#include "common/MasterRows.h"
#include "common/QNCommon.h"
#include "engine/math/Random.h"
#include "framework/QNResourceManager.h"
#include "records/MypageData.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsLoading);

void CCBScenePartsLoading::bindLayout(LayoutBindings& layout)
{
    layout.member("chara_card", m_charaCard);
    layout.member("_ccbLabelName", m_ccbLabelName);
    layout.member("_ccbLabelText", m_ccbLabelText);
}

void CCBScenePartsLoading::chooseCharacter()
{
    static constexpr int STEPS = 1000; // of the draw for each card

    const std::vector<std::string>& cards = QuestStartCharacterList::questStartCharacterList;
    // The division turns the draw into an index: with 3 cards it lies between 0 and 2999, and 2345
    // gives card 2. An empty list must not get here, as the remainder by 0 is undefined.
    s_serialId = cards.empty() ? "" : cards[engine::lrand48() % (cards.size() * STEPS) / STEPS];
}

static std::string nextHero()
{
    static constexpr const char* HEROES[] = {"CH21600001", "CH12600002"};
    // Kept between calls, so the heroes alternate from one loading screen to the next.
    static int next = 0;
    return HEROES[next++ % std::size(HEROES)];
}

void CCBScenePartsLoading::enter()
{
    Layer::enter();
    const std::string id = s_serialId.empty() ? nextHero() : s_serialId;
    QNCommon::reloadSpritePixelFormat(m_charaCard, cardPicture(id), PixelFormat::rgba8888);
    const MasterCharacterData card = masterCard(id);
    showText(m_ccbLabelName, cardTitle(card));
    showText(m_ccbLabelText, withLineBreaks(card.text));
    if (Timelines* const timelines = Timelines::of(this))
        timelines->run(CCB_TIMELINE_SCENEIDLE);
    QNResourceManager::sharedSoundManager()->stopSoundBgm();
}
