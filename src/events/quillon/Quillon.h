#pragma once

#include <functional>
#include <string>

#include "data/statics/Setting.h"
#include "events/quillon/QuillonQuestManager.h"
#include "events/shared/SelfSettlingEvent.h"
#include "server/CallArguments.h"

class Transform;

namespace ServerStatics {
struct PermanentEvent;
struct QuillonQuest;
}  // namespace ServerStatics

namespace EventHelper {

// Quillon's errands: the player has one quest at a time. A finished one charges his battery, and with a full one he
// comes along into the next stage and throws bombs (InGameQuillonController). The server keeps quest and battery;
// QuillonQuestManager counts what the player does, and the bookmark before a stage shows it (UIBookmarkQuillon).
class Quillon : public EventBaseSingleton<Quillon, SelfSettlingEvent> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::QUILLON_EVENT;
    static constexpr EventFacts FACTS{.category = E_EventCategory::Unclassified,
                                      .bundle = "quillon",
                                      .rewardHours = Setting{"quillon_reward_time", 24},
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .bookmark = ServerStatics::EBookmarkID::QUILLON,
                                      .stageMusic = "BGM_Quillons_gorge",
                                      .atOpening = 1,
                                      .inStage = 4};

    void Reset() override;
    int GetRaceId() const;  // 0 without a round

    // Without a network his errands rest: nothing counts and the battery does nothing.
    bool IsOfflineMode() const { return _isOfflineMode; }
    void SetOfflineMode(bool isOffline) { _isOfflineMode = isOffline; }

    // The battery.
    int Gauge() const;
    static int MaxBattery();
    bool IsBatteryFull() const;                                        // nothing counts until it is used
    bool IsBatteryUsed() const { return IsBatteryUsed(GetRaceId()); }  // in a stage; the server has yet to say so
    bool IsBatteryUsable() const;                                      // he comes along
    Ref<Transform> BatteryDestPosition;                                // of its bookmark, while there is one

    // Of the round before, while the server hasn't been heard about the present one. They say nothing about that.
    bool HasOldRecords() const;

    // The quest.
    bool NeedQuest() const;
    const ServerStatics::QuillonQuest* CurrentQuest() const;  // null without one, or when the table lacks its row
    bool IsTutorial() const;                                  // the player has yet to be shown the quests
    bool IsTutorialQuest() const;                             // the present one is part of that, and stays
    static int Price();                                       // of another quest, in cash

    // Why there is to be another quest: there is none, the player has watched an advert or paid, or it is the first or
    // the second one of the introduction.
    static constexpr const char *METHOD_NONE = "none", *METHOD_AD = "ad", *METHOD_CASH = "cash",
                                *METHOD_TUTO1 = "tuto1", *METHOD_TUTO2 = "tuto2";
    // And shows it on the open bookmark.
    Routine RefreshQuest(std::string method, std::function<void(bool isAnswered)> callback);
    Routine Co_AskForQuest(std::string method, bool* isAnswered);  // the caller waits
    void OnQuestKnown();                                           // the server has told which one there is

    // For a finished quest, and for the battery that a stage has used up. What was paid waits in UnseenRewards.
    static void ClaimQuest(const ServerStatics::PermanentEvent& round, ServerCallback onTried);
    void ClaimBattery(int round, ServerCallback onTried);
    static constexpr const char* REWARDS = "quillon/reward";

    // Points wait in the player's flags until StagePoints::Send takes them to the server.
    void AddPoints(const ServerStatics::PermanentEvent& round, int points, bool replacesWaiting, Json& outJson);
    void AddLateCalls(Json& calls, int race) override;

    void OnHeartsPosted(bool isRequest, int friends, Json& calls) override;
    void OnAdvertSeen(int placement) override;
    Routine Co_TakeAdvertReward(int placement, std::string itemIds) override;  // another quest

    // Before and in a stage (Quillon_Stage.cpp)
    void AddToStageRecord(Json& events) const override;
    void OnStartPopup(PopupInGameStart& popup) override;
    Routine Co_ExplainAtStart(Ref<PopupInGameStart> popup) override;
    bool ActsInStage() const override;
    EGridButtonID StageButton() const override;
    Owned<InGameEventController> MakeStageController() const override;
    int StageBackground() const override;
    Routine Co_EnterStage(Ref<InGameInitialMotionHandler> opening) override;
    Routine Co_CelebrateClear(Ref<InGameClearEffect> scene) override;  // his quest's reward

    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;
    std::optional<ClearReward> UpdateLastMoves(Json& outJson) override;
    void UpdateFail(Json& outJson, bool skipFailBonus) override;
    void UpdateExit(Json& outJson) override;

private:
    using PlayResult = QuillonQuestManager::PlayResult;
    // The row of the round for which a stage counts. Null for none.
    std::shared_ptr<ServerStatics::PermanentEvent> RowOfStage(bool isClearTime) const;
    std::string EventKeys() const;
    Routine Co_FetchQuest(int race, bool isLocalTime);
    bool IsBatteryUsed(int round) const;
    Routine Co_Settle(Row round, bool* isDone) override;
    int RoundOfRecords() const override;
    std::function<void()> KeepRecords() const override;

    bool _isOfflineMode = false;
    int _countedPoints = 0;                          // of this stage's clear
    std::optional<std::string> _questBeforeRequest;  // while nobody knows whether another one has come
};

}  // namespace EventHelper
