/*
 * Takes a snapshot of the player's progress and belongings from the server model and compares two
 * of them. Now fills and sorts the lists; the comparisons rely on that order, so a Standing filled
 * by other means has to be sorted too.
 */
#include "tools/journey/Standing.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "engine/values/Text.h"

Standing Standing::Now() {
    const ServerModel& model = ServerModel::Instance();
    Standing now;
    // Before the user's data has come, the blank standing goes back, with player "" and zeros.
    if (!model.user_attr) return now;
    now.player = model.user_id();
    now.town = int(GameConfig::GetWorldInfo());
    now.stage = model.currentStage();
    now.stars = model.user_attr->star;
    now.cash = model.user_attr->cash;
    now.hearts = ServerDatas::UserAttr::GetHeart();
    for (const auto& [id, mission] : model.mission_stat_set)
        if (mission->isClear()) now.missions.push_back(id);
    // Items that are used up are left out, so having none left equals never having had one.
    for (const auto& [id, item] : model.item_set)
        if (item->count > 0) now.items.push_back(Text::Format("{0}:{1}", id, item->count));
    std::ranges::sort(now.missions);
    std::ranges::sort(now.items);
    return now;
}

// Player and town aren't compared either.
bool Standing::AgreesWith(const Standing& other) const {
    return stage == other.stage && stars == other.stars && cash == other.cash && missions == other.missions &&
           items == other.items;
}

// Another player, or the same one in another town, has nothing to do with it.
std::string Standing::LostSince(const Standing& before) const {
    // An empty answer means that nothing is lost or that the two can't be compared.
    if (player != before.player || town != before.town) return "";
    std::string lost;
    // Stage 12 now and 14 before give "stage 12 after 14; ".
    if (stage < before.stage) lost += Text::Format("stage {0} after {1}; ", stage, before.stage);
    for (const std::string& mission : before.missions)
        if (!std::ranges::binary_search(missions, mission)) lost += mission + "; ";
    return lost;
}

std::string Standing::ToText() const {
    std::string text = Text::Format("stage {0}, {1} stars, {2} cash, {3} hearts, {4} missions done, items", stage,
                                    stars, cash, hearts, int(missions.size()));
    for (const std::string& item : items) text += " " + item;
    return text;
}
