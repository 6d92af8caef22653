#include "events/high_level/PrefabHighLevelRecordCell.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/statics/rewards/RankingFinalReward.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

using ProjectExtensions::Locale;

COMPONENT(PrefabHighLevelRecordCell);

void PrefabHighLevelRecordCell::Describe(Fields& field) {
    FIELDS(field, IMG_base_none, IMG_base_high, IMG_base_low, TXT_season, TXT_rank, _medals);
}

void PrefabHighLevelRecordCell::SetInfo(const ServerDatas::SeasonRank& info) {
    const int rank = ExtensionMethod::IntValue(info.rank);
    const bool hasRank = rank >= 1;
    const auto tier = hasRank ? info.GetRankInfo() : nullptr;
    const bool isHigh = tier && tier->id == 1;
    // By their numbers, a player's first one might be the hundredth.
    const int ago = ServerModel::Instance().highLevelSeason - ExtensionMethod::IntValue(info.season);
    TXT_season->SetText(ago > 1 ? Text::Replace(Locale("COMMON_SEASON"), "[season]", std::to_string(ago))
                                : Locale("COMMON_LAST_SEASON"));
    TXT_rank->SetText(hasRank ? Text::Replace(Locale("COMMON_RANK"), "[rank]", info.rank) : Locale("COMMON_NO_RANK"));
    IMG_base_none->gameObject->SetActive(!hasRank);
    IMG_base_high->gameObject->SetActive(isHigh);
    IMG_base_low->gameObject->SetActive(hasRank && !isHigh);
    for (int i = 0; i < int(_medals.size()); ++i) _medals[size_t(i)]->SetActive(rank == i + 1);
}
