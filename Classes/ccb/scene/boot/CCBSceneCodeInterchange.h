#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"

// Gives the device a new id when the server asks for one, in front of the loading screen. Nothing opens it yet.
//
// The server takes both ids from the saving of the new one until the device has confirmed the one that it holds, so no
// lost reply locks the player out.
class CCBSceneCodeInterchange : public CCBSceneLayer {
public:
    static CCBSceneCodeInterchange* create();

    void enter() override;

private:
    void checked(int status);
    void saveNewId();
    void confirmId();
};
