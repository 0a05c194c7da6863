#pragma once

#include "common/NaviFace.h"
#include "engine/node/Node.h"

// Somebody with a face to change.
class ICCBNavCharactorAbility {
public:
    virtual ~ICCBNavCharactorAbility() = default;
    virtual void setFaceType(int face) = 0;
};

// The navigator, who leads the player through the tutorial.
class CCBNaviCharactor : public engine::Node, public ICCBNavCharactorAbility {
public:
    using FaceType = NaviFace;
    using enum NaviFace;

    static CCBNaviCharactor* create();

    void setFaceType(int face) override; // the same face again does not start anew

private:
    int m_face = -1;
};
