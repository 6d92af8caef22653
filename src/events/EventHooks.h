#pragma once

#include <functional>
#include <optional>
#include <string>
#include <typeinfo>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"
#include "engine/values/Json.h"
#include "stage/display/clear/ClearReward.h"

class InGameClearEffect;
class InGameEventController;
class InGameInitialMotionHandler;
class PanelBase;
class PopupInGameExit;
class PopupInGameFail;
class PopupInGameStart;
class UIBanner;
class WorldMapUI;
enum class EGridButtonID;

namespace EventHelper {

class IEventBase {
public:
    virtual ~IEventBase() = default;
    virtual bool IsActive() const = 0;
};

// Where a live event may do something of its own, in the order in which a player comes by. None of it has to be there.
// The shared code walks all events at each place, and knows none of them.
class EventHooks : public Object, public IEventBase {
public:
    // At the title
    virtual void SendUnsent();                          // what the last run could not
    virtual void AddPullCalls(Json& calls);             // that fetch what the event shows
    virtual Routine Co_Pull();                          // after them, what takes calls of its own; the title waits
    virtual void AddLateCalls(Json& calls, int round);  // that bring what still waits for a round that has closed

    // On the map
    virtual bool HasBanner() const;                                // asked before EventFacts::banner shows
    virtual void OnRunningOnMap();                                 // as it starts, at each arrival and at midnight
    virtual void OnNewDay();                                       // while it is open, by whichever clock
    virtual void DressMap(::WorldMapUI& bars, UIBanner& banners);  // at each arrival, also when it is over
    virtual bool LeadsBeyondLastStage();                           // true: the map shows the way to further stages
    // Something was tapped that leads to a popup, or to a picture in it. True: the event opens it in its own way.
    virtual bool OnTownPopup(const std::type_info& popup, const std::string& picture);
    // Of a look that costs points: what is due once the server has sold it. Null without enough of them; then the event
    // has shown how to win some.
    virtual std::function<void()> PayForLook(const std::string& skinId, int points);

    // Elsewhere in the town
    virtual void OnJoinTeam(int teamId);
    virtual void OnLeaveTeam();
    virtual void OnHeartsPosted(bool isRequest, int friends, Json& calls);  // sent, or asked for
    // Points that the shop gives with its goods, and what a mission of the event's world has cost.
    virtual void CreditPoints(int raceId, const std::string& reason, int gain);
    virtual void OnMissionBought(int raceId, const std::string& missionId, int price);

    // Notifications, as the player turns to something else
    virtual void PlanNotifications() const;  // with PushNotificationController::Plan
    virtual bool IsAnnounced() const;        // false: none of those that the schedule has for its rounds

    // Adverts, by their placement, an ADsWrapper::AdsType. One that was seen to its end has a reward.
    virtual void OnAdvertClosed(int placement);
    virtual void OnAdvertSeen(int placement);
    virtual Routine Co_TakeAdvertReward(int placement, std::string itemIds);  // after the server has confirmed it

    // Around the popup before a stage
    virtual void AddPreparingCalls(Json& calls);                     // before it opens, with a network
    virtual bool HasBookmark() const;                                // asked before EventFacts::bookmark hangs there
    virtual void OnStartPopup(PopupInGameStart& popup);              // as it opens
    virtual void OnStartPopupShown(PopupInGameStart& popup);         // it has; its panels are about to come in
    virtual Ref<PanelBase> MakeSidePanel(PopupInGameStart& popup);   // comes in once nobody talks; null for none
    virtual Routine Co_ExplainAtStart(Ref<PopupInGameStart> popup);  // after all that, one event at a time
    virtual bool HasStartMusic() const;                              // which ends with the popup
    virtual void OnStartPopupLeft();                                 // the player doesn't play
    virtual void AddStartCalls(Json& calls);                         // the player sets off

    // In a stage. What the event has shown at "Play" holds to its end, so these ask EventBase::RoundOfStage.
    virtual int MarkForStages() const;                                       // kept for the stage: Attempt::MarkOf
    virtual bool ActsInStage() const;                                        // asked once, when the stage is built
    virtual Owned<InGameEventController> MakeStageController() const;        // then; null when the board is left alone
    virtual int StageBackground() const;                                     // of InGameBGPainter; 0 for the usual one
    virtual void OnStageStarted();                                           // it shows
    virtual void OnStagePlayable(Json& calls);                               // it counts as played from now on
    virtual Routine Co_OpenStage(Ref<InGameInitialMotionHandler> opening);   // before a tutorial, in any stage
    virtual Routine Co_EnterStage(Ref<InGameInitialMotionHandler> opening);  // before the first move, in any stage
    virtual EGridButtonID StageButton() const;                               // beside the gear; NONE for none
    virtual int BoosterCount(int itemId, int usual) const;                   // how much a booster brings today
    virtual void AddToStageRecord(Json& events) const;                       // what the statistics are to know

    // When it ends
    virtual int CashAtClear(int cash) const;                          // of its coins: the sure ones, then all
    virtual const char* TobbleAtClear() const;                        // a template in place of him; null for himself
    virtual Routine Co_CelebrateClear(Ref<InGameClearEffect> scene);  // once the coins have flown; it waits
    virtual bool WarnBeforeLeaving(PopupInGameExit& popup);           // true: it has taken the place of the goals
    virtual void OnFailPopup(PopupInGameFail& popup);                 // the stage is lost
    virtual bool IsStageAtStake() const;                              // then whoever gives it up is warned once more
    virtual bool WarnAfterLosing(PopupInGameFail& popup);             // true: it has
};

}  // namespace EventHelper
