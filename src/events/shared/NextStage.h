#pragma once

#include <functional>
#include <utility>

class QorPopup;

// The way from an event's popup to the player's next stage, or to the ranking for whoever has cleared them all. The
// popup closes on the way.
//
//   _nextStage.Go(*this);           // its button
//   _nextStage.OnPopupClosed();     // in PostClose
class NextStage {
public:
    void Go(QorPopup& popup) { Go(popup, nullptr, false, {}); }
    // For a popup that has something to play before it closes on the way to a stage.
    void Go(QorPopup& popup, std::function<void()> leave) { Go(popup, nullptr, false, std::move(leave)); }
    // For the rules of an event, whose own popup may be open below.
    void GoAtOnce(QorPopup& popup, QorPopup* below) { Go(popup, below, true, {}); }
    bool IsTaken() const { return _isTaken; }
    void OnPopupClosed() const;

private:
    void Go(QorPopup& popup, QorPopup* below, bool isAtOnce, std::function<void()> leave);

    bool _isTaken = false, isHighLevel = false;
};
