#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Animator;
class Label;
class ParticleSystem;

// Turns that the player has won: "+3" appears on the board, jumps to the stage's counter, and adds them there.
class InGameBonusTurnEffect : public QORBehaviour {
public:
    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/FerrowEvent/InGameBonusTurnEffect";

    using OnComplete = std::function<void(Ref<InGameBonusTurnEffect> self)>;

    void Display(int turns, OnComplete onComplete);  // without a callback it destroys itself at its end
    bool HasGivenTurns() const { return _hasGivenTurns; }

    void Describe(Fields& field) override;

private:
    Routine Co_Display(int turns, OnComplete onComplete);
    void JumpToCounter(float seconds);
    static void GiveTurns(int turns);

    Ref<Animator> _animator;
    Ref<Label> _txtCount;
    Ref<ParticleSystem> _circleParticleBig;    // outside a tube run
    Ref<ParticleSystem> _circleParticleSmall;  // in a tube run
    bool _hasGivenTurns = false;
};
