#pragma once

#include <string_view>

#include "core/QORBehaviour.h"

class Skeleton;

// Pibbo holds up a booster before it acts.
class InGameItemCutScene : public QORBehaviour {
public:
    void Play(std::string_view label);  // hides itself at the end

    void Describe(Fields& field) override;

private:
    Ref<Skeleton> _skeleton;
};
