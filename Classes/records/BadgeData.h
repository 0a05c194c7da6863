#pragma once

#include <map>
#include <string>
#include <vector>

// The counts on the menu badges.
class BadgeData {
public:
    static inline int newMailCount = 0;
    static inline int newFriendsCount = 0;
    static inline int lastOpenMailListType = 1; // the mailbox's tab

    static int getNewMailCount() { return newMailCount; }
    static void setNewMailCount(int count) { newMailCount = count; }
    static int getNewFriendsCount() { return newFriendsCount; }
    static void setNewFriendsCount(int count) { newFriendsCount = count; }
    static int getFriendGachaCount();      // draws that the friend points pay for
    static int getNewCharacter();          // cards and item stacks not yet seen in the box
    static int getEvolutionEnableNumber(); // cards that can evolve now
};

// The owned evolution materials by serial id.
class EvolveMaterialDataMapClass {
public:
    struct Material {
        std::vector<int> inventoryIds; // once for each unit, without favourites
        int units = 0;                 // with favourites
        int favouriteStacks = 0;
    };
    static inline std::map<std::string, Material> m_evolutionMaterialDataMap;

    static void calcMaterialList(); // from the save document
};
