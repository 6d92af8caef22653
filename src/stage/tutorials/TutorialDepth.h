#pragma once

class GameObject;

// How the parts of a tutorial lie above the stage's display and one another. Each is a canvas of its own, or the holes
// in the darkness would go through the display too.
namespace TutorialDepth {

enum EDepth { DARKNESS = 10, CHARACTER, BUBBLE, LIFTED_CONTROL, FINGER, SKIP_BUTTON };

void Lift(GameObject& part, EDepth depth);
void PutBack(GameObject& part);

}  // namespace TutorialDepth
