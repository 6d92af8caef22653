/*
 * Gives a part its own sorting order through a Canvas, and takes it back.
 */
#include "stage/tutorials/TutorialDepth.h"

#include "core/SortingLayerName.h"
#include "engine/interface/Canvas.h"
#include "engine/objects/GameObject.h"

void TutorialDepth::Lift(GameObject& part, EDepth depth) {
    const auto canvas = part.GetOrAddComponent<Canvas>();
    canvas->overridesSorting = true;
    canvas->SetSortingLayer(SortingLayerName::UI);
    canvas->sortingOrder = depth;
}

// The Canvas stays on the part, ready for the next Lift(); a part without one is left alone.
void TutorialDepth::PutBack(GameObject& part) {
    if (const auto canvas = part.GetComponent<Canvas>()) canvas->overridesSorting = false;
}
