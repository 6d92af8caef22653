#pragma once

#include "puzzle/InGameControllerBaseMono.h"
#include "stage/InGameTouchDetector.h"

enum class EBlockSwapResult : int;

// Turns the player's finger into swaps, taps and shots of the robot cleaner. Only what has an effect costs a turn: a
// swap that matches, a special block that goes off, a cleaner that is on its way.
class InGameTouchController : public InGameControllerBaseMono {
public:
    void Clear() override;

    // The turn flow takes touches away while it works between two moves.
    bool IsTouchable() const { return _isTouchable; }
    void SetIsTouchable(bool touchable) { _isTouchable = touchable; }
    const char* FindBlocker();  // what forbids a move now, in a developer's words; null when nothing does
    bool CheckTouchable() { return !FindBlocker(); }
    bool TouchBlockedByControllers() const;
    bool TouchBlockRequiredNextTurn() const;  // something has to happen between the next move and the one after

    void ClearTouch();        // what the finger did so far doesn't count
    void ReadyForNextTurn();  // like ClearTouch, but keeps a finger that has already begun the next move
    void ClearDraggingCleaner(Block& cleaner);  // it was removed or has begun to fall
    void ClearCleanerData();
    bool IsShootingCleaner() const { return _touch.IsShootingCleaner(); }  // the finger holds one

    void ProcessTouchResult(ETouchResult result);
    void ProcessDragResult(int cell, Vector2 boardPoint);
    void ProcessDragEndResult(int cell, Vector2 boardPoint);

    void OnSwapped(int source, int destination, EBlockSwapResult result);
    void OnReSwapped(int source, int destination);
    void KeepSwappingByTutorial(int lhs, int rhs);  // a tutorial has held the swap

    // The detector, for whoever plays without a finger.
    void OnTouchBegan(Vector2 windowPoint) { _touch.OnTouchBegan(windowPoint); }
    ETouchResult OnTouchMoved(Vector2 windowPoint) { return _touch.OnTouchMoved(windowPoint); }
    ETouchResult OnTouchEnded(Vector2 windowPoint) { return _touch.OnTouchEnded(windowPoint); }
    ETouchResult GetTouchResult() const { return _touch.GetTouchResult(); }
    const Ref<Block>& TouchedBlock() const { return _touch.TouchedBlock(); }

protected:
    void Update() override;

private:
    ETouchResult Detect();
    void Swap(int source, int destination, bool isReturn);

    bool _isTouchable = false;
    InGameTouchDetector _touch;
};
