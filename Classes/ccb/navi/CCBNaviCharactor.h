#pragma once

#include "engine/node/Node.h"

// Somebody with a face to change.
class ICCBNavCharactorAbility {
public:
    virtual ~ICCBNavCharactorAbility() = default;
    virtual void setFaceType(int face) = 0;
};

// The navigator, who leads the player through the tutorial. The faces are timelines of the layout.
class CCBNaviCharactor : public engine::Node, public ICCBNavCharactorAbility {
public:
    enum FaceType {
        FACE_NORMAL = 0,
        FACE_NORMAL_OPEN = 1, // "open" ones speak
        FACE_ANGRY = 2,
        FACE_ANGRY_OPEN = 3,
        FACE_SMILE = 4,
        FACE_SMILE_OPEN = 5,
        FACE_SAD = 6,
        FACE_SAD_OPEN = 7,
        FACE_CRY = 8,
        FACE_CRY_OPEN = 9,
        FACE_CRY_OPEN2 = 10,
        FACE_HAPPY = 11,
        FACE_FIGHT = 12,
    };

    static CCBNaviCharactor* create();

    void setFaceType(int face) override; // the same face again does not start anew

private:
    int m_face = -1;
};
