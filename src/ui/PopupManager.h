#pragma once

#include "core/Singleton.h"

class QorPopup;

// The popups on the screen, one above the other.
class PopupManager : public Singleton<PopupManager> {
public:
    int displayedPopupCount() const { return 0; }
    Ref<QorPopup> topPopup() const { return nullptr; }
    void Clear() {}
};
