#pragma once

#include "ccb/CCBSceneHandler.h"
#include "engine/input/Layer.h"
#include "engine/node/Sprite.h"

#include <string>
#include <string_view>

// Posted with the file name of the chosen screen, as a text.
inline constexpr char PRESSED_FOOTER_MENU[] = "pressedFooterMenu";

// The tabs at the bottom of the main screens, with badges for what is new and a strip of news pictures. A press changes
// no scene itself: the running screen hears the notification, leaves and opens the tab's screen.
class CCBScenePartsFooter : public engine::Node, public CCBSceneHandler {
public:
    enum Tab { QUEST, UNITS, SHOP, GACHA, OTHERS = 5, MYPAGE, NO_TAB = 10 };

    static CCBScenePartsFooter* create();
    ~CCBScenePartsFooter() override;

    void enter() override;
    void exit() override;

    // The notification's object reaches CCBSceneLayer::pressedFooterMenu(). Registering twice adds one observer.
    using Observer = engine::Selector<engine::Object*>;
    void registerObserver(Observer observer);
    void unregisterObserver(engine::Object* target);

    void setMenuItemEnabled(bool enabled);           // the tabs take touches
    void setMenuItemEnabledWithShadow(bool enabled); // and are grey while they do not
    void setMenuItemShadowVisible(bool visible);
    void setSceneControlEnable(bool enabled) { m_isSceneControlEnable = enabled; } // false ignores all presses

    void setNewCharacterCount(int count);
    void setGachaCount(int count);
    void setMailCount(int count);
    void initCount(); // all three from BadgeData

    void setMarqueeText(std::string_view code); // "MQ", four digits, the number of pictures and one more character

    // The Tab that is lit; -1 before the first footer. It stays from screen to screen.
    void setMainSceneBottonTimeLine(int type, std::string_view prefix);
    static void resetMainSceneType() { g_nMainSceneType = -1; }
    int getSceneType() const; // of the running screen; -1 when the footer does not know it
    int getMainSceneType() const;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    template <int tab>
    void pressed(engine::Object*)
    {
        press(tab);
    }
    void press(int tab);
    void updateCount();
    void createMarquee();

    engine::Ref<engine::Layer> m_ccbMenu;
    engine::Ref<engine::Sprite> m_ccbSpriteShadow;
    engine::Ref<engine::Node> m_ccbMarqueeNode, m_ccbNodeMarqueeStart, m_ccbNodeMarqueeEnd;
    engine::Ref<engine::Node> m_ccbNodeNewCharaCount, m_ccbNodeGachaCount, m_ccbNodeFriendCount;
    engine::Ref<engine::Node> m_ccbGoToQuest;

    engine::Ref<engine::Node> m_marqueeStrip; // made for the first pictures
    int m_sceneType = -1;
    bool m_isMenuItemEnabled = false, m_isSceneControlEnable = true;
    engine::Object* m_observer = nullptr; // while it is registered
    int m_newCharacterCount = 0, m_gachaCount = 0, m_mailCount = 0;

    static inline int g_nMainSceneType = -1;
};
