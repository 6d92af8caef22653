#pragma once

#include <functional>
#include <utility>

class QorPopup;

// The way from an event's popup to the player's next stage, or to the ranking for whoever has cleared them all. The
// popup closes on the way.
//
//   _nextStage.GoAtOnce(*this);     // its button
//   _nextStage.OnPopupClosed();     // in PostClose
class NextStage {
public:
    void Go(QorPopup& popup) { Go(popup, nullptr, false, {}); }  // the stage's popup waits until it has gone
    // For a popup that has something to play before it closes on the way to a stage.
    void Go(QorPopup& popup, std::function<void()> leave) { Go(popup, nullptr, false, std::move(leave)); }
    // The stage's popup opens over it, so that the map doesn't light up between them. Below the rules of an event its
    // own popup may be open.
    void GoAtOnce(QorPopup& popup, QorPopup* below = nullptr) { Go(popup, below, true, {}); }
    bool IsTaken() const { return _isTaken; }
    void OnPopupClosed() const;

private:
    void Go(QorPopup& popup, QorPopup* below, bool isAtOnce, std::function<void()> leave);

    bool _isTaken = false, isHighLevel = false;
};
