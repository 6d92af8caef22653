#pragma once

class Label;
namespace EventHelper {
class GroupRace;
}

// When a race is over, its popup no longer says how it is played, but the player's place and what that brings. Who has
// no place sees no change.
namespace RaceResult {

void ShowOn(Label& label, const EventHelper::GroupRace& race);

}
