#pragma once

#include "ccb/navi/TutorialGuide.h"
#include "ccb/obj/gacha/CCBGachaBannerInfo.h"
#include "ccb/obj/quest/CCBGuerrillaInfo.h"
#include "ccb/parts/quest/CCBScenePartsButtonQuestEvent.h"
#include "ccb/parts/quest/CCBScenePartsListQuestCharacter.h"
#include "ccb/parts/quest/CCBScenePartsListQuestDial.h"
#include "ccb/parts/quest/CCBScenePartsListQuestSpecial.h"
#include "ccb/parts/quest/WorldPages.h"
#include "ccb/scene/base/FooterScreen.h"
#include "engine/ui/ScrollView.h"

class CCBScenePartsListScrollView;
class CCBScrollbarObj;

// The quest map, where the player chooses what to play: a quest on the world map or in one of the two lists over it,
// then one of its areas. Screens that lead to it say in the statics how it opens.
//
// CCBSceneQuest.cpp has the views and the ways between them; CCBSceneQuestOffers.cpp what the map asks and offers:
// refills, keys, the review, banners.
class CCBSceneQuest : public FooterScreen,
                      public CCBScenePartsListQuestDialDelegate,
                      public CCBScenePartsListQuestSpecialDelegate,
                      public CCBScenePartsListQuestCharacterDelegate,
                      public CCBScenePartsWorldDelegate,
                      public CCBNaviCharaControlerDelegate,
                      public CCBGuerrillaInfoDelegate,
                      public CCBGachaBannerInfoDelegate,
                      public CCBScenePartsButtonQuestEventDelegate,
                      public PagedScrollLayerDelegate {
public:
    enum ViewMode { VIEW_WORLD = 0, VIEW_AREAS = 1, VIEW_SPECIAL_LIST = 2 };
    enum Phase { PHASE_STORY = 0, PHASE_SPECIAL = 1, PHASE_CHARACTER = 2 };

    static inline int m_nStartViewMode = VIEW_WORLD; // the areas are those of DungeonSelect::questId
    static inline int m_nPhaseType = PHASE_STORY;    // the list over the map
    static inline int m_nStoryType = 1;              // the chapter that it shows
    static inline bool m_isAllClear = false;         // every normal area is cleared, so that there is one more page
    // It first drops the pictures that the screens before it have left.
    static inline bool m_removeNoUseResource = false;
    static inline bool m_bDebugAllIcon = false;

    static CCBSceneQuest* create();
    CCBSceneQuest();
    ~CCBSceneQuest() override;

    void update(float seconds) override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void pressedFooterMenu(engine::Object* sender) override;
    void pressedBack(engine::Object* sender, unsigned event) override;
    void onApplicationPause() override {}
    void onApplicationResume() override {}

    // Both answer whether something is missing; a dialog then says so and offers a refill.
    bool checkStaminaShortageDialog(int cost);
    bool checkOrbShortageDialog();

    void selectIconMenu(CCBQuestIcon* icon) override;
    void selectSpecialMenu(CCBScenePartsButtonQuestSpecial* row) override;
    void selectCharacterMenu(CCBScenePartsButtonQuestCharacter* row) override;
    void selectDialMenu(CCBScenePartsListButton* row) override;
    void selectStoryMenu(CCBScenePartsListButton* row) override;
    void didMenuInAnimation() override;
    void didMenuOutAnimation() override {}
    void completeNaviCharaControlerClose(CCBNaviCharaControler* navigator) override;
    void pressedGuerrilla(CCBGuerrillaInfo*) override {}
    void pressedGachaBanner(CCBGachaBannerInfo* banner) override;
    void pressedQuestEventButton(CCBScenePartsButtonQuestEvent* entry) override;
    void scrollLayerScrollingStarted(PagedScrollLayer* layer) override;
    void scrollLayerScrollingMoved(PagedScrollLayer* layer) override;
    void scrollLayerScrolledToPageNumber(PagedScrollLayer* layer, int page) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onExit() override;
    std::string outTimeline(std::string_view file) const override;
    void openNextScene() override;
    void setInputEnabled(bool on) override;
    void answerButton(const std::string& name) override;

private:
    // The player can act in the first three.
    enum class Step { world, list, areas, toWorld, switching, toAreas, openingAreas, fromAreas };
    enum class Notice;
    struct Refill;
    // The special or the character quests.
    struct ListPanel {
        engine::Ref<engine::Node> node;
        engine::Ref<CCBScenePartsListScrollView> view;
        engine::Ref<CCBScrollbarObj> bar;
    };

    static void choosePhase(int view);
    void takeLists();
    void showFirstView(int view);

    void setStep(Step step);
    bool isChoosingQuest() const { return takesInput() && !m_isTutorial && m_step != Step::areas; }

    // The world map
    void createWorld();
    void showWorld();
    void turnPage(int way);
    void pressedArrowLeft(engine::Object*, unsigned) { turnPage(-1); }
    void pressedArrowRight(engine::Object*, unsigned) { turnPage(1); }
    void pressedExit(engine::Object* sender, unsigned event);

    // The lists over it
    ListPanel& panel(int phase) { return phase == PHASE_SPECIAL ? m_special : m_character; }
    void pressedSpecial(engine::Object*, unsigned) { toggleList(PHASE_SPECIAL); }
    void pressedCharacter(engine::Object*, unsigned) { toggleList(PHASE_CHARACTER); }
    void toggleList(int phase);
    void showPhase();
    void showList();
    void updateSpecialList();
    void showBackground();

    // The areas
    void chooseQuest(const engine::Dictionary& quest);
    static void leadBackToMap();
    bool leaveForEventTop(Way way);
    void fillAreas();
    void showAreasWhenSettled();
    void openNextArea();
    void showAreas();
    void leaveAreas();
    void playReleaseSound(engine::Node* sender);
    void playOpeningSound(engine::Node* sender);

    // The tutorial
    void showNextHint();

    // Dialogs and requests
    void openNotice(Notice notice, const std::vector<std::string>& values = {});
    bool checkTeamCostOverQuest();
    void checkPlayerLevel(int rank);
    bool checkTicket(const CCBScenePartsButtonQuestSpecial& row);
    void send(ScreenRequest request);
    void refill(const Refill& kind);
    void openTicketQuest();

    // Banners
    void checkGuerrillaQuestId();
    void updateGuerrillaQuest();
    void checkGachaBannerQuestId();

    engine::Ref<engine::Node> m_ccbWorldViewNode, m_ccbNodeTutorialArrow1, m_ccbGuerrillaNode, m_ccbGachaBannerNode;
    engine::Ref<engine::Sprite> m_ccbBG;
    engine::Ref<engine::TextLabel> m_ccbQuestName;
    engine::Ref<engine::BitmapLabel> m_ccbStoryReleaseText;
    engine::Ref<engine::Button> m_ccbBackButton, m_ccbExitButton, m_ccbCharacterButton, m_ccbSpecialButton;
    engine::Ref<engine::Button> m_ccbArrowLeft, m_ccbArrowRight;
    engine::Ref<CCBScenePartsButtonQuestEvent> m_ccbEventButton;
    engine::Ref<CCBScenePartsListScrollView> m_ccbScrollView;
    ListPanel m_special, m_character;

    engine::Ref<WorldPages> m_pages;
    engine::Ref<CCBScenePartsListQuestDial> m_dial;
    engine::Ref<CCBScenePartsListQuestSpecial> m_specialList;
    engine::Ref<CCBScenePartsListQuestCharacter> m_characterList;
    TutorialGuide m_guide;
    engine::Ref<CCBGuerrillaInfo> m_guerrillaBanner;

    Step m_step = Step::toWorld;
    bool m_asksForReview = false; // with the last dialog
    bool m_isTutorial = false, m_isPageMoving = false, m_hasCharacterList = false, m_isCostOver = false;
    bool m_isAreaViewIn = false, m_isDialSettled = false; // the areas take touches once both have come
    std::string m_wantedAreaId;                           // for which a refill is bought
    int m_wantedStamina = 0;
    std::optional<int64_t> m_guerrillaEnd; // while its banner shows; server clock
};
