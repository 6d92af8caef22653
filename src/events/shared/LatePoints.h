#pragma once

// Points of stages wait in the player's flags until the server has them, and go out with the next refresh of their
// round. Those of a round that has closed meanwhile have no refresh any more. The title sends them, ahead of the letter
// with what the round has brought.
namespace LatePoints {

void Send();

}  // namespace LatePoints
