#pragma once

#include <string>
#include <string_view>

#include "core/QORBehaviour.h"

class Animator;

// Plays one state of its object's animator, and tells in the log when it has ended.
class WaitAnimationTester : public QORBehaviour {
public:
    bool AnimatorIsPlaying(std::string_view stateName) const;
    void Describe(Fields& field) override;

    std::string aniId = "RepairEnd_1";

protected:
    void Start() override;

private:
    Routine Co_Play();

    Ref<Animator> _animator;
};
