#pragma once

// What a season of the tube that is over holds for the player, until they look: a prize, or another tier.
namespace TubeResult {

bool IsWaiting(int raceId);

}  // namespace TubeResult
