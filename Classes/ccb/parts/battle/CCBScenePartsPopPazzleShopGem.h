#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "ccb/parts/shop/CCBScenePartsListShopGem.h"
#include "util/Delegating.h"

class CCBScenePartsListScrollView;
class CCBScenePartsPopPazzleShopGem;

// Posted when the player backs out of a pop-up that has no delegate yet.
inline constexpr char CLOSE_AGE_DIALOG[] = "closeAgeDialog";

class CCBScenePartsPopPazzleShopGemDelegate {
public:
    virtual ~CCBScenePartsPopPazzleShopGemDelegate() = default;
    // The product is null when the player went back.
    virtual void closePopMenuGem(CCBScenePartsPopPazzleShopGem* shop, engine::Dictionary* product) = 0;
};

// The gem shop inside a battle. It stands empty behind the age question, then offers the products; buying one is its
// owner's business.
class CCBScenePartsPopPazzleShopGem : public ScenePart,
                                      public Delegating<CCBScenePartsPopPazzleShopGemDelegate>,
                                      public CCBScenePartsListShopGemDelegate {
public:
    static CCBScenePartsPopPazzleShopGem* create();
    ~CCBScenePartsPopPazzleShopGem() override;

    void setAge(int group) { m_age = group; }
    int getAge() const { return m_age; }

    void openMainMenu();
    void close();
    void pressedButtonBack(engine::Object* sender, unsigned event); // also the back key
    void pressedListButton(engine::Dictionary* product) override;

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    enum class State { opening, shown, closing };

    CCBScenePartsListShopGem* gemList() const;

    engine::Ref<engine::Button> m_ccbButtonBack;
    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    State m_state = State::opening;
    engine::Ref<engine::Dictionary> m_selectedProduct; // until it is reported
    int m_age = 0;
};
