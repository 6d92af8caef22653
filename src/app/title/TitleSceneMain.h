#pragma once

#include "core/QORBehaviour.h"

// Runs the steps from the title into the game.
// Not built: the title
class TitleSceneMain : public QORBehaviour {
public:
    static void ResetInitFlag() {}
};
