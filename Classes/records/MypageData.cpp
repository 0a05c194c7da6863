/*
 * Rebuilds the banner list and the list of loading picture cards from replies, each call replacing
 * the earlier contents.
 */
#include "records/MypageData.h"

#include "common/Json.h"

void MypageBannerList::parseMypageBannerData(const picojson::object& banners)
{
    mypageBannerList.clear();
    // A picojson object is sorted by key as text, so key "10" comes before "2"; the keys
    // themselves are dropped.
    for (const auto& [key, entry] : banners) {
        const json::Reader read(json::object(entry));
        MypageBannerData& banner = mypageBannerList.emplace_back();
        read("id", banner.id);
        read("priority", banner.priority);
        read("asort", banner.asort);
        read("start", banner.start);
        read("end", banner.end);
        read("image", banner.image);
        read("url", banner.url);
    }
}

void QuestStartCharacterList::parseQuestStartCharacterData(const picojson::array& serialIds)
{
    questStartCharacterList.clear();
    // to_str() also turns a number into text, so an unquoted id is accepted.
    for (const picojson::value& id : serialIds)
        questStartCharacterList.push_back(id.to_str());
}
