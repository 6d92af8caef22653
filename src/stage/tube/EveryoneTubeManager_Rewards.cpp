/*
 * Pays out delivery boxes and closes the run. A removed box draws a reward, which becomes likes,
 * turns or goods, each with its own effect on the board. Likes add up in _likes and on the device,
 * goods in _acquiredItemHandler. At the end ProcessGameResult leads through the end effect and the
 * reward popup to LoadNextScene, which clears the run; the goods must be read before that, as
 * clearing drops their handler.
 */
#include <algorithm>

#include "app/LoadingManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/statics/tube/Diru1TubeEvent.h"
#include "data/statics/tube/TubeReward.h"
#include "engine/Log.h"
#include "engine/objects/Scene.h"
#include "engine/values/Json.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/tube/EveryoneTube.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "server/Server.h"
#include "stage/InGameController.h"
#include "stage/display/InGameUI.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeInGameItemInfo.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "ui/popup/OnOpened.h"

// What a run brings, and its end

namespace {

// The first number of a reward text with two parts, such as 1:5-10 for likes.
enum ETubeRewardKind { LIKES = 1, TURNS = 2 };

constexpr int LIKES_FOR_REFUSED_ITEM = 10;

// Reads 5-10 as the pair 5 and 10. Another number of parts, or a part that isn't a number, gives
// nothing.
std::optional<std::pair<int, int>> ReadRange(std::string_view text) {
    const auto ends = Text::Split(text, '-');
    if (ends.size() != 2) return std::nullopt;
    const auto from = Text::ParseInt(ends[0]), to = Text::ParseInt(ends[1]);
    if (!from || !to) return std::nullopt;
    return std::pair(*from, *to);
}

}  // namespace

// How much is made of likes

void EveryoneTubeManager::SetLikeLevelData() {
    _likeCountLevel.clear();
    for (const std::string& step : Text::Split(_targetEventData->like_effect_step, ',')) {
        const auto ends = Text::Split(step, '-');
        if (ends.size() != 2) break;
        _likeCountLevel.push_back({ExtensionMethod::IntValue(ends[0]), ExtensionMethod::IntValue(ends[1])});
    }
    constexpr std::size_t LEVELS = 3;
    // Both counts are needed. With three good steps and a broken fourth, the loop stops with three
    // ranges, and the count of the raw steps is what shows the error. The defaults then replace
    // all of them.
    if (Text::Split(_targetEventData->like_effect_step, ',').size() != LEVELS || _likeCountLevel.size() != LEVELS)
        _likeCountLevel = {{0, 30}, {31, 70}, {71, 100}};
}

// The place of the first range that holds the number, both ends included. With the defaults, 30
// gives 0 and 31 gives 1. A number that fits no range gives 0 as well.
int EveryoneTubeManager::GetEffectLevel(int likes) const {
    const auto fits = [&](const LikeEffectRange& range) { return range.min <= likes && likes <= range.max; };
    const auto level = std::ranges::find_if(_likeCountLevel, fits);
    return level == _likeCountLevel.end() ? 0 : int(level - _likeCountLevel.begin());
}

// Boxes

void EveryoneTubeManager::OnRemovedDeliveryBox(int cell) {
    const auto reward = _acquiredItemHandler ? _acquiredItemHandler->GetRandomReward() : nullptr;
    if (!reward) return Log::Error("EveryoneTubeManager::targetReward is null");

    // The number of parts decides the kind: 3:20001:1 is an item, 2:3-5 is three to five turns.
    // Other texts pay nothing.
    const auto parts = Text::Split(reward->items, ':');
    if (parts.size() == 3) {
        const ItemIdsData item(reward->items);
        // Asked before the item is collected. Goods over their limit are not added; the box pays
        // ten likes in their place.
        const bool isRefused = _acquiredItemHandler->IsOverLimitCount(item.item_type, item.item_subId);
        return isRefused ? UpdateLikeCount(cell, LIKES_FOR_REFUSED_ITEM) : UpdateInGameItem(cell, item);
    }
    if (parts.size() != 2) return;
    const int kind = ExtensionMethod::IntValue(parts[0]);
    if (kind != LIKES && kind != TURNS) return;
    const auto range = ReadRange(parts[1]);
    if (!range) return Log::Error("EveryoneTubeManager::tube_reward items info has problem");
    // The upper bound of Random::Int is left out, so one is added to let 5-10 also give 10.
    const int count = Random::Int(range->first, range->second + 1);
    if (kind == LIKES) UpdateLikeCount(cell, count);
    else UpdateTurnCount(cell, count);
}

// The device keeps them, for a run that is broken off.
void EveryoneTubeManager::UpdateLikeCount(int cell, int count) {
    _likes += count;
    LayerManager::it().EffectLayer()->DisplayTubeRewardLikeEffect(cell, count);
    // The running total is stored, not the share of this box, because AddUnsentResult later
    // reports this value as the whole result.
    LocalDataManager::Instance().SetUserData<int>(ELOCAL_DATA_KEY::TUBE_USER_LAST_PLAYED_POINT, _likes, true);
}

void EveryoneTubeManager::UpdateTurnCount(int cell, int count) {
    // _turns is left alone here; it follows through UpdateTurn.
    LayerManager::it().EffectLayer()->DisplayTubeRewardTurnEffect(cell, count);
}

void EveryoneTubeManager::UpdateInGameItem(int cell, const ItemIdsData& item) {
    _acquiredItemHandler->UpdateItemData(item);
    LayerManager::it().EffectLayer()->DisplayTubeRewardNormalItemEffect(cell, item.item_type, item.item_subId,
                                                                        item.item_count);
}

std::string EveryoneTubeManager::GetLikeCountResult() const { return Text::Format("likeCount:{0}", _likes); }

std::string EveryoneTubeManager::GetItemResult() const {
    // Empty without a run, so call it before Clear.
    return _acquiredItemHandler ? _acquiredItemHandler->ToCollectedItemsString() : "";
}

// Works from the device's record alone, as the run may belong to an earlier session of which this
// object knows nothing. The record stays in place here; the caller removes it after sending, or
// the same result would be reported again.
bool EveryoneTubeManager::AddUnsentResult(Json& calls) {
    using namespace ELOCAL_DATA_KEY;
    if (!InGameDataManager::it().HasCachedEveryoneTubeInfo()) return false;
    const LocalDataManager& device = LocalDataManager::Instance();
    calls.Add(Server::Instance().tube_endgame({}, device.GetUserData<int>(TUBE_USER_LAST_PLAYED_RACE_ID),
                                              device.GetUserData<std::string>(TUBE_USER_LAST_PLAYED_GAME_KEY),
                                              device.GetUserData<int>(TUBE_USER_LAST_PLAYED_POINT),
                                              device.GetUserData<std::string>(TUBE_USER_LAST_PLAYED_COLLECTED_ITEM),
                                              true));
    return true;
}

// Coins spent

bool EveryoneTubeManager::ResetRequiredByUsedCashAmount(int price) const {
    // Without a run no reset is asked for, and the two methods below do nothing.
    return _acquiredItemHandler && _acquiredItemHandler->ResetRequiredByUsedCashAmount(price);
}

void EveryoneTubeManager::UpdateUsedCashAmount(int amount) {
    if (_acquiredItemHandler) _acquiredItemHandler->UpdateUsedCashAmount(amount);
}

void EveryoneTubeManager::ResetAcquiredItemData() {
    if (_acquiredItemHandler) _acquiredItemHandler->ResetAcquiredItemData();
}

void EveryoneTubeManager::RequestResetItemLimit(Json& calls) {
    // Adds the request to the caller's batch without a callback, so the caller has to call
    // ResetAcquiredItemData itself after success.
    calls.Add(Server::Instance().tube_resetlimit({}, true));
}

void EveryoneTubeManager::RequestResetItemLimit(std::function<void(bool isReset)> onComplete) {
    // The answer may come after the run was cleared. ResetAcquiredItemData then finds no handler
    // and does nothing, but onComplete is still told the result.
    const auto onAnswered = [onComplete = std::move(onComplete)](bool isReset) {
        if (isReset) it().ResetAcquiredItemData();
        if (onComplete) onComplete(isReset);
    };
    Server::Instance().tube_resetlimit(onAnswered, false);
}

// The end

void EveryoneTubeManager::ProcessGameResult() {
    // Buttons are locked first, so that nothing can be pressed during the end effect and the
    // popup.
    LayerManager::it().InGameUI()->SetUIButtonTouchable(false);
    OpenEndGamePopup();
}

// Goods are handed over once the server has the result.
void EveryoneTubeManager::OpenEndGamePopup() {
    // Runs at once without likes, otherwise it is handed to the end effect. A trial shows the
    // goods collected in this run; a normal game shows the unseen rewards kept for this event.
    const auto handOver = [this] {
        const bool isTrial = GameConfig::INGAME_TESTER;
        DisplayRewardPopup(isTrial ? UnseenRewards::Reward{.items = GetItemResult()}
                                   : UnseenRewards::Of(EventHelper::EveryoneTube::GOODS));
    };
    if (_likes == 0) handOver();  // nothing to celebrate
    else LayerManager::it().InGameUI()->EveryoneTubeUI()->DisplayEndEffect(handOver);
}

// Equal goods are shown as one.
void EveryoneTubeManager::DisplayRewardPopup(const UnseenRewards::Reward& goods) {
    if (!goods) return LoadNextScene();
    std::vector<ItemIdsData> merged;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(goods.items)) {
        // Type and sub id must both match. 3:20001:1, 3:3001:1, 3:20001:1 becomes 3:20001:2,
        // 3:3001:1, in the order of first appearance.
        const auto same = std::ranges::find_if(merged, [&](const ItemIdsData& other) {
            return other.item_type == item.item_type && other.item_subId == item.item_subId;
        });
        if (same == merged.end()) merged.push_back(item);
        else same->item_count += item.item_count;
    }
    std::vector<std::string> texts;
    for (const ItemIdsData& item : merged) texts.push_back(item.GetItemIdsString());
    using enum PopupAngelReward::EParam;
    // The scene changes through the popup's callback, not here, so the player gets to see the
    // goods. The receipt travels along as ON_OPENED.
    PopupAngelReward::Show(
        [this] { LoadNextScene(); }, false,
        {Parameters{{S_SKIN_NAME, "normal"}, {S_REWARD_ITEM_IDS, Text::Join(texts, ",")}, {ON_OPENED, goods.receipt}}});
}

void EveryoneTubeManager::LoadNextScene() {
    // Turns and likes keep their values; the next Init sets them back.
    Clear(false);
    InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL);
    if (GameConfig::INGAME_TESTER) Scene::Load("InGameTester");
    else LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE);
}
