/*
 * Keeps the light's camera and its texture in step with the main camera. OnEnable finds or makes
 * the light's camera and has FollowView run before each of its drawings. FollowView compares the
 * zoom and the screen with the last ones, and passes texture and size on to LightRenderTexture
 * when either has changed. LateUpdate turns the camera and the quad on and off together, following
 * the cover.
 */
#include "world/weather/LightManager.h"

#include <algorithm>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Resources.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/weather/LightRenderTexture.h"

COMPONENT(LightManager);

void LightManager::OnEnable() {
    if (!mainCamera) mainCamera = Camera::Main();
    if (!_spriteLightCamera) _spriteLightCamera = GetComponent<Camera>();
    if (!_spriteLightCamera) {
        _spriteLightCamera = AddComponent<Camera>();
        _spriteLightCamera->background = {0.25f, 0.25f, 0.25f, 1};
        _spriteLightCamera->SeeOnly("Light");
    }
    _spriteLightCamera->beforeDrawing = [this] { FollowView(); };
    transform->SetLocalPosition({});
    FollowView();  // a camera without a target would draw into the window
}

void LightManager::LateUpdate() {
    // Without a cover the light counts as needed, so both stay on.
    const bool isShaded = !_cover || _cover->IsEnabled();
    _spriteLightCamera->SetEnabled(isShaded);
    if (lightRender) lightRender->gameObject->SetActive(isShaded);
}

void LightManager::OnDestroy() { Resources::Unload(_texture); }

void LightManager::FollowView() {
    if (!mainCamera) return;
    const bool isResized = Screen::Width() != _lastScreenWidth || Screen::Height() != _lastScreenHeight;
    if (!isResized && _texture && mainCamera->size == _previousCameraOrthoSize) return;
    _spriteLightCamera->size = _previousCameraOrthoSize = mainCamera->size;
    // A change of zoom alone keeps the texture; only the camera and the quad are resized.
    if (isResized || !_texture) RemakeTexture();
    if (lightRender) lightRender->SetRender(_texture, COARSENESS, mainCamera->size);
}

void LightManager::RemakeTexture() {
    Resources::Unload(_texture);
    _lastScreenWidth = Screen::Width();
    _lastScreenHeight = Screen::Height();
    // Rounds up, so that the texture never falls short of the screen: 1080 pixels give 68, which
    // cover 1088.
    const auto coarse = [](int pixels) { return std::max(1, (pixels + COARSENESS - 1) / COARSENESS); };
    _texture = Texture::CreateTarget(coarse(_lastScreenWidth), coarse(_lastScreenHeight));
    _texture->name = "LightRenderTexture";
    _spriteLightCamera->target = _texture;
}

void LightManager::Describe(Fields& field) { FIELDS(field, mainCamera, lightRender, _cover); }
