#include "world/entry/ArrivalRewards.h"

#include <algorithm>
#include <utility>

#include "account/GameCenterManager.h"
#include "account/QorVXP.h"
#include "app/AppControllers.h"
#include "app/PopupNotice.h"
#include "assets/UrlImageLoader.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/routines/WaitForAnswer.h"
#include "data/Invitations.h"
#include "data/OnceADay.h"
#include "data/PermanentEventExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/Events.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/Notice.h"
#include "data/statics/rewards/DailyItemRewards.h"
#include "engine/Log.h"
#include "engine/SingleValue.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Text.h"
#include "events/EventController.h"
#include "events/EventHelper.h"
#include "events/burrito/Burrito.h"
#include "events/shared/races/RewardClaim.h"
#include "events/wendel/PopupWendelReward.h"
#include "events/wendel/WendelFinds.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "ui/popup/OnOpened.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/entry/ArrivalPopups.h"

namespace {

constexpr int GET_DAILY_REWARD = 1019, GET_UPDATE_REWARD = 1020;  // actions of the offline log

SingleValue<bool> haveNoticesComeSinceStart{false};

// The first open run of an event that gives items, with them.
struct Gift {
    std::shared_ptr<ServerStatics::PermanentEvent> run;
    std::string items;
};

std::optional<Gift> FindGift(int eventId, std::string_view errorWithoutItems) {
    const auto runs = PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, eventId);
    if (runs.empty()) return std::nullopt;
    const int id = runs.front()->subevent_id;
    if (const auto row = Statics::Instance().daily_item_rewards.Get(id)) return Gift{runs.front(), row->item_ids};
    Log::Error(Text::Format(errorWithoutItems, id));
    return std::nullopt;
}

// Whoever has tampered with the receipt gets no more.
bool IsUpdateRewardDue() {
    const auto receipt = ServerModel::Instance().user_flag_set.Get(UserFlagExtension::UPDATE_REWARDS_VERSION);
    if (!receipt) return true;
    const std::string version = receipt->value.substr(0, receipt->value.find('_'));
    return receipt->value == UserFlagExtension::Receipt(version) &&
           QORCommon::ChangeVersionToFloat(version) <
               QORCommon::ChangeVersionToFloat(QorBuildSettings::CLIENT_VERSION());
}

// It is the player's before they see it, for the day on which it fell due.
void Pay(const std::string& items, int action, const std::string& source, const std::function<void()>& writeReceipt) {
    const OfflineValidationDataManager::OneChange change;
    writeReceipt();
    UnseenRewards::Grant(source, action, items);
}

// Also one of an earlier arrival that was cut short.
Routine Co_HandOver(std::string source, std::string title) {
    using enum PopupSubtitleMissionAllClear::EParam;
    const auto gift = UnseenRewards::Of(source);
    if (!gift) co_return;
    const Parameters shown{{S_REWARD_ITEM_IDS, gift.items},
                           {V_ITEM_APPEAR_POS, Vector3()},
                           {B_UPDATE_FROM_SERVER_DATA, true},
                           {S_TITLE, title},
                           {ON_OPENED, gift.receipt}};
    co_await ArrivalPopups::Co_Show<PopupSubtitleMissionAllClear>(shown);
}

void RefreshAchievements() {
    const bool isSignedIn = QorVXP::IS_GAMECETER_SIGN_IN();
    Log::Info(Text::Format("WorldMapManager::QorVXP.IS_GAMECETER_SIGN_IN : {0}", isSignedIn ? "True" : "False"));
    if (!isSignedIn) return;
    QorVXP::singleton().LoginSocialPlatform([] {
        if (GameServices::IsSignedIn())
            GameCenterManager::Instance().AchievementRefresh(ServerModel::Instance().currentStage());
    });
}

// A drawn prize tells in words what comes of it. Other rewards fly to the player's counters, under the campaign's
// title; one without a title is given without a word.
Routine Co_Announce(EventController::EventReward reward) {
    std::string title = reward.targetEvent->GetTitle();
    if (reward.isEventGiftReward) {
        const auto messages = reward.GetRewardMessages();
        const bool hasOwn = !messages.empty() && !ExtensionMethod::IsNullOrEmpty(messages.front()->msg_text);
        std::string text = hasOwn ? messages.front()->msg_text : reward.targetEvent->GetMessage();
        if (text.empty()) text = std::exchange(title, "");
        if (!text.empty()) co_await ArrivalPopups::Co_Alert(text, title, false);
    } else if (reward.targetEvent->hasTitle()) {
        using enum PopupSubtitleMissionAllClear::EParam;
        const Parameters shown{{S_REWARD_ITEM_IDS, reward.itemData.ToString()},
                               {V_ITEM_APPEAR_POS, Vector3()},
                               {B_UPDATE_FROM_SERVER_DATA, true},
                               {S_TITLE, title},
                               {ON_OPENED, reward.receipt}};
        co_await ArrivalPopups::Co_Show<PopupSubtitleMissionAllClear>(shown);
        co_return;
    }
    if (reward.receipt) reward.receipt();
}

}  // namespace

Routine ArrivalRewards::Co_CheckUpdateRewards() {
    const auto gift =
        FindGift(PermanentEventExtension::UPDATE_REWARD, "업데이트 아이템 아이디가 존재하지 않습니다.(ID : {0})");
    const std::string key = UserFlagExtension::UPDATE_REWARDS_VERSION;
    if (gift && IsUpdateRewardDue())
        Pay(gift->items, GET_UPDATE_REWARD, key, [&] {
            UserFlagExtension::UPDATE_REWARDS_VERSION.Set(
                UserFlagExtension::Receipt(QorBuildSettings::CLIENT_VERSION()));
        });
    co_await Co_HandOver(key, "POPUP_UPDATE_REWARDS_TITLE");
}

// The stage from which each day brings a gift
static constexpr Setting DAILY_REWARD_MIN_LEVEL{"daily_reward_min_level", 0};

Routine ArrivalRewards::Co_CheckDailyRewards() {
    const int firstStage = DAILY_REWARD_MIN_LEVEL();
    if (ServerModel::Instance().currentStage() < firstStage) co_return;
    const auto gift =
        FindGift(PermanentEventExtension::DAILY_REWARDS, "데일리 아이템 아이디가 존재하지 않습니다.(ID : {0})");
    if (!gift) co_return;

    const OnceADay today = OnceADay::GiftOf(*gift->run);
    if (!today.HasCome()) Pay(gift->items, GET_DAILY_REWARD, today.Key(), [&] { today.Note(); });
    co_await Co_HandOver(today.Key(), "POPUP_DAILY_REWARDS_TITLE");
}

Routine ArrivalRewards::Co_CheckNotice() {
    std::vector<int> due;
    for (const auto& [id, notice] : Statics::Instance().notice)
        if (notice->CheckEvent(ServerStatics::Notice::E_NOTICE_TYPE::worldmap)) due.push_back(id);
    // Once a day, and after each start of the game until the player puts it away. That waits for an arrival at which no
    // event has something newer.
    const bool mayRepeat = !due.empty() && !haveNoticesComeSinceStart && !EventHelper::CheckKickToWorldMap();
    for (const int id : due) {
        const bool mayOpen =
            Invitations::Take(Text::Format("notice {0}", id)) || (mayRepeat && Invitations::TakeRoom());
        if (!mayOpen) continue;
        haveNoticesComeSinceStart = true;
        const Parameters shown{{"event_id", id}};
        co_await ArrivalPopups::Co_Show<PopupNotice>(shown);
    }
    co_await NextFrame();
}

Routine ArrivalRewards::Co_UpdateCachedFindWendelData() {
    RefreshAchievements();
    const auto finds = WendelFinds::Noted();
    if (finds && finds->IsPaid()) WendelFinds::Forget();  // the game has ended between the payment and this
    const ServerModel& model = ServerModel::Instance();
    if (!finds || finds->IsPaid() || model.wendel_game_id.value_or("").empty() || model.wendel_reward_list.empty())
        co_return;

    // What could not be booked stays for the next start.
    const WaitForAnswer isBooked;
    finds->Claim([tell = isBooked.Receiver()](bool isSuccess) {
        tell(isSuccess);
        if (isSuccess) WendelFinds::Forget();
    });
    co_await isBooked.Wait();
    if (isBooked.IsYes()) co_await ArrivalPopups::Co_Show<PopupWendelReward>(finds->ForPopup());
}

Routine ArrivalRewards::Co_ProcessRewards() {
    if (const auto campaigns = AppControllers::Instance().Get<EventController>()) {
        co_await EventController::Co_ClaimRewards(campaigns);
        const auto rewards = campaigns->GetRewardsByConditionType(EventController::ALL_CONDITIONS);
        campaigns->ClearRewards();
        for (const auto& reward : rewards) co_await Co_Announce(reward);
    }
    co_await NextFrame();
}

// A team may reach its goal while the player is away. If nothing else comes with that prize, it says what it is for.
static const char* TitleFor(const UnseenRewards::Reward& owed) {
    const bool isTeamsPrize = owed.items == UnseenRewards::Of(EventHelper::Burrito::REWARD).items;
    return isTeamsPrize ? "TEAM_BURRITO_WHILE_AWAY" : "POPUP_UNSEEN_REWARDS_TITLE";
}

// All at once. What doesn't fit into one row comes after it, and after what follows it, such as the letters with
// endless hearts. So does the rest of the arrival.
Routine ArrivalRewards::Co_ShowUnseen(std::function<bool()> isMapBusy) {
    constexpr size_t IN_A_ROW = 5;
    const auto isAllClosed = [] { return PopupManager::Instance().hasNoPopup(); };
    std::string last;
    while (UnseenRewards::All(IN_A_ROW)) {
        co_await Until(isAllClosed);
        const auto owed = UnseenRewards::All(IN_A_ROW);
        if (!owed || owed.items == last || isMapBusy()) co_return;  // the last was called off before it opened
        last = owed.items;
        WaitForSignal closed;
        RewardClaim::Show(owed, closed, {}, TitleFor(owed));
        co_await ArrivalPopups::End(typeid(PopupSubtitleMissionAllClear), closed);
        co_await Until(isAllClosed);
    }
}

Routine ArrivalRewards::Co_PreLoadNoticeUrlImg(Ref<Component> map) {
    if (!NetworkHelper::IsOnline()) co_return;
    co_await NextFrame();  // stored pictures are unpacked at once, and this frame also reads the map
    const auto release = [map](const std::string& address, Ref<Texture> picture) {
        if (picture && map && map->IsActiveAndEnabled()) UrlImageLoader::Instance().ReturnToPool(address);
    };
    for (const auto& [id, notice] : Statics::Instance().notice) {
        if (!notice->CheckEnabled()) continue;
        for (const std::string& picture : {notice->web_img_url, notice->image_icon})
            if (const std::string address = PopupNotice::AddressOfPicture(picture);
                !ExtensionMethod::IsNullOrEmpty(address))
                UrlImageLoader::Instance().GetImage(address, map->gameObject, release);
    }
}
