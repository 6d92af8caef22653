#pragma once

#include <string>
#include <string_view>

#include "app/IController.h"
#include "engine/values/EnumNames.h"

namespace ServerStatics {
struct LocalPush;
struct PermanentEvent;
}  // namespace ServerStatics

// Plans the notifications that the device shows while the player is away: all of them anew whenever they leave, and
// none once they are back. It begins when they have reached the lobby.
class PushNotificationController : public BaseController, public IFocusUpdatable {
public:
    // By which the device knows them. Those of the tables bring their own ids.
    enum class NOTI_ID {
        NONE,
        LOCAL_NOTI_DEV_TEST,
        LOCAL_NOTI_HEART_FULL,
        LOCAL_NOTI_HEART_INFINITY,
        LOCAL_NOTI_LOGIN_24,
        LOCAL_NOTI_LOGIN_48,
        LOCAL_NOTI_LOGIN_72,
        LOCAL_NOTI_LOGIN_96,
        LOCAL_NOTI_LOGIN_120,
        LOCAL_NOTI_LOGIN_144,
        LOCAL_NOTI_LOGIN_168,
        LOCAL_NOTI_WORLDMAP_TIME_MISSION,
        LOCAL_TOTI_HOT_TIME_ROULETTE,  // has texts, but is never planned
        LOCAL_NOTI_GROWTH_REMAINED_TIME,
        LOCAL_NOTI_TUBE_FULL,
    };

    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override { _activated = true; }
    void OnLeaveLobby() override {}
    void OnLeaveFocus() override;
    void OnEnterFocus(float secondsAway) override;

    static bool IsAllowed();  // by the player's switch in the settings
    static void AddLocalPush(int id, int seconds, const std::string& title, const std::string& content);
    // A delay that ends in the quiet hours which begin today lasts until they are over.
    static int GetConvertedTime(int seconds);
    static bool CheckLuaParam(std::string_view condition);  // "true", "NONE", or a PushCondition

    enum class EQuietHours { KEPT, IGNORED };
    static void Plan(NOTI_ID id, double seconds, EQuietHours quietHours);  // none for a time that is over

private:
    static void PlanComebacks();
    static void PlanFullHearts();
    static void PlanEndOfUnlimitedHearts();
    static void PlanTimeMission();
    static void PlanTableRow(const ServerStatics::LocalPush& row);
    static void PlanEvent(const ServerStatics::PermanentEvent& event);

    bool _activated = false;
};
constexpr EnumNames NamesOf(PushNotificationController::NOTI_ID) {
    return MembersOf<PushNotificationController::NOTI_ID>();
}

// What the device does about a notification with the same id.
struct ELocalNotificationType {
    static constexpr int CANCEL_CURRENT = 1, NO_CREATE = 2, ONE_SHOT = 3, UPDATE_CURRENT = 4;
};
