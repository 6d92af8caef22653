#pragma once

#include <functional>
#include <string_view>

#include "core/QORBehaviour.h"

class ParticleSystem;
class Skeleton;

// A cheese-ball machine that loses its lid or breaks. The machine's own picture is hidden meanwhile.
class CheeseBallEffect : public QORBehaviour {
public:
    void DisplayAnimation(std::string_view label, std::function<void()> onComplete);
    void Clear();  // stops it; the callback doesn't come

    void Describe(Fields& field) override;

private:
    Ref<Skeleton> _skeleton;
};

// The crumbs and the dust of a cheese ball that pops.
class CheeseBallParticle : public QORBehaviour {
public:
    void Play(std::function<void()> onComplete);
    void Clear();  // stops it; the callback doesn't come

    void Describe(Fields& field) override;

private:
    Ref<ParticleSystem> _particle0, _particle1;
};
