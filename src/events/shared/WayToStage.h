#pragma once

#include <functional>

#include "engine/objects/Object.h"

class QorPopup;

// The green button that leads from an event's popup to the player's next stage. Whoever has cleared all stages comes
// to the ranking instead, once the popup has gone.
//
//   if (BTN_play == &button) _toStage.Go(*this, [this] { Close(); });
//   void PopupRegatta::PostClose() { QorPopup::PostClose(); _toStage.OnClosed(); }
class WayToStage {
public:
    void Go(QorPopup& popup, std::function<void()> leave);
    void OnClosed() const;

private:
    bool _isHighLevel = false;
};
