#pragma once

class GameObject;

// Lets a control come and go softly, with all that is on it, or at once in 0 seconds. It gets a canvas group if it has
// none.
namespace Fading {

constexpr double SECONDS = 0.2;

void Show(GameObject& control, double seconds = SECONDS);  // switches it on, from clear when it was off
void Hide(GameObject& control, double seconds = SECONDS);  // deaf at once; switched off in the end
void Set(GameObject& control, bool isShown, double seconds = SECONDS);

}  // namespace Fading
