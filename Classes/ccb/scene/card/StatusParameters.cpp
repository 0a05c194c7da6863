// What other screens hand to the status screen.
#include "ccb/scene/card/CCBSceneStatus.h"
#include "common/QNCommon.h"
#include "save/CCSaveCharacterData.h"

using namespace engine;

// Writes the entries that the kinds of parameter have in common. The initType tells the reader
// which further entries to expect, so each caller below must add those that belong to its type.
static Dictionary* createParameter(CCBSceneStatus::InitType type, const std::string& backScene, const char* timeline)
{
    Dictionary* const parameter = Dictionary::create();
    parameter->set("initType", static_cast<int>(type));
    parameter->set("backScene", backScene);
    // A null timeline becomes an empty string, so the entry exists in either case.
    parameter->set("timeline", timeline ? timeline : "");
    return parameter;
}

Dictionary* CCBSceneStatus::createParameterFromInventoryId(
    int inventoryId, const std::string& backScene, const char* timeline, bool stopSe)
{
    Dictionary* const parameter = createParameter(OWNED_CARD, backScene, timeline);
    parameter->set("inventoryId", inventoryId);
    parameter->set("stopSe", stopSe);
    return parameter;
}

Dictionary* CCBSceneStatus::createParameterFromSerialId(
    const std::string& serialId, const std::string& backScene, const char* timeline)
{
    Dictionary* const parameter = createParameter(CARD_KIND, backScene, timeline);
    parameter->set("serialId", serialId);
    return parameter;
}

// The third argument picks the overload: a bool comes here, a text pointer goes to the one above.
// This one builds on that and adds isAlreadyGet, which is absent otherwise.
Dictionary* CCBSceneStatus::createParameterFromSerialId(
    const std::string& serialId, const std::string& backScene, bool isAlreadyGet, const char* timeline)
{
    Dictionary* const parameter = createParameterFromSerialId(serialId, backScene, timeline);
    parameter->set("isAlreadyGet", isAlreadyGet);
    return parameter;
}

// The record is dereferenced at once, so data must not be null.
Dictionary* CCBSceneStatus::createParameterFromCharaData(
    const SaveCharacterData* data, const std::string& backScene, const char* timeline)
{
    Dictionary* const parameter = createParameter(CARD_RECORD, backScene, timeline);
    parameter->set("charData", CCSaveCharacterData::create(*data));
    return parameter;
}

Dictionary* CCBSceneStatus::createParameterEventRewardFromSerialId(
    const std::string& serialId, const std::string& backScene, const char* timeline)
{
    // The entries are the same as for CARD_KIND; initType alone tells the two apart.
    Dictionary* const parameter = createParameter(EVENT_REWARD, backScene, timeline);
    parameter->set("serialId", serialId);
    return parameter;
}

Dictionary* CCBSceneStatus::createParameterFromLeader(const Dictionary& player, const std::string& backScene)
{
    // The player must contain a leader dictionary, since the pointer is dereferenced without a
    // test.
    const Dictionary& leader = *player.dictionary("leader");
    SaveCharacterData card = QNCommon::leaderCard(leader);
    // Set by hand from the same dictionary, on top of what leaderCard has filled in.
    card.skill_exp = leader.integer("skill_exp");
    return createParameterFromCharaData(&card, backScene, CCB_TIMELINE_SCENEFROMSTATUS);
}

// Changes the given dictionary and returns the same pointer, so a call can be wrapped around one
// of the create functions above.
Dictionary* CCBSceneStatus::poppingBack(Dictionary* parameter)
{
    parameter->set("scenePop", 1);
    parameter->set("voicePlay", 1);
    return parameter;
}
