#pragma once

class Label;
namespace EventHelper {
class GroupRace;
}

// When a race is over, its popup no longer says how it is played, but the player's place and what that brings. Whoever
// has not raced is seen off until the next time.
namespace RaceResult {

void ShowOn(Label& label, const EventHelper::GroupRace& race);
void ShowPlace(Label& label, int rank);  // 0 for none

}  // namespace RaceResult
