#include "events/tube/TubePause.h"

#include <algorithm>
#include <climits>

#include "core/ExtensionMethod.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/Setting.h"
#include "engine/values/Text.h"

// The pause after a run, as seconds:coins: "1800:50,3600:100" is an hour in which another costs 100 coins, and 50 once
// half of it is over
static constexpr Setting TUBE_RESET_CONDITION{"tube_reset_condition", ""};

TubePause TubePause::Get() {
    const std::string setting = TUBE_RESET_CONDITION();
    const auto pairs = Text::Split(setting, ',');
    if (pairs.size() != 2) return {};
    const auto first = Text::Split(pairs[0], ':'), second = Text::Split(pairs[1], ':');
    if (first.size() != 2 || second.size() != 2) return {};
    using ExtensionMethod::IntValue;
    return {IntValue(first[0]), IntValue(first[1]), IntValue(second[0]), IntValue(second[1])};
}

int TubePause::SecondsSince() {
    const ServerModel& model = ServerModel::Instance();
    if (!model.tube_user_info || ExtensionMethod::IsNullOrEmpty(model.tube_user_info->game_started)) return INT_MAX;
    const double started = ExtensionMethod::DoubleValue(model.tube_user_info->game_started);
    const TimeSpan elapsed = model.serverTime() - TimeManager::GetTimeFromUnixTimeStamp(started, false);
    return int(std::clamp(elapsed.TotalSeconds(), 0.0, double(INT_MAX)));
}
