#pragma once

#include "ccb/parts/base/ScenePart.h"
#include "engine/node/Label.h"
#include "records/GachaResultData.h"
#include "util/Delegating.h"

#include <array>

class CCBScenePartsPopGachaGiftDelegate {
public:
    virtual ~CCBScenePartsPopGachaGiftDelegate() = default;
    virtual void pressedDialogButtonName(std::string name) = 0; // "closePop"
};

// The cards that came with a draw as a gift, over the result.
class CCBScenePartsPopGachaGift : public ScenePart, public Delegating<CCBScenePartsPopGachaGiftDelegate> {
public:
    static CCBScenePartsPopGachaGift* create();

    void openPop(const std::vector<GachaCharacterData>& cards); // the first five, and the name of the first
    void closePop();
    bool getIsOpen() const { return m_isOpen; }
    void setIsOpen(bool open) { m_isOpen = open; }
    void setWarriorName(const std::string& serialId);

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedClose(engine::Object* sender, unsigned event);

    engine::Ref<engine::TextLabel> m_ccbLabelText, m_ccbLabelGetWarrior, m_ccbLabelGetWarrior2;
    std::array<engine::Ref<engine::Node>, 5> m_ccbNodeIcons;
    bool m_isOpen = false;
};
