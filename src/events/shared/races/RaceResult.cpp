#include "events/shared/races/RaceResult.h"

#include "data/ItemIdsData.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/shared/races/GroupRace.h"
#include "locale/ProjectExtensions.h"
#include "locale/TextLocale.h"
#include "ui/BalancedLines.h"
#include "ui/rewards/RewardShow.h"

using ProjectExtensions::Locale;

static void Say(Label& label, const std::string& text) {
    if (const auto rules = label.GetComponent<TextLocale>()) rules->SetEnabled(false);  // it would write its own again
    SetBalancedText(label, text);
}

void RaceResult::ShowOn(Label& label, const EventHelper::GroupRace& race) {
    constexpr size_t MOST_GOODS = 2;  // in one line
    if (!race.HasUnclaimedResult()) return ShowPlace(label, race.ClaimedRank() != 0 ? race.Rank() : 0);
    if (race.Rank() == 0 || !race.HasPrize()) return ShowPlace(label, race.Rank());
    const auto prize = ItemIdsData::ParseItemIDs(race.PrizeOf(race.Rank()));
    std::vector<std::string> goods;
    for (const ItemIdsData& item : prize)
        if (goods.size() < MOST_GOODS) goods.push_back(RewardShow::NameWithCount(item));
    const char* text = prize.size() > MOST_GOODS ? "RACE_RESULT_PRIZES" : "RACE_RESULT_PRIZE";
    Say(label, Locale(text, race.Rank(), Text::Join(goods, ", ")));
}

void RaceResult::ShowPlace(Label& label, int rank) {
    Say(label, rank > 0 ? Locale("RACE_RESULT_PLACE", rank) : Locale("RACE_RESULT_NONE"));
}
