#pragma once

// The publishing platform's sign-in screen in developers' builds. It offers one account of each kind, the same on every
// device, so that a player who has linked it can be fetched back with --player.
namespace PretendSignIn {

void Install();

}  // namespace PretendSignIn
