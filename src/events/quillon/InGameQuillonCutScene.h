#pragma once

#include <functional>

#include "core/QORBehaviour.h"

// Quillon's entrance into a stage.
// Not built: quillon
class InGameQuillonCutScene : public QORBehaviour {
public:
    void Show(std::function<void()> onShown) { onShown(); }
};
