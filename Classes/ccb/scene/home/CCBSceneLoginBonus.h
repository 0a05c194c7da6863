#pragma once

#include "ccb/scene/base/CCBSceneLayer.h"
#include "engine/node/Label.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

class CCBScenePartsLoginBonus;

// What one login brings.
struct LoginBonusElement {
    int friendPt = 0, coin = 0, stone = 0;
    int day = 0; // in a row, 1 to 10; of totals all days
    std::string text;
    std::vector<std::string> characters, items; // serial ids
};

struct LoginBonusData {
    std::optional<LoginBonusElement> first, rush; // for days in a row
    std::vector<LoginBonusElement> totals;        // for all days together

    void clear() { *this = {}; }
};

// The day's presents: a sheet on which the day is stamped, then a page for each present for many days. What there is
// comes with the home screen's request and is shown once.
class CCBSceneLoginBonus : public CCBSceneLayer {
public:
    static void parseLoginBonusData(const picojson::object& bonus);
    static bool checkLoginBonusData();

    // The key for a quest of the weekday, which the mailbox announces.
    static bool isLoginBonusQuestTicketWeek() { return m_nLoginBonusQuestTicketWeek != -1; }
    static std::string getLoginBonusQuestTicketWeek(); // "月"
    static int getLoginBonusQuestTicketCount() { return m_nLoginBonusQuestTicketCount; }
    static void cleanLoginBonusQuestTicketWeek();

    static CCBSceneLoginBonus* create();
    ~CCBSceneLoginBonus() override;

    void enter() override;
    void completedAnimationSequenceNamed(std::string_view timeline) override;

    static inline LoginBonusData m_loginBonusData;
    static inline int m_nLoginBonusQuestTicketWeek = -1; // 0 is Sunday
    static inline int m_nLoginBonusQuestTicketCount = 0;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;

private:
    struct Sheet;
    struct Row {
        engine::Ref<engine::TextLabel> label, count, unit;
    };

    bool changeStateIn(); // false when there is no page left
    void changeStateOut();
    void showSheet(const Sheet& sheet, const LoginBonusElement& bonus);
    void showTotal(const LoginBonusElement& bonus);
    void turnSheet();
    void addIcon(int place, const std::string& file);
    void pressedOK(engine::Object* sender);
    void leave();

    engine::Ref<engine::Layer> m_ccbLayerBG;
    std::array<engine::Ref<engine::Node>, 5> m_texts; // they stand as the layout has them
    std::array<Row, 2> m_rows;
    engine::Ref<engine::TextLabel> m_words, m_ccbTextGatItem10, m_ccbTitle2Dynamic;
    std::array<engine::Ref<engine::Node>, 4> m_icons;
    engine::Ref<CCBScenePartsLoginBonus> m_ccbPartsSheetST, m_ccbPartsSheetEV;

    const Sheet* m_sheet = nullptr; // while it is shown
    size_t m_nextTotal = 0;
    bool m_hasBegun = false;
    enum { STAMPING, STAMPED, TURNED } m_sheetPage = STAMPING;
    bool m_touchOn = false;
};
