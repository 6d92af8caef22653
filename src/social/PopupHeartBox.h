#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The player's messages, and hearts to and from their friends.
// Not built: messages and friends
class PopupHeartBox : public QorPopup {
public:
    enum class TabMenu { Message };  // the parameter "type"
};

inline const bool isPopupHeartBoxUnbuilt = UnbuiltPopup::Add(typeid(PopupHeartBox));
