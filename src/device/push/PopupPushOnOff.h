#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// Confirms that push messages were switched on or off, as the flag "isDisabled" says.
// Not built: the confirmation
class PopupPushOnOff : public QorPopup {};

inline const bool isPopupPushOnOffUnbuilt = UnbuiltPopup::Add(typeid(PopupPushOnOff));
