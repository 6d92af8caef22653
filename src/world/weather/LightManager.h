#pragma once

#include "core/QORBehaviour.h"

class Camera;
class LightRenderTexture;
class Renderer;
class Texture;

// Finds how much light falls on each place of the map. Its camera, a child of the map's, draws the sorting layer Light
// into a small texture: the weather's cover, and above it the glow of the lamps. LightRenderTexture lays that over the
// map. In full daylight neither of them draws.
class LightManager : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    static constexpr int COARSENESS = 16;  // pixels of the screen for one of the texture, each way

    void FollowView();
    void RemakeTexture();

    Ref<Camera> mainCamera;
    Ref<Texture> _texture;
    Ref<LightRenderTexture> lightRender;  // may be null
    Ref<Camera> _spriteLightCamera;
    Ref<Renderer> _cover;
    float _previousCameraOrthoSize = 0;
    int _lastScreenWidth = -1, _lastScreenHeight = -1;
};
