#pragma once

#include <string>

// Rows of the master data that belong to players, the shop and the document itself, named after their keys.

// What a player rank needs and gives, keyed "UR000001".
struct MasterUserRankExpData {
    int necessary_exp = 0;
    int diff_exp = 0;
    int accumulate_exp = 0; // from rank 1 on
    int max_friend_num = 0;
    int max_stamina_num = 0;
    int max_teamcost_num = 0;
};

// A pack of premium currency in the platform store.
struct MasterProductData {
    std::string name;
    std::string store_product_id;
    int volume = 0;
    int free_volume = 0;
    int price = 0;
};

struct MasterMetaData {
    std::string version;
    std::string build;
    std::string update;
};
