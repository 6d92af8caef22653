#include "ui/rewards/RewardShow.h"

#include <algorithm>
#include <memory>
#include <tuple>

#include "data/AskEvents.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "engine/Single.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/MessageBroker.h"
#include "ui/popup/QorPopup.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/CounterMessages.h"

namespace RewardShow {

static constexpr float LANDING_SCALE = 0.4f;

std::string NameWithCount(const ItemIdsData& reward) {
    return reward.name() + " " + reward.GetCountName("COMMON_REWARD_COUNT");
}

std::vector<ItemIdsData> InOrder(std::string_view itemIds) {
    auto rewards = ItemIdsData::ParseItemIDs(itemIds);
    std::erase_if(rewards, [](const ItemIdsData& reward) { return reward.item_type == 0; });
    std::ranges::stable_sort(rewards, {}, [](const ItemIdsData& reward) {
        return std::tuple(reward.item_type != ItemIdsData::HEART, reward.item_type, reward.item_subId);
    });
    return rewards;
}

std::string HatsOfTheDay() {
    if (AskEvents::IsOpen(PermanentEventExtension::CHRISTMAS_EVENT)) return "christmas";
    return AskEvents::IsOpen(PermanentEventExtension::HALLOWEEN) ? "halloween" : "normal";
}

namespace {

struct HeldBack {
    struct Entry {
        Ref<QorPopup> popup;
        ItemIdsData reward;
    };
    std::vector<Entry> entries;

    int CountOf(int kind) const {
        int count = 0;
        for (const auto& [popup, reward] : entries)
            if (popup && reward.item_type == kind) count += reward.item_count;
        return count;
    }
};

HeldBack& Held() { return Single<HeldBack>(); }

void TellCounters(int kind, int notOwned, bool isAnimated) {
    if (kind == ItemIdsData::CASH) MessageBroker::Publish(MessageUpdateCashCount{ShownCash() + notOwned, isAnimated});
    if (kind != ItemIdsData::HEART) return;
    const int flying = Held().CountOf(ItemIdsData::HEART);
    const int hearts = std::max(0, ServerDatas::UserAttr::GetHeart() - flying) + notOwned;
    MessageBroker::Publish(MessageUpdateHeartCount{hearts, isAnimated, flying});
}

}  // namespace

int ShownCash() {
    const auto& goods = ServerModel::Instance().user_attr;
    return goods ? std::max(0, goods->cash - Held().CountOf(ItemIdsData::CASH)) : 0;
}

void HoldBackCounter(QorPopup& popup, const ItemIdsData& reward) {
    std::erase_if(Held().entries, [](const auto& entry) { return !entry.popup; });
    Held().entries.push_back({Ref(&popup), reward});
    TellCounters(reward.item_type, 0, false);
}

void UpdateCounter(const ItemIdsData& reward, bool isOwned, bool isAnimated) {
    auto& entries = Held().entries;
    const auto held = std::ranges::find(entries, reward, &HeldBack::Entry::reward);
    if (isOwned && held != entries.end()) entries.erase(held);
    TellCounters(reward.item_type, isOwned ? 0 : reward.item_count, isAnimated);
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
        Vector2 counter = icon->transform->Position();  // it bursts there when none answers, as in a stage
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

void ShowHint(Label& hint, bool show, Tween& pulse) {
    constexpr double FADE_TIME = 0.2;
    Tween::Kill(hint);
    Tween::Fade(hint, show ? 1 : 0, FADE_TIME);
    pulse.Kill();
    if (!show) return;
    Transform& place = *hint.transform;
    hint.gameObject->SetActive(true);
    place.SetLocalScale(1);
    pulse = Tween::Sequence(
        {Tween::Pause(place, 3), Tween::Scale(place, {1.1f, 1.1f, 1}, 0.2), Tween::Scale(place, {1, 1, 1}, 0.2)});
    pulse.Loops(-1);
}

}  // namespace RewardShow
