#pragma once

#include "engine/node/Director.h"
#include "framework/QNSaveDataManager.h"
#include "tests/phone/Shipped.h"
#include "tests/support/Screen.h"

#include <cstdio>

// The packed pictures and the shipped world on a real surface, for a player with this save document and no server.
class ShippedGame {
public:
    explicit ShippedGame(const char* saveData)
    {
        if (!m_screen) {
            std::puts("needs a GL context");
            return;
        }
        engine::Director::shared().setWatched(true);
        prepareLayouts();
        loadShippedWorld();
        QNSaveDataManager::sharedSaveDataManager()->loadSaveDataFromJsonString(saveData);
    }

    explicit operator bool() const { return static_cast<bool>(m_screen); }

private:
    engine::Screen m_screen;
};
