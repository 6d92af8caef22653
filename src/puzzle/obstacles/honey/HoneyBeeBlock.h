#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "puzzle/blocks/Block.h"

// A bee out of honey. It never stands in a cell: it swings out, hovers, and dives at its target. The board is not at
// rest before it has stung.
class HoneyBeeBlock : public Block {
public:
    // The cells around the honey, shared by its bees.
    struct Target {
        int index;
        bool isBeingTargeted;
    };
    using Targets = std::vector<Target>;

    void ReInit(int index, int type) override;
    void Clear() override;

    void Attack(int from, int target, std::shared_ptr<Targets> targets, std::function<void()> onComplete);
    int TargetIndex() const { return _targetIndex; }  // -1 while it is idle

    void Describe(Fields& field) override;

private:
    static constexpr float STEP_1_X_VALUE_DELTA = 50;  // how far beyond the target's column the first arc ends
    static constexpr float STEP_1_Y_VALUE_DELTA = 80;  // how far above the higher of the two cells it ends
    static constexpr float STEP_2_X_VALUE_DELTA = 20;  // the dive bulges outwards
    static constexpr float FLYING_SPEED_STEP_1 = 8;    // a higher one is slower
    // Seconds.
    static constexpr float WAIT_TIME_BETWEEN_STEP_1_AND_2 = 0.3f, FLYING_TIME_STEP_2 = 0.1f, EXPLOSION_TIME = 1.1f;

    struct Path {
        Vector2 start, control, end;
    };

    Routine Co_Attack(int from, std::shared_ptr<Targets> targets, std::function<void()> onComplete);
    Routine Co_AttackStep1(Path path);
    Routine Co_Wait(Vector2 place);
    Routine Co_AttackStep2(Path path, std::shared_ptr<Targets> targets);

    Path GetBezierPointsStep1(int from, int target);  // chooses the side
    Path GetBezierPointsStep2(Vector2 start, Vector2 target) const;
    static bool IsAttackable(int cell);
    static int GetOtherAvailableIndex(int current, Targets& targets);  // -1 for none
    static float GetAngle(Vector2 from, Vector2 to);

    Ref<Transform> _root;  // its picture, tilted in flight
    bool _moveLeft = false;
    int _targetIndex = -1;
};
