/*
 * Binds three character pictures and shows the one that a wrapped index selects.
 */
#include "ccb/parts/card/CCBScenePartsFirstRecommend.h"

#include "ccb/LayoutClass.h"
#include "ccb/parts/base/Labels.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsFirstRecommend);

void CCBScenePartsFirstRecommend::bindLayout(LayoutBindings& layout)
{
    layout.member("_ccbSpriteCharaGi", m_pictures[0]);
    layout.member("_ccbSpriteCharaGo", m_pictures[1]);
    layout.member("_ccbSpriteCharaSyoku", m_pictures[2]);
}

void CCBScenePartsFirstRecommend::refresh(int kind)
{
    const int count = static_cast<int>(m_pictures.size());
    if (kind < -1 || kind > count)
        return;
    // Kind -1 gives (-1 + 3) % 3 = 2 and kind 3 gives 6 % 3 = 0, so both outer pages land on a
    // picture.
    for (int picture = 0; picture < count; ++picture)
        showNode(m_pictures[picture], picture == (kind + count) % count);
}
