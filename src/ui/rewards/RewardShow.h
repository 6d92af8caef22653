#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/ItemIdsData.h"
#include "engine/objects/Routine.h"

class AllClearRewardIcon;
class Label;
class QorPopup;
class Tween;

// What the popups share whose rewards wait for a tap and then fly into the counters.
namespace RewardShow {

std::string NameWithCount(const ItemIdsData& reward);        // "Endless Hearts 30 min", "Flour Bag x2"
std::vector<ItemIdsData> InOrder(std::string_view itemIds);  // hearts first, then by kind and item

// A reward that the player owns already is left out of all counters until it lands there, or its popup is gone.
void HoldBackCounter(QorPopup& popup, const ItemIdsData& reward);
void UpdateCounter(const ItemIdsData& reward, bool isOwned, bool isAnimated);
int ShownCash();  // what a counter says: the player's, without what is still held back

// All icons fly at once, from a point of the world to their places, and later from there to their counters.
using Icons = std::vector<Ref<AllClearRewardIcon>>;
constexpr float FLIGHT_TIME = 0.5f;
Routine Co_Jump(Icons icons, Vector2 start, float seconds = FLIGHT_TIME);
Routine Co_Send(Icons icons, bool isOwned, float seconds = FLIGHT_TIME);

// The skin in which the friends bring rewards: the hats of a feast that is on, or "normal".
std::string HatsOfTheDay();

// "Tap to go on", which fades in and out, and pulses now and then. At first its template has it clear.
void ShowHint(Label& hint, bool show, Tween& pulse);

}  // namespace RewardShow
