#pragma once

#include "engine/objects/Object.h"

class QorPopup;

// The loading layer also keeps touches away while popups open. That is a hold of its own: it neither lifts the layer of
// a call under way, nor ends with it.
//
// A popup that is asked for while a call holds the layer lies below. One that whoever holds it waits for has to lie
// above: SetViewCamera(nullptr).
namespace OpeningPopups {

void HoldTouches(bool areHeld);
bool IsCovered(const Ref<QorPopup>& popup);  // by the layer; null is the scene

}  // namespace OpeningPopups
