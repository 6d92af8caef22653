#include "ui/rewards/RewardShow.h"

#include <algorithm>
#include <memory>
#include <tuple>

#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/records/UserAttr.h"
#include "engine/motion/Tween.h"
#include "engine/objects/MessageBroker.h"
#include "events/EventHelper.h"
#include "ui/popup/QorPopup.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/CounterMessages.h"

namespace RewardShow {

static constexpr float LANDING_SCALE = 0.4f;

std::vector<ItemIdsData> InOrder(std::string_view itemIds) {
    auto rewards = ItemIdsData::ParseItemIDs(itemIds);
    std::erase_if(rewards, [](const ItemIdsData& reward) { return reward.item_type == 0; });
    std::ranges::stable_sort(rewards, {}, [](const ItemIdsData& reward) {
        return std::tuple(reward.item_type != ItemIdsData::HEART, reward.item_type, reward.item_subId);
    });
    return rewards;
}

std::string HatsOfTheDay() {
    const auto isOn = [](int feast) { return !EventHelper::RoundsOf(feast, true).empty(); };
    if (isOn(PermanentEventExtension::CHRISTMAS_EVENT)) return "christmas";
    return isOn(PermanentEventExtension::HALLOWEEN) ? "halloween" : "normal";
}

void HoldBackCounter(const ItemIdsData& reward) {
    const auto without = [&](int owned) { return std::max(0, owned - reward.item_count); };
    if (reward.item_type == ItemIdsData::CASH)
        MessageBroker::Publish(MessageUpdateCashCount{without(ServerModel::Instance().user_attr->cash)});
    if (reward.item_type == ItemIdsData::HEART)
        MessageBroker::Publish(
            MessageUpdateHeartCount{without(ServerDatas::UserAttr::GetHeart()), false, reward.item_count});
}

void UpdateCounter(const ItemIdsData& reward, bool isOwned, bool isAnimated) {
    const ServerModel& model = ServerModel::Instance();
    if (reward.item_type == ItemIdsData::CASH) {
        const int cash = model.user_attr->cash + (isOwned ? 0 : reward.item_count);
        MessageBroker::Publish(MessageUpdateCashCount{cash, isAnimated});
    } else if (reward.item_type == ItemIdsData::HEART) {
        const int hearts =
            isOwned ? ServerDatas::UserAttr::GetHeart() : model.heartSimulator->HeartCount() + reward.item_count;
        MessageBroker::Publish(MessageUpdateHeartCount{hearts, isAnimated});
    }
}

Routine Co_Jump(Icons icons, Vector2 start, float seconds) {
    const auto flying = std::make_shared<size_t>(icons.size());
    for (const auto& icon : icons) {
        icon->gameObject->SetActive(true);
        icon->HideText();
        const auto land = [flying, icon] {
            icon->EnableTextCount();
            icon->PlayCreationAnimation();
            --*flying;
        };
        icon->SendTo(land, start, icon->transform->Position(), 0, 1, seconds);
    }
    co_await Until([flying] { return *flying == 0; });
}

Routine Co_Send(Icons icons, bool isOwned, float seconds) {
    const auto flying = std::make_shared<size_t>(icons.size());
    for (const auto& icon : icons) {
        Vector2 counter;  // the world's origin when none answers
        MessageBroker::Publish(CanvasDepthChanger::MessagePosition{icon->rewardData().GetRewardPositionKey(),
                                                                   [&counter](Vector3 place) { counter = place; }});
        icon->DisableTextCount();
        icon->PlayMovingAnimation();
        const auto land = [flying, icon, isOwned] {
            UpdateCounter(icon->rewardData(), isOwned, true);
            icon->PlayHitAnimation();
            --*flying;
        };
        icon->SendTo(land, icon->transform->Position(), counter, 1, LANDING_SCALE, seconds);
    }
    co_await Until([flying] { return *flying == 0; });
}

void ShowHint(Transform& hint, bool show, Tween& pulse) {
    pulse.Kill();
    hint.gameObject->SetActive(show);
    hint.SetLocalScale(1);
    if (!show) return;
    pulse = Tween::Sequence(
        {Tween::Pause(hint, 3), Tween::Scale(hint, {1.1f, 1.1f, 1}, 0.2), Tween::Scale(hint, {1, 1, 1}, 0.2)});
    pulse.Loops(-1);
}

}  // namespace RewardShow
