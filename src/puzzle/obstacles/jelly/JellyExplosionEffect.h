#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class ParticleSystem;

// The drops that fly when the last level of a jelly bursts.
class JellyExplosionEffect : public QORBehaviour {
public:
    void Show(int index, std::function<void()> onComplete);
    void Clear();  // without the callback

    void Describe(Fields& field) override;

private:
    static constexpr float DELAY = 0.2f;  // seconds in which the jelly swells
    static constexpr float DEPTH = -2;

    Routine Co_Show(std::function<void()> onComplete);

    Ref<ParticleSystem> _particle;
};
