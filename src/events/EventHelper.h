#pragma once

#include <optional>
#include <vector>

#include "events/EventBase.h"

// The registry of the live events, and the moments at which all of them have their say, always in the same order.
namespace EventHelper {

std::vector<EventBase*>& EventInstances();         // made anew for each player
inline std::vector<EventBase& (*)()> GuestEvents;  // behind those of the game, such as a test's
std::vector<EventBase*> GetActives();
std::vector<std::string> GetActiveKeyList();
EventBase* GetEventBaseByEventId(int eventId);  // null for an unknown one
std::vector<EventBase*> GetEventBaseByCategory(EventBase::E_EventCategory category);

// In another order than that of the registry: by EventFacts::atOpening or inStage.
std::vector<EventBase*> EventsInOrder(int EventFacts::*place);

// The stages from which the player takes part.
int CompetitionEventHurdleLevel();
int OfferEventHurdleLevel();
int SkinEventHurdleLevel();

PermanentEventExtension::Runs RoundsOf(int eventId, bool uiOutOrEndTime);  // as EventBase::Get, for whoever has none
int BoosterCount(int itemId, int usual);                                   // how much a booster of PTEnums brings today

// Lets each event look for its rounds. withSaveToCache first writes the bundles that are only held in memory.
void PreCheck(bool withSaveToCache);

// One of them has a reward or an introduction, so the player may not go from stage to stage.
bool CheckKickToWorldMap();
bool HasPrizeToShow();  // then offers and the next race wait for another arrival

// Their popups when the player arrives on the world map: what each must check, all final rewards or else a new offer,
// all other rewards, and one introduction or notice. The function says that the map is busy.
Routine Co_CheckEventFlow(std::function<bool()> skipConditionFunc);

// The offer that is shown unasked (EventHelper_Offers.cpp), once for each day on which one ends.
struct ActiveOfferInfo {
    int eventId;
    DateTime endDate;
};
std::optional<ActiveOfferInfo> GetActiveOfferInfo();
Routine CheckOfferFlow(std::function<bool()> skipConditionFunc);

// The events add their own calls to those with which a stage ends.
void UpdateClearBatch(Json& jsonCalls, bool afterUpdated);
void UpdateLastMovesBatch(Json& jsonCalls);
void UpdateFailBatch(Json& jsonCalls);
void UpdateExitBatch(Json& jsonCalls);

}  // namespace EventHelper
