#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Animator;

// What is seen far behind the map. Its one animation follows the height of the camera, not the clock.
class LandscapeController : public QORBehaviour {
public:
    static Routine Co_LoadLandscapes(Ref<Transform> parent);  // that of the present world, if it has one

    void Describe(Fields& field) override;

protected:
    void Start() override;
    void LateUpdate() override;

private:
    static constexpr const char* PLAY_KEY = "Play";

    void OnMoveCamera(Vector3 position);
    void Play(float ratio);

    Ref<Animator> _animator;
    float _maxCameraPosY = 1, _minCameraPosY = 0;
    float _shownRatio = -1;
};
