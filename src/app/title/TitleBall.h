#pragma once

#include "core/QORBehaviour.h"

// Rolls clockwise on the spot.
class TitleBall : public QORBehaviour {
protected:
    void Update() override;

private:
    static constexpr float SPEED = -100;  // degrees a second
};
