#pragma once

#include <string_view>
#include <vector>

#include "puzzle/blocks/Block.h"

class EmptyChildBlock;
class Skeleton;

// A cookery book. A hit opens it over the cell beside it, if that is free, and it throws its papers onto the board.
// When the last of them has come back, it closes and flies to the goal panel.
class BookBlock : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void PostInit() override;  // one that starts open takes its second cell
    void Clear() override;

    int BookType() const { return _bookType; }              // its colour, 0 to 3
    int CoverDirection() const { return _coverDirection; }  // EDirection4: the side to which it opens
    Vector2 SpinePosition() const;                          // between its two cells
    static const char* ToBookTypeString(int bookType);      // the skin

    bool IsUnfoldable() const { return !HasObstacleAt(CoverIndex()); }
    bool IsBeingAttackableByCrossBlock() const override { return IsUnfoldable(); }
    void GetAttacked(const RemovalRecord& source) override;
    void AnimateTension(int direction) override;

    // Its papers.
    void AddChildBlock() { ++_createPaperCount; }  // one that lies on the board from the start
    void OnPaperCollected(float secondsToArrive);
    bool IsStable() const override;  // not while a paper is on its way back

    void FlyToMissionUI() override;
    void Remove(const RemovalRecord& source) override;  // when the goal panel asks for no more books

    void Describe(Fields& field) override;

private:
    // Seconds.
    static constexpr float OPENING_TIME = 0.5f, PAPER_JUMP_TIME = 0.8f;
    static constexpr float DELAY_ABOVE_BLOCK_SLIDING = 0.5f;  // seconds from its removal until its cells are refilled
    static constexpr float REMOVE_TIME = 0.8f, JUMP_TIME = 0.6f, SETTLE_TIME = 0.65f;

    int CoverIndex() const;
    static bool HasObstacleAt(int index);
    Routine Co_GetAttacked();
    bool CreateBookPapers();  // false when there is no room for any
    Routine Co_CreatePaperBlock(int target);
    void LeaveWithoutPapers(int cover);
    Routine Co_OnPaperCollected(float seconds);

    void Close();
    Routine Co_RemoveChildBlock(int cell);
    Routine Co_MoveToUI();
    void OnMovedToUI();

    void Play(std::string_view animation, bool loops = false);
    void OnAnimationComplete(std::string_view animation);

    Ref<Skeleton> _skeleton;
    int _bookType = -1;  // stays so for a book without a sound record, which does nothing
    int _coverDirection = 0;
    int _childCount = -1;           // the number of papers that it throws
    std::vector<int> _childIndice;  // the cells to which the papers go first
    int _createPaperCount = 0;      // papers that are out
    int _returningPaperCount = 0;   // the papers that are flying back
    int _childBlockIndex = -1;      // its second cell, while it is open
    Ref<EmptyChildBlock> _childBlock;
    RoutineHandle _opening;
};
