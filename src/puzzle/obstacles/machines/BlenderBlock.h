#pragma once

#include <array>
#include <vector>

#include "puzzle/blocks/Block.h"

// A blender. It never leaves its cell and no hit harms it. It pulls in each block of its colour that comes to rest on
// one of the eight cells around it, and makes a cup of juice of each.
//
// A block is a nominee for a moment, then a target, then it is cut and flies in.
class BlenderBlock : public Block {
public:
    void ReInit(int index, int type) override { InitData(index, type); }
    void InitData(int index, int type) override;
    void Clear() override;

    bool IsStable() const override;  // not as soon as there is a block to take
    bool IsCurrentTarget(int cell) const;

    void Describe(Fields& field) override;

private:
    static constexpr float WAIT_TIME_TO_ABSORB = 0.2f;             // seconds
    static constexpr float DELAY_FOR_MISSION_BLOCK_UPDATE = 0.2f;  // seconds between two cups
    static constexpr float CUT_RISE = 30, CUT_TIME = 0.4f, JUMP_TIME = 0.3f;

    void DrawBlender();
    void Play(const char* motion);
    bool IsLocked() const;
    bool IsAvailable();  // also takes off the locked look
    void DoProcess();
    Routine Co_Work();

    // Taking blocks.
    void CheckAroundBlocks();
    bool CanTake(const Ref<Block>& block) const;
    bool IsValidTarget(const Block& block) const;
    static bool IsValidTargetBlock(const Ref<Block>& block);
    Routine Co_PushTarget(Ref<Block> block);
    void AbsorbTargetBlocks();
    Routine Co_FlyBlockTo(Ref<Block> block);
    Routine Co_DisplayCreateAnimation();

    // Making juice.
    bool IsMissionBlockUpdatePossible() const;
    Routine Co_CreateBlendedItem();

    Ref<SpriteRenderer> _bodyGrip, _bodyTop1, _bodyTop2, _bodyBottom;
    std::array<Ref<SpriteRenderer>, 5> _fxJuice;  // two swirls, three drops

    RoutineHandle _workRoutine;
    std::vector<Ref<Block>> _targetNominees, _targetBlocks, _flyingBlocks;
    std::vector<int> _neighbours;
    int _cell = -1;                           // whose neighbours they are: a waterway may carry the blender along
    int _blendingBlockCount = 0;              // blocks inside that still owe their cup
    bool _updateMissionBlockPossible = true;  // false while a cup is being made
    bool _isLocked = false;
    bool _isMakingJuice = false;  // the lid is up
    bool _isDisplayingCreate1Animation = false;
};
