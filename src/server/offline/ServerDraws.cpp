#include <algorithm>
#include <numeric>

#include "core/ExtensionMethod.h"
#include "core/lists/RandomUtil.h"
#include "data/AskEvents.h"
#include "data/PermanentEventExtension.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/UserFlag.h"
#include "data/model/records/WendelReward.h"
#include "data/model/records/events/RouletteReward.h"
#include "data/model/records/messages/RewardInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/WendelHvn.h"
#include "data/statics/rewards/RouletteReward.h"
#include "data/statics/service/OfflineAction.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/AnswerAtOnce.h"
#include "server/offline/OfflineValidationDataManager.h"

// The draws that Server makes on the device, and what it reads back from the player's flags

namespace {

constexpr int WENDEL_TILES = 54;

std::shared_ptr<ServerStatics::RouletteReward> DrawRoulettePrize() {
    const auto wheels = PermanentEventExtension::GetEnableListForUI(Statics::Instance().permanent_event,
                                                                    PermanentEventExtension::HOT_TIME_ROULETTE);
    if (wheels.empty()) return nullptr;

    std::vector<std::shared_ptr<ServerStatics::RouletteReward>> slots;
    int total = 0;
    for (const auto& [id, slot] : Statics::Instance().roulette_reward) {
        if (slot->event_id != wheels.front()->subevent_id) continue;
        slots.push_back(slot);
        total += slot->rate;
    }
    int drawn = Random::Int(0, total);
    for (const auto& slot : slots)
        if ((drawn -= slot->rate) < 0) return slot;
    return nullptr;
}

void GrantRoulettePrize(const ServerStatics::RouletteReward& prize) {
    const OfflineValidationDataManager::OneChange change;
    UnseenRewards::Grant("roulette", ServerStatics::OfflineAction::ID_GET_ITEM_OFFLINE_ROULETTE, prize.item_ids);
    auto& won = ServerModel::Instance().roulette_reward;
    if (!won) won = std::make_shared<ServerDatas::RouletteReward>();
    *won = {Text::From(prize.id), prize.item_ids};
}

void HideWendelRewards(ServerModel& model) {
    OrderedMap<int, std::vector<const ServerStatics::WendelHvn*>> groups;
    for (const auto& [id, row] : Statics::Instance().wendel_hvn) groups[row->group].push_back(row.get());

    std::vector<int> freeTiles(WENDEL_TILES);
    std::iota(freeTiles.begin(), freeTiles.end(), 0);
    for (const auto& [group, rows] : groups) {
        int hidden = 0;
        for (const ServerStatics::WendelHvn* row : rows) {
            if (hidden >= row->group_limit) break;
            if (float(row->percentage) > Random::Float()) continue;
            if (freeTiles.empty()) return Log::Error("The table wendel_hvn has more rewards than there are tiles");
            const int tile = RandomUtil::RemoveOneItemByRandom(freeTiles);
            ServerDatas::DecodeFromJson(
                *model.wendel_reward_list.emplace_back(std::make_shared<ServerDatas::WendelReward>()),
                Json::Object().Set("id", tile).Set("item_ids", row->item_ids));
            ++hidden;
        }
    }
}

std::string DrawWendelLevel() {
    std::vector<int> levels;
    for (const auto& [id, row] : Statics::Instance().wendel_level_hvn) levels.push_back(id);
    return levels.empty() ? "" : Text::From(RandomUtil::RemoveOneItemByRandom(levels));
}

}  // namespace

Server::Batch Server::roulette(Callback callback, Number, Flag) {
    const auto prize = DrawRoulettePrize();
    if (prize) GrantRoulettePrize(*prize);
    return AnswerAtOnce(callback, prize != nullptr);
}

Server::Batch Server::wendel_reward(Callback callback, Flag) {
    ServerModel& model = ServerModel::Instance();
    model.wendel_game_id = "";
    model.wendel_reward_list.clear();
    if (!OfflineValidationDataManager::HasTodaysWendelRewards()) {
        HideWendelRewards(model);
        model.wendel_game_id = DrawWendelLevel();
    }
    return AnswerAtOnce(callback);
}

Server::Batch Server::wreward(Callback callback, MaybeText campaignKey, Flag) {
    ServerModel& model = ServerModel::Instance();
    const std::string campaign = campaignKey.text.value_or("");
    auto& taken = model.reward_info_set_set[campaign];
    taken.Clear();
    const auto history = UserFlagExtension::Get(model.user_flag_set, UserFlagExtension::HVN_REWARD_HISTORY);
    if (!history) return AnswerAtOnce(callback);

    const DateTime when = TimeManager::GetTimeFromUnixTimeStamp(ExtensionMethod::DoubleValue(history->updated), true);
    for (const std::string& entry : Text::Split(history->value, ',')) {
        if (!entry.starts_with(campaign + "_")) continue;
        const std::string id = entry.substr(entry.rfind('_') + 1);
        taken.Set(id, std::make_shared<ServerDatas::RewardInfo>(ExtensionMethod::IntValue(id), when));
    }
    return AnswerAtOnce(callback);
}

// A clear without a network leaves "season_points_stage_cash_noHeart" in a flag, which StagePoints::Send empties. It
// counts until the season's prize has come, and is dropped when the next season is asked for.
void Server::ranking_check_backup(Json& calls, Number season) {
    const std::string backup = UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP.Get();
    if (ExtensionMethod::IsNullOrEmpty(backup)) return;

    const auto part = [&](int index) {
        return ExtensionMethod::LongValue(ExtensionMethod::PartOf(backup, index, '_').value_or(""));
    };
    if (part(0) > season.value) return;  // each start asks about the last season first
    if (part(0) < season.value) return UserFlagExtension::HIGH_LEVEL_STAGE_CLEAR_BACKUP.Set("");
    calls.Add(ranking_update_point({}, season, part(1), true));
    AskEvents::AddLevelOfRanking(calls, ranking_stageClear({}, season, part(2), part(3), part(4) == 1, true),
                                 int(season.value), backup);
}
