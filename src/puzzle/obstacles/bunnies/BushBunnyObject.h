#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"

class AnimationObject;
class Renderer;
class SpriteRenderer;

enum class EBushBunnyStatus {
    APPEARING,
    IDLE,    // the only state from which it flees
    HIDING,  // ducks into its bush
    ESCAPE,  // hops unseen
    SETTLE,  // waits in a thick bush
    CAPTURED,
};

// A bunny. It is seen only in a bush of the last level, flees from there after each move, and is caught with its bush.
class BushBunnyObject : public QORBehaviour {
public:
    void Init(int cell);
    void Clear();
    void PushBackToPool();

    int Index() const { return _index; }
    EBushBunnyStatus Status() const { return _status; }
    int NextIndexToHide() const { return _nextIndexToHide; }  // -1 when it doesn't flee

    void Appear();         // its bush has come down to the last level
    void SetAppearTurn();  // it won't flee in this turn
    void AnimateIdle2();   // a wiggle while the player thinks

    // Its flight, of one or two hops. It avoids the cells that the move removes.
    void HideAndEscape(const std::vector<int>& removingIndice);
    void HopTo(int cell);
    bool MoveMore() const { return !_wayToHide.empty(); }
    void KeepEscaping();
    void Settle();

    // Its bush is carried to another cell, and perhaps those to which it flees.
    void FollowBushes(const std::function<int(int cell)>& newCellOf, float seconds);

    void OnCatched();

    void Describe(Fields& field) override;

private:
    static constexpr float HIDING_TIME = 0.8f, SURPRISE_TIME = 1, SETTLE_TIME = 0.8f;  // seconds

    void Animate(std::string_view motion);
    void AnimateBush(int animationType) const;
    void ShowMask();
    void SetIdle1Status();
    void EscapeTo(int cell);
    Routine Co_FlyToMissionUI();

    Ref<AnimationObject> _animationHandler;
    Ref<SpriteRenderer> _bunnyMask;  // leaves in front of it

    int _index = -1;
    EBushBunnyStatus _status = EBushBunnyStatus::IDLE;
    int _nextIndexToHide = -1;
    int _appearedTurn = -1;
    std::vector<int> _wayToHide;                  // the cells after the next one
    std::vector<Ref<Renderer>> _changedRenderer;  // drawn over the goal panel
    RoutineHandle _flyRoutine;
};
