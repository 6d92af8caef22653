/*
 * Combines a row of the level table with the picture that it names into the data for one search.
 * If the level or its picture is missing, it logs an error and returns nothing.
 */
#include "events/wendel/WendelLevelData.h"

#include "data/ItemIdsData.h"
#include "data/statics/Statics.h"
#include "data/statics/events/WendelLevelHvn.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

std::optional<WendelLevelData> WendelLevelData::Generate(int level) {
    const auto target = Statics::Instance().wendel_level_hvn.Get(level);
    const auto picture = target ? ServerStatics::WendelTypeHvn::Find(target->wendel) : nullptr;
    if (!picture) {
        Log::Error(Text::Format("[wendel_level_hvn] No level {0}, or no picture for it", level));
        return std::nullopt;
    }
    WendelLevelData data{*picture->GetShape(), target->wendel, {}};
    // The sub-id of each listed item is the bomb's type.
    for (const ItemIdsData& bomb : ItemIdsData::ParseItemIDs(target->bomb))
        data.bombs.push_back(PTEnums::EItemType(bomb.item_subId));
    return data;
}
