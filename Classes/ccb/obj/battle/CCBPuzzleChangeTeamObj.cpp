/*
 * Fills the team change banner: both character sprites get the leader's card picture, and the
 * three text sprites share one message image.
 */
#include "ccb/obj/battle/CCBPuzzleChangeTeamObj.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CardLook.h"
#include "engine/core/Text.h"

LAYOUT_LOADER(CCBPuzzleChangeTeamObj);

void CCBPuzzleChangeTeamObj::bindLayout(engine::LayoutBindings& layout)
{
    layout.member("_ccbSpriteCharacter", m_characters[0]);
    layout.member("_ccbSpriteCharacter2", m_characters[1]);
    layout.member("_ccbSpriteVoiceText", m_voiceTexts[0]);
    layout.member("_ccbSpriteVoiceText2", m_voiceTexts[1]);
    layout.member("_ccbSpriteVoiceText3", m_voiceTexts[2]);
}

void CCBPuzzleChangeTeamObj::setResource(const std::string& leaderSerialId, int team)
{
    // An empty id leaves the character pictures as they are, while the message still changes.
    if (!leaderSerialId.empty()) {
        for (engine::Sprite* character : m_characters)
            character->setFile(cardPicture(leaderSerialId));
    }
    // Team 2 gives unit_change_message_02.png, so an image must exist for each team number passed.
    for (engine::Sprite* text : m_voiceTexts)
        text->setFile(engine::format("images/effect/unit_change_message_%02d.png", team));
}
