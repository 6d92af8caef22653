#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "puzzle/blocks/EBlockType.h"

class BlockAnimator;
class BlockCommonAnimator;
class BlockSlider;
class SpriteRenderer;
struct BlockRemovalInfo;
using RemovalRecord = std::shared_ptr<BlockRemovalInfo>;

// Base of all that stands in a cell of the board. The turn cycle calls the virtual operations and never asks for the
// class. Blocks are kept in pools and used again, so Init, ReInit and Clear set everything anew.
class Block : public QORBehaviour {
public:
    Block();
    ~Block() override;

    int Index() const { return _index; }        // its cell; -1 when it is not on the board
    int OldIndex() const { return _oldIndex; }  // the cell before the last move
    int Home() const { return _home; }          // its first cell, by which the stage's records know it
    int Type() const { return _type; }          // EBlockType
    int Id() const { return _id; }
    void SetIndex(int index) { _index = index; }
    void SetOldIndex(int index) { _oldIndex = index; }
    void SetType(int type) { _type = type; }
    void SetId(int id) { _id = id; }
    bool IsSpecialBlock() const { return EBlockTypeUtil::IsSpecialBlock(_type); }

    // What it is doing. The board is not at rest before all of these are over.
    bool IsRemoving() const { return _isRemoving; }
    bool IsGettingAttack() const { return _isGettingAttack; }      // a hit that doesn't remove it
    bool IsCreatingSpecial() const { return _isCreatingSpecial; }  // merges into a new special block
    bool IsAttacking() const { return _isAttacking; }
    bool IsSliding() const;
    void SetRemoving(bool removing) { _isRemoving = removing; }
    void SetGettingAttack(bool gettingAttack) { _isGettingAttack = gettingAttack; }
    void SetCreatingSpecial(bool creatingSpecial) { _isCreatingSpecial = creatingSpecial; }
    void SetAttacking(bool attacking) { _isAttacking = attacking; }
    virtual bool IsStable() const;

    // Its life.
    virtual void Init(int index, int type);              // for a newly made block
    virtual void ReInit(int /*index*/, int /*type*/) {}  // for a block taken from the pool
    virtual void InitData(int index, int type);
    virtual void PostInit() {}                                           // when the whole board is there
    virtual void CloneData(Block& original) { _home = original._home; }  // takes over the state of one that it replaces
    virtual void Clear();

    // Hits. The source is none for a removal without a cause.
    virtual void Remove(const RemovalRecord& /*source*/) {}
    virtual void RemoveAfterMove(Vector3 destination);            // merges into a new special block there
    virtual void GetAttacked(const RemovalRecord& /*source*/) {}  // in place of Remove, when one hit isn't enough
    virtual bool IsRemovableNow(const RemovalRecord& /*source*/) const { return true; }
    virtual bool IsBeingAttackableByCrossBlock() const { return true; }
    // False while a hit would change nothing, such as for a book without room to open. Nobody pays for that one.
    virtual bool ReactsToHit() const { return IsBeingAttackableByCrossBlock() && IsRemovableNow(nullptr); }
    virtual std::vector<int> Contents() const { return {}; }  // the blocks that would come out of it
    virtual void OnOverwrittenByOtherBlockCreation() {}

    // Its way to the goal panel.
    virtual void FlyToMissionUI();
    virtual void OnStartToFlyToUI() {}
    virtual void OnArrivedAtUI();
    virtual void OnSettledOnMissionUI() {}
    float AdjustBlockZPosition();  // puts it in front of the blocks that are already flying

    // Moves. Positions are local.
    void SlideTo(int destination, float initialVelocity);
    void StopSliding(std::function<void(int index)> onStopped);  // at the next cell that it reaches
    void MoveTo(Vector3 position, float seconds, std::function<void()> onMoved = {});
    void Sink(float seconds, std::function<void()> onSinked = {});
    void Rise(float seconds, std::function<void()> onRised = {});

    // Leaves its cell to the next block, and goes back to its pool.
    void SlideOnThis(float seconds);
    void SlideOnThisAndPushBack(float secondsToSlide, float secondsToPushToPool);
    void SlideOnThisAndPushBackNow(float secondsToPushToPool);

    // Looks. Animations are EBlockAnimationType, directions EDirection.
    virtual void Animate(int /*animationType*/) {}
    virtual void AnimateTension(int /*direction*/) {}
    virtual void ShowNotSwappable(int source, int destination);
    virtual Ref<SpriteRenderer> GetMainRenderer() const;
    void SetHintBlock(int direction4);
    void UnsetHintBlock();
    void ShowCutionAnimation(int direction);  // the bounce of a landing
    void ShowShakeAnimation();
    void ShowPunchScaleAnimation(float startValue, float endValue);
    void StopAnimateBlock();
    void DisableAnimator();
    void AddTrailEffect(Ref<BlockAnimator> effect, std::string_view label);
    void StopTrailEffect();

    ::BlockSlider* BlockSlider() const { return _blockSlider.get(); }  // null for a block that never slid
    Ref<::BlockAnimator> BlockAnimator() const { return _animator; }

    void Describe(Fields& field) override;

    static constexpr float JUMP_ANIMATION_TIME = 0.25f;  // before the flight to the goal panel

protected:
    Ref<::BlockAnimator> _animator;  // from the template; some blocks have none

private:
    BlockCommonAnimator& CommonAnimator();
    Routine Co_SlideOnThis(float seconds);
    Routine Co_SlideOnThisAndPushBack(float secondsToSlide, float secondsToPushToPool);
    Routine Co_FlyToMissionUI();
    void LeaveCell(bool isRefilled);

    int _index = -1, _oldIndex = -1, _home = -1;
    int _type = EBlockType::NOT_DEFINED;
    int _id = 0;
    bool _isRemoving = false, _isGettingAttack = false, _isCreatingSpecial = false, _isAttacking = false;
    std::unique_ptr<::BlockSlider> _blockSlider;  // kept for the object's life
    Ref<::BlockAnimator> _trailEffect;
    Owned<BlockCommonAnimator> _commonAnimator;  // made when it is needed
};
