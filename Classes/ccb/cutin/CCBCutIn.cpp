/*
 * Runs the cut-in over several frames, with flags that carry each step to the next. A start only
 * asks for it; the next update() shows the node and runs the "start" timeline, whose end hides it
 * and brings the music back. The update() after that tells the delegate.
 */
#include "ccb/cutin/CCBCutIn.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"

LAYOUT_LOADER(CCBCutIn);

using namespace engine;

void CCBCutIn::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbParticleNode", m_particleNode);
    layout.member("_ccbSpriteChr", m_spriteChr);
    layout.member("_ccbLabelSkillInfo", labelSkillInfo);
    layout.timeline("start");
    layout.callback("playSE_05017:", &CCBCutIn::playSE_05017);
    // The number is padded to five digits, so 2009 binds "playSE_02009:".
    for (const int number : {2009, 2037, 2038, 2039, 2040, 2041, 2042, 2050, 4000, 4010, 4020, 4030, 4040, 4050, 4060,
             4070, 4080, 4090, 4110, 4130, 4140, 4150, 4160, 4170, 4180, 4190})
        layout.callback(format("playSE_%05d:", number), &CCBCutIn::playNoSe);
}

void CCBCutIn::enter()
{
    Node::enter();
    Timelines::of(this)->setListener(this);
    setVisible(false);
    scheduleUpdate();
}

void CCBCutIn::exit()
{
    Timelines::of(this)->setListener(nullptr);
    restoreMusic();
    Node::exit();
}

void CCBCutIn::startCharacterId(const std::string& serialId)
{
    lowerMusic(true);
    m_isMusicLow = true;
    // Without a picture the sprite keeps what it had, and the cut-in still runs, so the delegate
    // still hears of its end.
    if (Texture* const picture = TextureCache::shared().load(cardPicture(serialId)))
        m_spriteChr->showWhole(picture);
    playSE_05017(this);
    startCutInAnim();
}

void CCBCutIn::update(float)
{
    if (std::exchange(m_startPending, false)) {
        setVisible(true);
        Timelines::of(this)->run("start");
    }
    // The delegate is cleared before the call, so it is told once although m_finished stays true.
    if (m_finished && m_delegate)
        std::exchange(m_delegate, nullptr)->cutinActionEnd(this);
}

void CCBCutIn::completedAnimationSequenceNamed(std::string_view timeline)
{
    if (timeline != "start")
        return;
    setVisible(false);
    restoreMusic();
    m_finished = true;
}

void CCBCutIn::restoreMusic()
{
    // The timeline's end and exit() both come here; the flag makes the second call do nothing.
    if (std::exchange(m_isMusicLow, false))
        lowerMusic(false);
}

void CCBCutIn::playSE_05017(Node*)
{
    playSe("se/se_05017");
}
