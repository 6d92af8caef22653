#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Animator;
class BubbleWrapEffect;
class SpriteRenderer;

// The bubble wrap over one cell. It pops once, but holds its block and passes waves on until its whole sheet goes.
class BubbleWrap : public QORBehaviour {
public:
    void Init(int cell, int groupId);
    void Clear();

    // One quarter of its foil, by the diagonal EDirection in which it lies.
    void DrawFloorImage(int direction, std::string_view spriteName, float degrees, bool flipX, bool flipY);

    int Index() const { return _index; }
    int GroupId() const { return _groupId; }                   // its sheet
    bool Removed() const { return _removed; }                  // it has popped
    bool IsGettingAttack() const { return _isGettingAttack; }  // it is popping

    // A wave reaches it. It pops if it can and no other one has taken this wave.
    void GetAttacked(int waveId, bool gotAttackedDirectly);
    void Remove();  // with its sheet; then it goes back to its pool

    void Describe(Fields& field) override;

    static constexpr float REMOVE_SECONDS = 0.75f;

private:
    static constexpr float POP_SECONDS = 0.4f, AFTER_POP_SECONDS = 0.27f;
    static constexpr float WAVE_SECONDS = 0.1f;  // from one cell to the next
    static constexpr float COLOR_WAVE_SECONDS = 0.4f, TENSION_SECONDS = 0.7f;
    static constexpr float EFFECT_DEPTH = -0.5f;

    std::array<Ref<SpriteRenderer>, 4> Floors() const;
    void PlayState(std::string_view state);
    BubbleWrapEffect& ShowEffect();
    void HideEffect();

    void DisplayColorWave();
    void DisplayTension();
    static void TweenColor(SpriteRenderer& target, Color color, float seconds);

    Routine Co_GetAttacked(int waveId, bool gotAttackedDirectly);
    Routine Co_WaveAround(int waveId);
    Routine Co_WaveColor();
    Routine Co_DisplayTension();
    Routine Co_Remove();

    Ref<Animator> _animator;
    Ref<SpriteRenderer> _renderer;  // the bubbles
    Ref<SpriteRenderer> _floorLTRenderer, _floorRTRenderer, _floorLBRenderer, _floorRBRenderer;
    Ref<BubbleWrapEffect> _effect;  // in place of the bubbles, while they shake or pop
    RoutineHandle _tension, _colorWave;

    int _index = -1, _groupId = -1;
    bool _removed = false, _isGettingAttack = false;
    std::vector<int> _lastWaveIds;  // the ids of the waves that it has passed on
};
