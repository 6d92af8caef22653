#include "world/talk/PopupCutScene.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"

COMPONENT(PopupCutScene);

void PopupCutScene::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("Pivot", _pivot);
}

void PopupCutScene::PostOpen() {
    QorPopup::PostOpen();
    const std::string name = GetParam<std::string>(EParam::S_PREFAB_NAME);
    if (const auto plan = BundleAsset<Template>(GetParam<std::string>(EParam::S_ASSETBUNDLE_PATH), name))
        _skeleton = plan->Instantiate(_pivot->transform)->GetComponentInChildren<Skeleton>();
    if (!_skeleton || !_skeleton->HasAnimation("cut1")) Log::Error("The cut scene " + name + " has nothing to play");
    OnNext();
}

void PopupCutScene::OnNext() {
    if (IsClosed()) return;
    const std::string cut = "cut" + std::to_string(++_animationIndex);
    if (!_skeleton || !_skeleton->HasAnimation(cut)) return Exit();
    _skeleton->Play(cut, false, [this](const std::string&) { OnNext(); });
}
