#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class ParticleSystem;
class SpriteRenderer;

// The band that shows where a robot cleaner will run. It begins at its own position and points to the right.
class RobotCleanerTargeter : public QORBehaviour {
public:
    void Init();
    void SetScaleEffect(int srcIndex, const std::vector<int>& removableIndice);  // as far as the last of the cells
    void SetVisible(bool isVisible);

    void Describe(Fields& field) override;

private:
    static constexpr float TARGET_WIDTH = 660;  // of its picture

    void SetParticleVelocity(float velocity);

    Ref<SpriteRenderer> _renderer;
    Ref<ParticleSystem> _particle1;
};
