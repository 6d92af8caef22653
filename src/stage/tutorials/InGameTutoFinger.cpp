#include "stage/tutorials/InGameTutoFinger.h"

#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/tutorials/InGameTutorialUIMask.h"

COMPONENT(InGameTutoFinger);

void InGameTutoFinger::Describe(Fields& field) { FIELDS(field, _skeleton); }

void InGameTutoFinger::Show(Vector3 position, std::string_view animation) {
    gameObject->SetActive(true);
    transform->SetPosition(position);
    _skeleton->color.a = 0;
    FadeTo(1);
    _skeleton->transform->SetLocalPosition({});
    _skeleton->Play(animation, true);
}

void InGameTutoFinger::Show(int index, std::string_view animation) {
    const Vector2 point = IndexUtil::IsCell(index) ? Coordinate::ToBlockPosition(index) : GetUIPosition(index);
    Show(Vector3(point.x + FINGER_PIVOT_X, point.y - GameConfig::BLOCK_HEIGHT + FINGER_PIVOT_Y, 0), animation);
}

Vector2 InGameTutoFinger::GetUIPosition(int id) {
    if (id != InGameTutorialUIMask::ITEM_AX) return {};
    return LayerManager::it().InGameUI()->ItemRemoveAtInfo()->transform->Position();
}

void InGameTutoFinger::Hide() {
    FadeTo(0).OnComplete([this] { gameObject->SetActive(false); });
}

Tween InGameTutoFinger::FadeTo(float alpha) {
    constexpr double FADE_TIME = 0.15;
    Tween::Kill(*_skeleton);
    return Tween::Fade(*_skeleton, alpha, FADE_TIME);
}
