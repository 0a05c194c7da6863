/*
 * Builds the figures and effects shown with a card, turning its id, size or rarity into layout
 * files and scales.
 */
#include "ccb/parts/base/CardLook.h"

#include "common/QNCommon.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/layout/LayoutReader.h"
#include "engine/layout/Timelines.h"

using namespace engine;

std::string withoutLetters(const std::string& serialId)
{
    return isPlainName(serialId) ? QNCommon::withoutKind(serialId) : "";
}

Node* createIdleFigure(const std::string& serialId)
{
    const std::string file = idleFigureFile(serialId);
    if (!files::exists(file))
        return nullptr;
    Node* const figure = LayoutReader::readOrEmpty(file);
    Timelines::of(figure)->run("idle");
    return figure;
}

// Adds the offset to the shadow's present position, so a second call on the same node would shift
// it again.
void fitShadow(Node* shadow, const MasterCharacterData& card)
{
    const Size scale = QNCommon::getShadowSize(card.size);
    shadow->setScale(scale.width, scale.height);
    shadow->setPosition(shadow->x() + card.offset_position_x, shadow->y() + card.offset_position_y);
}

Node* createRarityParticles(int rarity)
{
    static constexpr const char* FILES[] = {
        "interface/obj/CCBGetWarriorDirectionParticleNormal.ccbi",
        "interface/obj/CCBGetWarriorDirectionParticleRare.ccbi",
        "interface/obj/CCBGetWarriorDirectionParticleSRare.ccbi",
        "interface/obj/CCBGetWarriorDirectionParticleSSRare.ccbi",
    };

    // Two rarities share a file: 4 and 5 both give index 2. The clamp keeps values from 8 up on
    // the last file.
    return LayoutReader::readOrEmpty(FILES[std::clamp<int>(rarity / 2, 0, std::size(FILES) - 1)]);
}
