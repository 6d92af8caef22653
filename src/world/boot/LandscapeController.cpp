#include "world/boot/LandscapeController.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "world/camera/WorldCameraController.h"

COMPONENT(LandscapeController);

Routine LandscapeController::Co_LoadLandscapes(Ref<Transform> parent) {
    const std::string id = GameConfig::GetAssetBundlePath(GameConfig::EAssetBundlePath::landscape);
    if (ExtensionMethod::IsNullOrEmpty(id)) co_return;
    if (const std::string common = AssetbundleUrlExtension::GetPath("landscape_common"); !common.empty())
        WorldMapAssetBundleManager::LoadAssetBundle(common);

    const std::string path = AssetbundleUrlExtension::GetPath(id);
    if (path.empty()) co_return;
    const char* name = GameConfig::GetWorldInfo() == GameConfig::world_1 ? "Landscape1" : "Landscape2";
    if (const auto landscape = WorldMapAssetBundleManager::GetObject<Template>(path, name))
        landscape->Instantiate(parent.Get());
}

void LandscapeController::Describe(Fields& field) { FIELDS(field, _animator, _maxCameraPosY, _minCameraPosY); }

void LandscapeController::Start() {
    if (_animator) _animator->speed = 0;
    Play(0);
}

void LandscapeController::LateUpdate() {
    if (const auto camera = WorldCameraController::Instance()) OnMoveCamera(camera->CameraPosition());
}

void LandscapeController::OnMoveCamera(Vector3 position) {
    const float range = _maxCameraPosY - _minCameraPosY;
    const float height = range == 0 ? 0 : std::clamp((position.y - _minCameraPosY) / range, 0.f, 1.f);
    Play(GameConfig::GetWorldInfo() == GameConfig::world_1 ? 1 - height : height);
}

void LandscapeController::Play(float ratio) {
    if (!_animator || !_animator->states || ratio == _shownRatio) return;
    _shownRatio = ratio;
    _animator->Play(PLAY_KEY, ratio);
}
