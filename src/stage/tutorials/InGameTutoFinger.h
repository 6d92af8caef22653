#pragma once

#include <string_view>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Skeleton;

// The hand that shows where to tap. It points up and to the left of its own place.
// Not built: pointing at the board's cells
class InGameTutoFinger : public QORBehaviour {
public:
    void Show(Vector3 position, std::string_view animation);  // in the world
    void Hide();

    void Describe(Fields& field) override;

private:
    Ref<Skeleton> _skeleton;
};
