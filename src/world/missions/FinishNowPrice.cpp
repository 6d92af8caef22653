#include "world/missions/FinishNowPrice.h"

#include <cmath>

#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Setting.h"
#include "data/statics/world/Mission.h"
#include "engine/values/Text.h"

int FinishNowPrice::Full(const ServerStatics::Mission& mission) {
    const auto fields = Text::Split(mission.time_complete_price, ':');
    return fields.size() == 3 ? Text::ParseInt(fields[2]).value_or(0) : 0;
}

// The steps in which the price of finishing a work at once falls
static constexpr Setting MISSION_TIME_DIVISION{"mission_time_division", 1};

int FinishNowPrice::At(const ServerStatics::Mission& mission, TimeSpan remaining) {
    const int steps = MISSION_TIME_DIVISION();
    const double left = remaining.TotalSeconds() / mission.duration;
    for (int step = 1; step < steps; ++step)
        if (double(step) / steps > left) return int(std::nearbyint(double(step) * Full(mission) / steps));
    return Full(mission);
}

void FinishNowPrice::Agree(std::string_view missionId, int price) {
    if (const auto stat = ServerModel::Instance().mission_stat_set.Get(missionId)) stat->TimeMissionPrice = price;
}
