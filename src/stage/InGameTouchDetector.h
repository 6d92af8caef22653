#pragma once

#include "engine/Math.h"
#include "engine/objects/Object.h"

class Block;

enum class ETouchResult : int { NOT_DEFINED = -1, NONE, SWAP, TOUCH, DRAG, DRAG_END, DOUBLE_TOUCH };

// Reads the finger on the board: where it went down, and which cell it means. Its operations take pixels of the window.
class InGameTouchDetector {
public:
    static constexpr float SWAPPABLE_LENGTH = 26.5f;  // units along x or y, from where the finger went down

    void Clear();           // does nothing while the player aims a robot cleaner
    ETouchResult Detect();  // in every frame

    // What Detect is made of, for whoever plays without a finger.
    void OnTouchBegan(Vector2 windowPoint);
    ETouchResult OnTouchMoved(Vector2 windowPoint);
    ETouchResult OnTouchEnded(Vector2 windowPoint);
    ETouchResult GetTouchResult() const;

    int PrevTouchIndex() const { return _prevTouchIndex; }            // the cell where the finger went down, or -1
    int CurrTouchIndex() const { return _currTouchIndex; }            // the cell that it means, or -1
    const Ref<Block>& TouchedBlock() const { return _touchedBlock; }  // the block that the finger was last on

    // The robot cleaner that the player aims.
    bool IsShootingCleaner() const { return _isShootingCleaner; }
    Vector2 DragPos() const { return _dragPoint; }  // the finger's position on the board
    void ClearDraggingCleaner(const Block& block);  // forgets the drag if it holds this block
    void ClearCleanerData();

private:
    bool CanAimCleaner() const;
    bool FollowTo(Vector2 boardPoint);
    void AimFrom(Vector2 boardPoint);

    Vector2 _prevPoint, _dragPoint;  // on the board
    int _prevTouchIndex = -1, _currTouchIndex = -1;
    Ref<Block> _touchedBlock;
    Ref<Block> _pressedBlock;  // the one on which the finger went down, as long as it is on the board
    bool _isShootingCleaner = false;
};
