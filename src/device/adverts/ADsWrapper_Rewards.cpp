// What follows an advert: the way back into the game, and each placement's reward.

#include "core/ExtensionMethod.h"
#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "device/adverts/ADsWrapper.h"
#include "device/adverts/AdvertGoods.h"
#include "device/adverts/PopupAdvertise.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "social/PopupHeartBox.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"
#include "world/missions/PopupNormalMissionList.h"

using ServerDatas::AdUserInfo;

namespace {

// Null as well for a popup that exists but is hidden, so callers need one test for both.
template <class Popup> Ref<Popup> ActivePopup() {
    const auto popup = PopupManager::Instance().GetPopup<Popup>();
    return popup && popup->gameObject->IsActive() ? popup : nullptr;
}

// A run, a booster or another quest isn't among the goods that the server pays for a view. The right to it waits in
// a flag until the player has it, also when the answer came late. The next tap on the offer then needs no other advert.
struct Earned {
    int count = 0;
    std::string handedInAt = {};  // what there was when one was handed in; "" for none

    static constexpr PlayerFlag<std::string> FLAG{"EARNED_BY_ADVERT_{0}"};  // "1", or "1|10003"
    // "1|10003" reads as a count of 1 handed in at "10003"; a plain "1" leaves handedInAt empty.
    static Earned Read(ADsWrapper::AdsType placement) {
        const std::string flag = FLAG.Of(int(placement)).Get();
        return {ExtensionMethod::IntValue(ExtensionMethod::PartOf(flag, 0, '|').value_or("")),
                ExtensionMethod::PartOf(flag, 1, '|').value_or("")};
    }
    void Write(ADsWrapper::AdsType placement) const {
        const std::string separator = handedInAt.empty() ? "" : "|";
        FLAG.Of(int(placement)).Set(Text::From(count) + separator + handedInAt);
    }
};

// Decides two things that must agree: whether a counted view raises the flag in VIEWS, and whether
// Co_Reward looks at that flag or at the confirmation.
bool WaitsUntilTaken(ADsWrapper::AdsType placement) {
    using enum ADsWrapper::AdsType;
    return placement == EveryoneTube || placement == InGameItemFerrow || placement == QuillonQuestRefresh;
}

std::string SourceOf(int placement) { return Text::Format("advert/{0}", placement); }

// Runs for each view the server has counted, even when the answer comes after the awaiting routine
// is gone. It therefore takes placement and goods from the view itself and touches no popup. The
// goods are noted as unseen for every placement; the count rises only where the right must wait.
const KeptCalls VIEWS("adverts/view", [](const Json& view, bool isCounted) {
    if (!isCounted) return;
    UnseenRewards::Add(SourceOf(view["placement"].AsInt()), view["goods"].AsText());
    const auto placement = ADsWrapper::AdsType(view["placement"].AsInt());
    if (!WaitsUntilTaken(placement)) return;
    Earned earned = Earned::Read(placement);
    ++earned.count;
    earned.Write(placement);
});

}  // namespace

// Uses the same key as VIEWS, such as "advert/3" for Mission; a different key would find nothing
// to show.
UnseenRewards::Reward AdvertGoods(ADsWrapper::AdsType placement) { return UnseenRewards::Of(SourceOf(int(placement))); }

// Without its animation a popup doesn't put back the counters that it has lifted.
void ADsWrapper::CloseOfferingPopup(Ref<QorPopup> popup) {
    if (!popup || !popup->gameObject->IsActive()) return;
    MessageBroker::Publish(CanvasDepthChanger::MessageResetAll{});
    popup->CloseWithoutClosingAnimation();
}

Routine ADsWrapper::OnFinishedAsync() {
    // Copied before the first wait, because a later play may replace the members while this
    // routine is suspended.
    const AdsType placement = _currentAdsType;
    const Row row = _currentReward;
    const Form form = Form(row->form);
    const auto waiting = SimpleLoading::Show();
    co_await NextFrame();
    // The reward event may come after the close event, so an unrewarded play is given up to a
    // second before it counts as unfinished.
    for (float left = LATE_REWARD_TIMEOUT; !IsRewarded && left > 0; left -= Time::delta) co_await NextFrame();

    _RequestAds(form, true);
    // Reading the flag also clears it, so this reward can't count for the next play.
    const bool isCompleted = std::exchange(IsRewarded, false);
    co_await Seconds(FINISH_DELAY);
    // The offer goes before the reward flow starts, since Co_Reward may open a popup of its own.
    CloseOffer(placement);
    waiting.Release();

    if (isCompleted) {
        co_await Co_Reward(placement, row, _isMoreViewing);
        AskEvents::OnAdvertSeen(int(placement));
        EnqueueLog_Quorbix(placement, QuorbixLogType::Reward);
    } else if (form == Form::RewardVideo && videoPlayTime < SHORTEST_VIDEO) {
        // A video closed after 0.4 seconds gets this message and a further request; one closed
        // after 3 seconds counts as cancelled. Interstitials aren't judged by their time.
        SimplePopup::Alert("ADVERTISE_NO_ADS");
        _RequestAds(form, true);
    } else {
        SimplePopup::Alert("ADVERTISE_CANCEL_DESC");
    }
}

// It takes no tap on "Play" while it waits for its advert.
void ADsWrapper::ReleaseStartPopup(AdsType placement) {
    if (placement != AdsType::InGameItemFerrow) return;
    if (const auto popup = ActivePopup<PopupInGameStart>()) popup->CancelAds();
}

// Runs after watched and unfinished adverts alike, so it must not hand out anything. A new
// placement needs a case here and in Co_Reward, otherwise it ends in the error log.
void ADsWrapper::CloseOffer(AdsType placement) {
    using enum AdsType;
    switch (placement) {
        case Message: return CloseOfferingPopup(PopupManager::Instance().GetPopup<PopupHeartBox>());
        case Mission: return CloseOfferingPopup(PopupManager::Instance().GetPopup<PopupNormalMissionList>());
        case InGameItemFerrow: return ReleaseStartPopup(placement);
        case HeartLack:
        case CashShopFreeCash: return;
        case EveryoneTube:
        case TaroDoubleCash:
        case QuillonQuestRefresh:
        case EveryoneTube_BannerClick:
        case Taro_CardDraw: AskEvents::OnAdvertClosed(int(placement)); return;
        default: Log::Error("[ADsWrapper] 해당 placement의 완료 플로우를 정의해주세요! " + Text::From(int(placement)));
    }
}

// Static, with its arguments by value: nothing here depends on what the wrapper's members hold
// after a wait.
Routine ADsWrapper::Co_Reward(AdsType placement, Row row, bool isMoreViewing) {
    using enum AdsType;
    bool isConfirmed = false;
    switch (placement) {
        case HeartLack:
        case Message:
        case Mission:
            co_await ConfirmRewardAsync(row, &isConfirmed);
            // The receipt is tied to the opening of the popup, so the goods stay marked as unseen
            // until the player really gets to see them.
            if (isConfirmed)
                PopupManager::Instance().Reserve<PopupAdvertise>(
                    {{ON_OPENED, AdvertGoods(placement).receipt}}, {}, [=](QorPopup& popup) {
                        static_cast<PopupAdvertise&>(popup).ShowRewardPopup(placement, row, isMoreViewing);
                    });
            else PopupManager::Instance().SetWorldMapUI(PopupManager::Instance().topPopup());  // the offer has gone
            break;
        case InGameItemFerrow:
            if (const auto popup = ActivePopup<PopupInGameStart>()) {
                co_await ConfirmRewardAsync(row, &isConfirmed);
                // The flag is asked, not isConfirmed, which stays false when a right from earlier
                // was already waiting. The popup is tested again because it may have gone during
                // the wait.
                if (!HasEarned(placement) || !popup) break;
                popup->SetFerrowAdReward();
                popup->OnStart();
            }
            break;
        case CashShopFreeCash:
            co_await ConfirmRewardAsync(row, &isConfirmed);
            // The shop is looked up after the wait. If it has been left by then, no receipt is
            // given and the goods remain to be shown later.
            if (const auto shop = PopupCashShopV2::Shown(); isConfirmed && shop) {
                AdvertGoods(placement).receipt();
                shop->OnAdsFreeCashReceived(row->item_ids);
            }
            break;
        case EveryoneTube:
        case TaroDoubleCash:
        case QuillonQuestRefresh:
        case EveryoneTube_BannerClick:
        case Taro_CardDraw:
            co_await ConfirmRewardAsync(row, &isConfirmed);
            // For the first kind an earlier, unused right is as good as a new one; the others pay
            // only for the view just confirmed.
            if (WaitsUntilTaken(placement) ? HasEarned(placement) : isConfirmed)
                co_await AskEvents::Co_TakeAdvertReward(int(placement), row->item_ids);
            else PopupManager::Instance().SetWorldMapUI(PopupManager::Instance().topPopup());
            break;
        default: Log::Error("[ADsWrapper] 해당 placement의 보상 플로우를 정의해주세요! " + Text::From(int(placement)));
    }
}

bool ADsWrapper::HasEarned(AdsType placement) {
    // A right without a row for its placement doesn't count, though its flag is kept.
    return Earned::Read(placement).count > 0 && AdUserInfo::GetAdsByPlacement(int(placement));
}

// Handing in spends nothing yet. It notes the state before the request, so that SettleEarned can
// tell whether the request took effect, even after a restart.
void ADsWrapper::HandInEarned(AdsType placement, const std::string& before) {
    Earned earned = Earned::Read(placement);
    if (earned.count <= 0) return;
    earned.handedInAt = before;
    earned.Write(placement);
}

void ADsWrapper::SettleEarned(AdsType placement, const std::string& now) {
    const Earned earned = Earned::Read(placement);
    // With "1|10003" stored, an answer of "10003" means nothing changed: the flag goes back to "1"
    // and the right is free. An answer of "10004" spends it and leaves "0". If nothing was handed
    // in, the flag stays as it is.
    if (!earned.handedInAt.empty()) Earned{earned.count - (now == earned.handedInAt ? 0 : 1)}.Write(placement);
}

Routine ADsWrapper::ConfirmRewardAsync(Row reward, bool* isConfirmed) {
    // A waiting right is used up first, without a request. *isConfirmed is then left untouched, so
    // the caller must have set it to false.
    if (HasEarned(AdsType(reward->type))) co_return;
    const auto waiting = SimpleLoading::Show(CONFIRM_SPINNER_DELAY);
    // Answered ends the wait whatever the result; counted tells success. The callback holds copies
    // that share their state, so it can still run after this routine has ended.
    const WaitForSignal answered, counted;
    const auto onTried = [answered, counted](bool isSuccess) {
        // Counted comes first, or the woken routine could read it too early and miss a success.
        if (isSuccess) counted.Signal();
        answered.Signal();
    };
    const Json view = Json::Object().Set("placement", reward->type).Set("goods", reward->item_ids);
    VIEWS.Send(view, Server::Instance().advertise_reward({}, reward->id, true), onTried);
    co_await answered.Wait();
    *isConfirmed = counted.GetSignal();
    // Runs after a failure too. Away from the world map it does nothing.
    RefreshWorldMap();
}

void ADsWrapper::RefreshWorldMap() {
    if (const auto map = WorldMapManager::Instance(); map && map->worldMapUI()) map->SetADs();
}
