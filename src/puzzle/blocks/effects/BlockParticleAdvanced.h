#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"

class ParticleSystem;

// Several particle effects as one; it is over when the last of them is.
class BlockParticleAdvanced : public QORBehaviour {
public:
    void Play(std::function<void()> onComplete = {});
    void PlayLoop();  // until it is cleared
    void Clear();

    int Type() const { return _type; }  // where its owner keeps it
    void SetType(int type) { _type = type; }

    void Describe(Fields& field) override;

private:
    void ShowParticles(bool shown);
    Routine Co_Stop();

    std::vector<Ref<ParticleSystem>> _particles;
    std::function<void()> _onComplete;
    int _type = 0;
};
