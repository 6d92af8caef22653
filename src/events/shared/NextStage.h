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
    bool IsTaken() const { return _isTaken; }
    void OnPopupClosed() const;

private:
    bool _isTaken = false, isHighLevel = false;
};
