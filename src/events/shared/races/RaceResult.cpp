#include "events/shared/races/RaceResult.h"

#include "data/ItemIdsData.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/shared/races/GroupRace.h"
#include "locale/ProjectExtensions.h"
#include "locale/TextLocale.h"
#include "ui/rewards/RewardShow.h"

void RaceResult::ShowOn(Label& label, const EventHelper::GroupRace& race) {
    using ProjectExtensions::Locale;
    constexpr size_t MOST_GOODS = 2;  // in one line
    if (race.Rank() == 0) return;
    if (const auto rules = label.GetComponent<TextLocale>()) rules->SetEnabled(false);  // it would write its own again
    if (!race.HasPrize()) return label.SetText(Locale("RACE_RESULT_PLACE", race.Rank()));
    const auto prize = ItemIdsData::ParseItemIDs(race.PrizeOf(race.Rank()));
    std::vector<std::string> goods;
    for (const ItemIdsData& item : prize)
        if (goods.size() < MOST_GOODS) goods.push_back(RewardShow::NameWithCount(item));
    const std::string all = Text::Join(goods, ", ") + (prize.size() > MOST_GOODS ? "…" : "");
    label.SetText(Locale("RACE_RESULT_PRIZE", race.Rank(), all));
}
