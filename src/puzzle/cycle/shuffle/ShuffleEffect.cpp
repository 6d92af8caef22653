#include "puzzle/cycle/shuffle/ShuffleEffect.h"

#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(ShuffleEffect);

void ShuffleEffect::Describe(Fields& field) { FIELDS(field, _skeleton, _text); }

void ShuffleEffect::Play() {
    gameObject->SetActive(true);
    SoundManager::Instance().PlaySFX("SE_Shuffle");
    if (_text) _text->SetText(ProjectExtensions::Locale("SHUFFLE_TEXT"));
    if (!_skeleton) return;
    _skeleton->Clear();
    _skeleton->Play(EveryoneTubeManager::it().IsPlaying() ? "Shuffle2" : "Shuffle1", false,
                    [this](const std::string&) { Clear(); });
    LateUpdate();  // its first turn comes only after the first picture
}

void ShuffleEffect::Clear() { gameObject->SetActive(false); }

void ShuffleEffect::LateUpdate() {
    if (!_skeleton || !_text) return;
    const Vector3 bone = _skeleton->BonePosition(TEXT_BONE_NAME);
    const float scale = _skeleton->BoneScale(TEXT_BONE_NAME);
    _text->transform->SetLocalScale({scale, scale, 1});
    _text->transform->SetPosition({bone.x, bone.y + 5, _skeleton->transform->Position().z});
}
