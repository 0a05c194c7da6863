#pragma once

#include "engine/layout/LayoutBindings.h"
#include "engine/node/Sprite.h"
#include "util/Delegating.h"

class CCBGachaBannerInfo;

class CCBGachaBannerInfoDelegate {
public:
    virtual ~CCBGachaBannerInfoDelegate() = default;
    virtual void pressedGachaBanner(CCBGachaBannerInfo* banner) = 0;
};

// The banner on the quest map that leads to the gachas.
class CCBGachaBannerInfo : public engine::Node,
                           public engine::LayoutBound,
                           public Delegating<CCBGachaBannerInfoDelegate> {
public:
    static CCBGachaBannerInfo* create();

    void setAlive(bool alive, engine::Texture* picture); // shows or hides its parent; null keeps the picture

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    void pressedGachaBanner(engine::Object* sender, unsigned event);

    engine::Ref<engine::Sprite> m_ccbSprite;
};
