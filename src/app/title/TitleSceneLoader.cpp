#include "app/title/TitleSceneLoader.h"

#include "engine/Single.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"

COMPONENT(TitleSceneLoader);

namespace {

struct TitleOpenings {
    bool _initializeOnce = false;
};

}  // namespace

void TitleSceneLoader::Describe(Fields& field) { FIELDS(field, _loadingObjectArray); }

void TitleSceneLoader::Start() {
    const bool isFirst = !std::exchange(Single<TitleOpenings>()._initializeOnce, true);
    StartRoutine(Co_Load(isFirst));
}

Routine TitleSceneLoader::Co_Load(bool showsLogos) {
    if (showsLogos) {
        Template::Load("Prefabs/Title/SplashLogos")->Instantiate();
        co_await NextFrame();
    }
    for (const auto& part : _loadingObjectArray) {
        for (const auto& moving : part->Instantiate(transform)->GetComponentsInChildren<Animator>())
            moving->Play("idle");
        co_await NextFrame();
    }
}
