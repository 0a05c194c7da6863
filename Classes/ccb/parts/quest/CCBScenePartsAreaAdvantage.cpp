/*
 * Runs a folding panel with two area pictures as a small state machine over its timelines. open()
 * loads the pictures and plays "Open", whose end calls Idle() and makes the state OPEN. change()
 * on an unfolded panel only notes the wanted area and plays "Change"; the pictures are swapped
 * when that timeline calls changeAdv(). m_alive gates opening, swapping and presses, while close()
 * works regardless of it.
 */
#include "ccb/parts/quest/CCBScenePartsAreaAdvantage.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "common/QNCommon.h"
#include "engine/core/Text.h"

#include <cctype>

using namespace engine;

LAYOUT_CLASS(CCBScenePartsAreaAdvantage);

static constexpr int PICTURE_TAG = 100;

// Drops the texture from the shared cache too, so pictures of areas seen earlier do not pile up in
// memory. The texture is read while the parent still holds the sprite, which may be gone after
// removeFromParent().
static void removePicture(Node* holder)
{
    Sprite* const picture = holder ? holder->child<Sprite>(PICTURE_TAG) : nullptr;
    if (!picture)
        return;
    TextureCache::shared().remove(picture->texture());
    picture->removeFromParent();
}

std::string CCBScenePartsAreaAdvantage::pictureFile(const char* kind, const std::string& areaId)
{
    // The first two letters of the ID, in lower case, become part of the file name: "AR" gives
    // "ar". The cast to unsigned char is needed because tolower() is undefined for negative
    // values.
    std::string family = areaId.substr(0, 2);
    for (char& letter : family)
        letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return format("images/advantage/L/%s_%s_%s_l.png", kind, family.c_str(), QNCommon::withoutKind(areaId).c_str());
}

static void showPicture(Node* holder, const std::string& file)
{
    // Removing first keeps a single child with PICTURE_TAG in the holder, which is how
    // removePicture() finds it again.
    removePicture(holder);
    if (Sprite* const picture = QNCommon::createSprite(file, "images/layout/invisible.png"); picture && holder)
        holder->addChild(picture, 0, PICTURE_TAG);
}

void CCBScenePartsAreaAdvantage::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbAdvNode", m_ccbAdvNode);
    layout.member("m_ccbAppNode", m_ccbAppNode);
    layout.member("m_ccbButtonObj", m_ccbButtonObj);
    layout.member("m_ccbMissonButtonObj", m_ccbMissonButtonObj);
    // Binds "_ccbIcon_1" to "_ccbIcon_3"; a layout may lack them.
    for (int i = 0; i < std::ssize(m_ccbIcons); ++i)
        layout.optional(format("_ccbIcon_%d", i + 1), m_ccbIcons[i]);
    layout.control("pressedButton:", &CCBScenePartsAreaAdvantage::pressedButton);
    layout.control("pressedMisson:", &CCBScenePartsAreaAdvantage::pressedMisson);
    layout.callback("changeAdv:", &CCBScenePartsAreaAdvantage::changeAdv);
    layout.timeline("Open");
}

void CCBScenePartsAreaAdvantage::exit()
{
    removePicture(m_ccbAdvNode);
    removePicture(m_ccbAppNode);
    ScenePart::exit();
}

void CCBScenePartsAreaAdvantage::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline == "Open")
        Idle();
}

void CCBScenePartsAreaAdvantage::setAlive(bool alive)
{
    // Taking life away also folds an unfolded panel; giving it back does not open one.
    if (!alive)
        close();
    m_alive = alive;
}

void CCBScenePartsAreaAdvantage::setTouchEnable(bool on)
{
    for (Button* button : {m_ccbButtonObj.get(), m_ccbMissonButtonObj.get()}) {
        if (button)
            button->setTouchEnabled(on);
    }
}

void CCBScenePartsAreaAdvantage::open(const std::string& areaId)
{
    if (!m_alive || !isClose() || areaId.empty())
        return;
    // Both IDs are set, so that a later change() to the same area does nothing once the panel is
    // OPEN.
    m_areaId = m_nextAreaId = areaId;
    showPictures();
    become(OPENING, "Open");
}

void CCBScenePartsAreaAdvantage::change(const std::string& areaId)
{
    if (!m_alive || isClose()) {
        // Nothing is loaded here. pressedButton() opens the panel with m_areaId, so the area named
        // last is the one that appears.
        m_areaId = m_nextAreaId = areaId;
    } else if (m_nState != OPEN || areaId != m_nextAreaId) {
        m_nextAreaId = areaId;
        become(CHANGING, "Change");
    }
}

void CCBScenePartsAreaAdvantage::close()
{
    if (!isClose())
        become(CLOSED, "Close");
}

// The state is set before the timeline starts, so callbacks from the timeline already see the new
// one. It changes even when there is no animation manager.
void CCBScenePartsAreaAdvantage::become(State state, std::string_view timeline)
{
    m_nState = state;
    stopActions();
    if (getAnimationManager())
        getAnimationManager()->run(timeline);
}

void CCBScenePartsAreaAdvantage::showPictures()
{
    showPicture(m_ccbAdvNode, pictureFile("adv", m_areaId));
    showPicture(m_ccbAppNode, pictureFile("app", m_areaId));
}

void CCBScenePartsAreaAdvantage::changeAdv(Node*)
{
    if (!m_alive || isClose())
        return;
    // Read at the moment of the swap: if B and then C were asked for before it, C is shown and B
    // is never loaded.
    m_areaId = m_nextAreaId;
    showPictures();
}

void CCBScenePartsAreaAdvantage::pressedButton(Object*, unsigned)
{
    if (!m_alive)
        return;
    // The sound has to be chosen before open() or close() changes what isClose() answers.
    playSe(isClose() ? SE_TAP : SE_BACK);
    if (isClose())
        open(m_areaId);
    else
        close();
}

void CCBScenePartsAreaAdvantage::pressedMisson(Object* sender, unsigned event)
{
    if (m_alive && !isClose() && m_delegate)
        m_delegate->pressedMission(sender, event);
}
