#pragma once

#include <string_view>

#include "puzzle/blocks/Block.h"

class Animator;

// A cube of ice of one to three levels, with a block frozen in it or empty. It falls and can be swapped, so its record
// knows it by its id once the stage has begun.
class IceBox : public Block {
public:
    void ReInit(int index, int type) override;
    void InitData(int index, int type) override;
    void CloneData(Block& original) override;
    void Clear() override;

    int ChildBlockType() const { return _childBlockType; }  // -1 for an empty one

    void GetAttacked(const RemovalRecord& source) override;
    void Remove(const RemovalRecord& source) override;
    std::vector<int> Contents() const override {
        return _childBlockType < 0 ? std::vector<int>() : std::vector{_childBlockType};
    }

    Ref<SpriteRenderer> GetMainRenderer() const override { return _renderer; }
    void Describe(Fields& field) override;

private:
    static constexpr float PACKAGE_SCALE = 0.75f;
    static constexpr float CHILD_BUSY_TIME = 0.2f;  // seconds

    int GetPackageType();  // links the record at its cell
    static void MoveRecord(int fromId, int toId);

    Routine Co_DisplayChangeLayerMotion(int oldType);
    void ReleasePackage(Block& package);
    Routine Co_KeepChildBusy();
    void ReleaseChildBusy();

    void ShowIdle();
    void ShowPackage();
    void ShowBreaking(int type);
    void Play(int type, std::string_view label);

    Ref<Animator> _motions;  // not the block's own animator, which a landing would stop in the middle of a hit
    Ref<SpriteRenderer> _renderer;
    Ref<SpriteRenderer> _blockRenderer;  // the frozen block
    RoutineHandle _hitRoutine;
    int _childBlockType = -1;
    int _childBusyIndex = -1;  // the cell in which the block has just thawed
};
