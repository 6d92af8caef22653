#pragma once

class Json;

// Points of stages wait in the player's flags until the server has them, and go out with the next refresh of their
// round. Those of a round that has closed meanwhile have no refresh any more. They go ahead of each look at the inbox,
// since the letter with what the round has brought is written there.
namespace LatePoints {

void Send();
void AddLevel(Json& calls);  // only the Night Shift's: asking for its next season would drop it

}  // namespace LatePoints
