#pragma once

#include "core/QORBehaviour.h"

class Label;
class Skeleton;

// The banner of a shuffle. Its text rides on a bone of the animation.
class ShuffleEffect : public QORBehaviour {
public:
    void Play();  // hides itself at the end
    void Clear();

    void Describe(Fields& field) override;

protected:
    void LateUpdate() override;

private:
    static constexpr const char* TEXT_BONE_NAME = "Text1";

    Ref<Skeleton> _skeleton;
    Ref<Label> _text;
};
