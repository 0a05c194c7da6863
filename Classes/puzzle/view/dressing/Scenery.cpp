/*
 * Stacks four layers behind the field, paints them with the area's pictures and moves them by
 * timelines whose names are worked out from the wave number.
 */
#include "puzzle/view/dressing/Scenery.h"

#include "ccb/map/CCBPuzzleBG.h"
#include "ccb/parts/base/CardLook.h"
#include "engine/core/Text.h"
#include "engine/layout/LayoutReader.h"

using namespace engine;

// After so many waves a layer is back where it began. They differ, so that no two waves look the same.
static constexpr int STATIONS[] = {3, 5, 2, 5};

// Does nothing to a node of another class, so the constructor can try both kinds on each layer.
template <class Layer>
static void paint(Node* node, const std::string& picture)
{
    if (auto* const layer = as<Layer>(node)) {
        for (Sprite* sprite : layer->sprites)
            sprite->setFile(picture);
    }
}

Scenery::Scenery(Node* backdrop, const std::string& groundId)
{
    const std::string name = withoutLetters(groundId);
    for (int i = 0; i < static_cast<int>(m_layers.size()); ++i) {
        const std::string picture = format("battle_bg/bg_%s/bg_%s_bg%02d.png", name.c_str(), name.c_str(), i);
        m_layers[i] = LayoutReader::readOrEmpty(format("interface/map/CCBPuzzleBG%03d.ccbi", i + 1));
        paint<CCBPuzzleEarthBG>(m_layers[i], picture);
        paint<CCBPuzzleSkyBG>(m_layers[i], picture);
        // The first layer lies in front, and each further one a step behind it.
        backdrop->addChild(m_layers[i], -i);
    }
}

void Scenery::play(const char* action, int wave)
{
    // Wave 4 runs stations 2, 5, 1 and 5. The four together repeat after 30 waves.
    for (int i = 0; i < static_cast<int>(m_layers.size()); ++i)
        Timelines::of(m_layers[i])->run(format("BG%d_%s%d", i + 1, action, wave % STATIONS[i] + 1));
}
