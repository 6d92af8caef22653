#include "app/loading/LoadingScene.h"

#include <utility>

#include "core/ResourceName.h"
#include "engine/Single.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Scene.h"
#include "engine/values/Fields.h"

COMPONENT(LoadingScene);

namespace {

struct VeiledChange {
    std::string from, to;
};

}  // namespace

void LoadingScene::LoadScene(std::string sceneName) {
    Single<VeiledChange>() = {Scene::Active().Name(), std::move(sceneName)};
    Scene::LoadAdditive(ResourceName::SCENE_LOADING);
}

const std::string& LoadingScene::currentScene() { return Single<VeiledChange>().from; }

void LoadingScene::Describe(Fields& field) { FIELDS(field, _veil); }

void LoadingScene::Awake() { _from = std::exchange(Single<VeiledChange>().from, {}); }

void LoadingScene::Start() { StartRoutine(Co_Change()); }

Routine LoadingScene::Co_Change() {
    _veil->alpha = 0;
    co_await NextFrame();
    Tween::Fade(*_veil, 1, FADE_SECONDS);
    co_await Seconds(FADE_SECONDS);
    Scene::Unload(_from);
    Scene::LoadAdditive(Single<VeiledChange>().to);
    co_await Until([] { return !Scene::IsLoading(); });
    Tween::Fade(*_veil, 0, FADE_SECONDS);
    co_await Seconds(FADE_SECONDS);
    Scene::Unload(ResourceName::SCENE_LOADING);
}
