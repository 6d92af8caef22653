#include "device/push/PushNotificationController.h"

#include <algorithm>
#include <climits>
#include <optional>

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/InfinityHeartChecker.h"
#include "data/model/records/UserData.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/messages/LocalPush.h"
#include "device/EMarket.h"
#include "device/VellicorNativeExtension.h"
#include "device/push/PushCondition.h"
#include "engine/Log.h"
#include "locale/ProjectExtensions.h"

namespace {

using NOTI_ID = PushNotificationController::NOTI_ID;

// The texts are NAME_TITLE, NAME_MSG and NAME_MSG_IOS.
std::string NameOfTexts(NOTI_ID id) {
    return id == NOTI_ID::LOCAL_TOTI_HOT_TIME_ROULETTE ? "LOCAL_NOTI_HOT_TIME_ROULETTE" : std::string(NameOf(id));
}

// Minutes after a visit until a notification calls the player back; without it none does
constexpr Setting COMEBACK_PUSH_START_TIME_MIN{"comeback_push_start_time_min", 0};
// Minutes from one such notification to the next; without it there is only one
constexpr Setting COMEBACK_PUSH_INTERVAL_MIN{"comeback_push_interval_min", 0};
// Seconds before the end of endless hearts at which the player is reminded
constexpr Setting LOCAL_PUSH_TIME_INFINITY_HEART_END{"local_push_time_infinity_heart_end", 600};
// The hour from which notifications wait
constexpr Setting NOT_ALLOW_PUSH_SEND_START{"not_allow_push_send_start_v2", 21};
// The hour from which notifications come again
constexpr Setting NOT_ALLOW_PUSH_SEND_END{"not_allow_push_send_end_v2", 9};

int WholeSeconds(double seconds) { return int(std::clamp<double>(seconds, INT_MIN, INT_MAX)); }

bool IsAppleMarket() { return EMarket::IsApple(QORCommon::currentMarketId()); }

}  // namespace

void PushNotificationController::OnLeaveFocus() {
    constexpr int TEST_SECONDS = 10;
    if (!_activated || !IsAllowed()) return;
    if (QorBuildSettings::IsDev())
        AddLocalPush(int(NOTI_ID::LOCAL_NOTI_DEV_TEST), TEST_SECONDS, "Test", "Notifications reach this device.");
    PlanComebacks();
    PlanFullHearts();
    PlanEndOfUnlimitedHearts();
    PlanTimeMission();
    for (const auto& [id, row] : Statics::Instance().local_push) PlanTableRow(*row);
    AskEvents::PlanNotifications();
    for (const auto& [id, event] : Statics::Instance().permanent_event) PlanEvent(*event);
}

void PushNotificationController::OnEnterFocus(float) {
    if (_activated) VellicorNativeExtension::Instance().CancelLocalNotificationAll();
}

bool PushNotificationController::IsAllowed() {
    const auto user = ServerModel::Instance().user_data;
    return user && user->push_disabled != "1";
}

// Nobody is called back after their very first visit. Without an interval there is only the first reminder.
void PushNotificationController::PlanComebacks() {
    if (!COMEBACK_PUSH_START_TIME_MIN.IsGiven() || ServerModel::Instance().registered) return;
    const int first = int(NOTI_ID::LOCAL_NOTI_LOGIN_24);
    const int last = COMEBACK_PUSH_INTERVAL_MIN.IsGiven() ? int(NOTI_ID::LOCAL_NOTI_LOGIN_168) : first;
    const double start = COMEBACK_PUSH_START_TIME_MIN();
    const double interval = COMEBACK_PUSH_INTERVAL_MIN();
    for (int id = first; id <= last; ++id) Plan(NOTI_ID(id), (start + (id - first) * interval) * 60, EQuietHours::KEPT);
}

void PushNotificationController::PlanFullHearts() {
    constexpr int MARGIN_SECONDS = 10;  // the last heart is surely there by then
    const auto hearts = ServerModel::Instance().heartSimulator;
    if (!hearts) return;
    const int seconds = hearts->GetRemainTimeUntilMax();
    Log::Info("remainHeartTime " + Text::From(seconds));
    if (seconds >= 1) Plan(NOTI_ID::LOCAL_NOTI_HEART_FULL, double(seconds) + MARGIN_SECONDS, EQuietHours::KEPT);
}

void PushNotificationController::PlanEndOfUnlimitedHearts() {
    const auto unlimited = ServerModel::Instance().infinityHeartChecker;
    if (!unlimited) return;
    const int leadSeconds = LOCAL_PUSH_TIME_INFINITY_HEART_END();
    Plan(NOTI_ID::LOCAL_NOTI_HEART_INFINITY, unlimited->GetLeftTime().TotalSeconds() - leadSeconds,
         EQuietHours::IGNORED);
}

// Only the one that ends first, and none while a finished one waits for the player.
void PushNotificationController::PlanTimeMission() {
    const ServerModel& model = ServerModel::Instance();
    std::optional<DateTime> end;
    for (const auto& [id, mission] : model.mission_stat_set)
        if (mission && mission->playingTimeMission() && (!end || mission->complete_tm < *end))
            end = mission->complete_tm;
    if (!end) return;
    Plan(NOTI_ID::LOCAL_NOTI_WORLDMAP_TIME_MISSION, (*end - model.serverTime()).TotalSeconds(), EQuietHours::KEPT);
}

// Today's, or else tomorrow's.
void PushNotificationController::PlanTableRow(const ServerStatics::LocalPush& row) {
    const ServerModel& model = ServerModel::Instance();
    const bool isLocalTime = row.timer_type < 1;
    const DateTime now = model.GetServerTime(isLocalTime);
    const int plusDay = row.CheckEnableAtCurrentDay(now, 0) ? 0 : 1;
    if (!row.CheckEnableAtCurrentDay(now, plusDay)) return;

    int seconds = WholeSeconds((row.GetCurrentEventTime(now, plusDay) - now).TotalSeconds());
    if (seconds < 1) return;
    if (row.check_arrow_time >= 1) seconds = GetConvertedTime(seconds);
    const DateTime end = row.end_date.AddHours(isLocalTime ? 0 : QorVXP::GLOBAL_TIME_OFFSET());
    if (seconds < 1 || model.localServerTime().AddSeconds(seconds) >= end || !CheckLuaParam(row.param)) return;
    AddLocalPush(row.push_id, seconds, ProjectExtensions::Locale(row.title_id),
                 ProjectExtensions::Locale(row.aos_msg_id));
}

// The second notification of round 7 of event 12 has the id 12200007.
void PushNotificationController::PlanEvent(const ServerStatics::PermanentEvent& event) {
    constexpr std::int64_t IDS_OF_AN_EVENT = 1'000'000, IDS_OF_A_NOTIFICATION = 100'000;
    constexpr double FARTHEST_DAYS = 7;
    if (!event.CheckEnabled() || ExtensionMethod::IsNullOrEmpty(event.local_push_key)) return;
    if (!AskEvents::IsAnnounced(event.event_id)) return;

    std::int64_t id = event.event_id * IDS_OF_AN_EVENT + event.subevent_id;
    for (const std::string& key : Text::Split(Text::Replace(event.local_push_key, " ", ""), ',')) {
        for (const auto& [rowId, row] : Statics::Instance().permanent_event_push) {
            if (row->push_key != key || !row->CheckEnabled()) continue;
            const TimeSpan wait = row->GetPushTime(event) - event.serverTimeLocalOrGmt();
            if (wait.TotalSeconds() < 1 || wait.TotalDays() > FARTHEST_DAYS) continue;
            id += IDS_OF_A_NOTIFICATION;
            AddLocalPush(int(id), GetConvertedTime(WholeSeconds(wait.TotalSeconds())),
                         ProjectExtensions::Locale(row->title),
                         ProjectExtensions::Locale(IsAppleMarket() ? row->message_ios : row->message_aos));
        }
    }
}

void PushNotificationController::Plan(NOTI_ID id, double seconds, EQuietHours quietHours) {
    using ProjectExtensions::Locale;
    const int delay = WholeSeconds(seconds);
    if (delay < 1) return;
    const std::string name = NameOfTexts(id);
    const std::string message = Locale(name + (IsAppleMarket() ? "_MSG_IOS" : "_MSG"));
    const std::string chosenName = ServerDatas::MyTeamUserInfo::ChosenName();
    AddLocalPush(int(id), quietHours == EQuietHours::KEPT ? GetConvertedTime(delay) : delay, Locale(name + "_TITLE"),
                 Text::Replace(message, "{user_name}", chosenName.empty() ? Locale("GUEST_NICKNAME") : chosenName));
}

void PushNotificationController::AddLocalPush(int id, int seconds, const std::string& title,
                                              const std::string& content) {
    constexpr int NOTI_TYPE = ELocalNotificationType::UPDATE_CURRENT, COUNTER = 0, TITLE_SIZE = 17, MESSAGE_SIZE = 13;
    constexpr const char *TITLE_NOTI_COLOR_AOS = "#000000", *SUB_NOTI_COLOR_AOS = "#4d0707";
    VellicorNativeExtension::Instance().AddLocalNotification(id, seconds, title, content, COUNTER, NOTI_TYPE,
                                                             "notif_background", TITLE_NOTI_COLOR_AOS,
                                                             SUB_NOTI_COLOR_AOS, TITLE_SIZE, MESSAGE_SIZE);
}

int PushNotificationController::GetConvertedTime(int seconds) {
    const DateTime now = ServerModel::Instance().localServerTime(), due = now.AddSeconds(seconds);
    const DateTime start = now.Date().AddHours(NOT_ALLOW_PUSH_SEND_START());
    DateTime end = now.Date().AddHours(NOT_ALLOW_PUSH_SEND_END());
    if (start >= end) end = end.AddDays(1);
    return start <= due && due < end ? WholeSeconds((end - now).TotalSeconds()) : seconds;
}

bool PushNotificationController::CheckLuaParam(std::string_view condition) {
    return condition != "NONE" && PushCondition::Holds(condition);
}
