/*
 * Binds ten pictures and makes at most one of them visible, chosen by a page number that wraps
 * round at both ends.
 */
#include "ccb/parts/boot/CCBScenePartsAssetsDownload.h"

#include "ccb/CCBSceneManager.h"
#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsAssetsDownload);

static constexpr const char* MEMBERS[CCBScenePartsAssetsDownload::PICTURES] = {"_14200004", "_24200004", "_34200004",
    "_45500027", "_55600025", "_15200025", "_24100058", "_35300082", "_46200033", "_56400035"};

CCBScenePartsAssetsDownload* CCBScenePartsAssetsDownload::readObjFile()
{
    return as<CCBScenePartsAssetsDownload>(
        CCBSceneManager::readCCBFromFile("interface/scene/CCBScenePartsAssetsDownload.ccbi"));
}

void CCBScenePartsAssetsDownload::bindLayout(LayoutBindings& layout)
{
    for (int i = 0; i < PICTURES; ++i)
        layout.member(MEMBERS[i], m_pictures[i]);
}

void CCBScenePartsAssetsDownload::refresh(int page)
{
    static constexpr int FIRST = -1, LAST = PICTURES + 2;

    // Pages count from 1, pictures from 0. Adding PICTURES keeps the remainder from going
    // negative: page 0 gives 9, page -1 gives 8 and page 11 gives 0.
    const int shown = page >= FIRST && page <= LAST ? (page - 1 + PICTURES) % PICTURES : -1;
    for (int i = 0; i < PICTURES; ++i)
        m_pictures[i]->setVisible(i == shown);
}
