#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The standings of the tube race. The parameter "event" is its PermanentEvent.
// Not built: tube
class PopupEveryoneTube : public QorPopup {};

inline const bool isPopupEveryoneTubeUnbuilt = UnbuiltPopup::Add(typeid(PopupEveryoneTube));
