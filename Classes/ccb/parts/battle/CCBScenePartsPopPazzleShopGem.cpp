/*
 * Leads a gem shop from its entrance through the choice of a product to the report at its end.
 * enter() only plays the pop-in; openMainMenu() fills the list. A chosen product and the back
 * button both lead to close(), and the product waits in m_selectedProduct until the pop-out has
 * ended. Only then does the delegate hear of it.
 */
#include "ccb/parts/battle/CCBScenePartsPopPazzleShopGem.h"

#include "ccb/CCBSoundNames.h"
#include "ccb/LayoutClass.h"
#include "ccb/parts/base/CCBScenePartsListScrollView.h"
#include "engine/core/NotificationCentre.h"

using namespace engine;

LAYOUT_CLASS(CCBScenePartsPopPazzleShopGem);

static constexpr char POP_IN[] = "ScenePopIn", POP_OUT[] = "ScenePopOut";
static constexpr char MENU_IN[] = "SceneMenuIn", MENU_OUT[] = "SceneMenuOut";

CCBScenePartsPopPazzleShopGem::~CCBScenePartsPopPazzleShopGem() = default;

void CCBScenePartsPopPazzleShopGem::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbButtonBack", m_ccbButtonBack);
    layout.member("m_ccbScrollView", m_ccbScrollView);
    layout.control("pressedButtonBack:", &CCBScenePartsPopPazzleShopGem::pressedButtonBack);
    for (const char* timeline : {POP_IN, POP_OUT, MENU_IN, MENU_OUT})
        layout.timeline(timeline);
}

void CCBScenePartsPopPazzleShopGem::enter()
{
    ScenePart::enter();
    Timelines::of(this)->run(POP_IN);
}

// Null if the layout has no scroll view or its container is of another class.
CCBScenePartsListShopGem* CCBScenePartsPopPazzleShopGem::gemList() const
{
    return m_ccbScrollView ? as<CCBScenePartsListShopGem>(m_ccbScrollView->container()) : nullptr;
}

void CCBScenePartsPopPazzleShopGem::openMainMenu()
{
    m_state = State::opening;
    if (CCBScenePartsListShopGem* const list = gemList()) {
        list->setDelegate(this);
        // The list takes the age here, so setAge() has to come before openMainMenu().
        list->setAge(m_age);
        list->reloadContainer();
        list->callMenuSceneIdle();
    }
    Timelines::of(this)->run(MENU_IN);
}

void CCBScenePartsPopPazzleShopGem::pressedListButton(Dictionary* product)
{
    // Unlike the back button, a product may be chosen while the menu is still coming in.
    if (m_state == State::closing)
        return;
    playSe(SE_TAP);
    m_selectedProduct = product;
    close();
}

void CCBScenePartsPopPazzleShopGem::pressedButtonBack(Object*, unsigned)
{
    if (m_state != State::shown)
        return;
    playSe(SE_BACK);
    close();
}

void CCBScenePartsPopPazzleShopGem::close()
{
    m_state = State::closing;
    Timelines::of(this)->run(POP_OUT);
    if (!m_delegate)
        NotificationCentre::shared().post(CLOSE_AGE_DIALOG);
    else if (CCBScenePartsListShopGem* const list = gemList())
        list->callMenuSceneOut(CCBScenePartsListShopGem::AT_ONCE);
}

void CCBScenePartsPopPazzleShopGem::completedAnimationSequenceNamed(std::string_view timeline)
{
    // The end of the pop-in counts too, so the back button works before openMainMenu().
    if (timeline != POP_OUT) {
        m_state = State::shown;
        return;
    }
    // The member is empty before the delegate runs, and the local reference keeps the product
    // alive during the call.
    const Ref<Dictionary> product = std::exchange(m_selectedProduct, nullptr);
    if (m_delegate)
        m_delegate->closePopMenuGem(this, product);
}
