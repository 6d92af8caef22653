#include "world/talk/PopupCutScene.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/Image.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "world/WorldMapManager.h"
#include "world/objects/WorldObject.h"
#include "world/objects/WorldObjectManager.h"

COMPONENT(PopupCutScene);

void PopupCutScene::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("Pivot", _pivot);
}

void PopupCutScene::PostOpen() {
    QorPopup::PostOpen();
    const std::string name = GetParam<std::string>(EParam::S_PREFAB_NAME);
    if (const auto plan = BundleAsset<Template>(GetParam<std::string>(EParam::S_ASSETBUNDLE_PATH), name)) {
        const auto scene = plan->Instantiate(_pivot->transform);
        ShowLooks(*scene);
        _skeleton = scene->GetComponentInChildren<Skeleton>();
    }
    if (!_skeleton || !_skeleton->HasAnimation("cut1")) Log::Error("The cut scene " + name + " has nothing to play");
    OnNext();
}

void PopupCutScene::ShowLooks(const GameObject& scene) {
    const auto map = WorldMapManager::Instance();
    for (const auto& image : scene.GetComponentsInChildren<Image>(true)) {
        const auto thing = map ? map->ObjectManager()->GetObject(image->gameObject->name) : nullptr;
        const auto shown =
            thing && thing->HasBuilding() ? thing->Building()->GetComponentInChildren<SpriteRenderer>() : nullptr;
        if (!shown) continue;
        image->sprite = shown->sprite;
        image->gameObject->SetActive(true);
    }
}

void PopupCutScene::OnNext() {
    if (IsClosed()) return;
    const std::string cut = "cut" + std::to_string(++_animationIndex);
    if (!_skeleton || !_skeleton->HasAnimation(cut)) return Exit();
    _skeleton->Play(cut, false, [this](const std::string&) { OnNext(); });
}
