#pragma once

class QorPopup;

// The way from an event's popup to the player's next stage, or to the ranking for who has cleared them all. The popup
// closes on the way.
//
//   _nextStage.Go(*this);           // its button
//   _nextStage.OnPopupClosed();     // in PostClose
class NextStage {
public:
    void Go(QorPopup& popup);
    void GoAtOnce(QorPopup& popup, QorPopup* below);  // for the rules of an event, whose own popup may be open below
    bool IsTaken() const { return _isTaken; }
    void OnPopupClosed() const;

private:
    void Go(QorPopup& popup, QorPopup* below, bool isAtOnce);

    bool _isTaken = false, isHighLevel = false;
};
