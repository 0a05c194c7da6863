#pragma once

#include "ccb/parts/base/ListTint.h"
#include "engine/core/Values.h"
#include "engine/input/Layer.h"

#include <array>
#include <cstdint>

class CCBScenePartsListButton;
class CharacterParameter;
namespace engine {
class ScrollView;
}

// What a list of other players is sorted by, in the order of the button's steps.
enum class SortTargetButtonList {
    none = -1,
    favourite = 0,
    lastLogin = 1,
    registration = 2,
    attribute = 3,
    hp = 4,
    attack = 5,
    heal = 6,
    rarity = 7,
    type = 8,
    // Only of rivals
    rank = 13,
    battles = 14,
    wins = 15,
    offer = 16,
};

// What a row of players is sorted by. The first nine keys are the targets of SortTargetButtonList.
struct SortOrderValueButtonList {
    static constexpr int KEYS = 17;

    int tag = 0; // of the row
    std::array<int64_t, KEYS> keys{};
};

// The rows of a scrolling list: the content of its scroll view. A list derives from it, makes its rows and moves them
// in and out; its screen sets what it shows and calls reloadContainer(), again whenever that changes.
class CCBScenePartslListContainer : public ListTint<engine::Layer> {
public:
    virtual void reloadContainer();
    virtual int getContentCount() const { return m_contentArray ? m_contentArray->count() : 0; }
    virtual void menuControleEnable(bool enabled) {} // the buttons of the rows

    // Row by row, in order
    enum Pace { AT_ONCE = 0, STAGGERED = 1 };
    virtual void callMenuSceneIdle();
    virtual void callMenuSceneIn(int pace);
    virtual void callMenuSceneOut(int pace);

    void draw() override;

    // The order of lists of players. Set the key before sorting.
    static inline int g_SortTargetButtonList = 0;
    static CharacterParameter getCharacterParameterFromLeaderData(const engine::Dictionary& leader);
    static SortOrderValueButtonList calcSortOrder(
        const engine::Dictionary& row, const CharacterParameter& leader, int tag);
    static bool compare(const SortOrderValueButtonList& a, const SortOrderValueButtonList& b);

protected:
    // What a list provides, in the order of a reload: one element in m_contentArray for each row, the size of the
    // whole, and the rows themselves.
    virtual void contentMakeData() {}
    virtual void reloadContentSize() {}
    virtual void setInitOffset(); // the first row at the top
    virtual void createAllCell() {}

    // Run the timelines of the row that belongs to the element.
    virtual void menuSceneIdleAnimetion(engine::Node* list, engine::Object* element) {}
    virtual void menuSceneInAnimetion(engine::Node* list, engine::Object* element) {}
    virtual void menuSceneOutAnimetion(engine::Node* list, engine::Object* element);
    engine::Dictionary* addEntry(engine::Dictionary* entry = engine::Dictionary::create()); // and gives it its "index"
    engine::Dictionary* content(int index) const { return m_contentArray->at<engine::Dictionary>(index); }
    CCBScenePartsListButton* rowOf(engine::Object* element) const; // the child whose tag is its "index"
    template <class Row>
    std::vector<Row*> rows() const
    {
        std::vector<Row*> found;
        for (engine::Node* const node : children()) {
            if (auto* const row = engine::as<Row>(node))
                found.push_back(row);
        }
        return found;
    }
    void setHeight(float height) { setContentSize({contentSize().width, height}); }
    bool isDragged() const; // the press that a row reports is only the end of a drag

    using RowAnimation = void (CCBScenePartslListContainer::*)(engine::Node*, engine::Object*);
    void animateRows(int pace, RowAnimation animate);

    engine::Ref<engine::Array> m_contentArray;  // dictionaries in most lists, with the row's place as "index"
    engine::ScrollView* m_scrollView = nullptr; // the parent, from the first reload on
    int m_contentCount = 0;
    bool m_isScrollSeEnabled = true;

private:
    void playSeSchejule(float) { m_isScrollSePlayed = false; }

    engine::Point m_lastContentOffset;
    bool m_isScrollSePlayed = false; // for a moment after the sound
};
