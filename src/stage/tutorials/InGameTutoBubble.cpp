#include "stage/tutorials/InGameTutoBubble.h"

#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"
#include "stage/tutorials/TutorialDepth.h"
#include "ui/BalancedLines.h"

COMPONENT(InGameTutoBubble);

void InGameTutoBubble::Describe(Fields& field) {
    FIELDS(field, _container, _bubble, _bubbleTail, _nextImage);
    field("nextImage", _nextAnimator);
    FIELDS(field, _text);
}

void InGameTutoBubble::Show(const InGameTutoNormalBubbleData& data) {
    _container->gameObject->SetActive(false);
    _isOpening = true;
    SetContainer(data.posType);
    SetData(data);
    if (!data.soundId.empty()) SoundManager::Instance().PlaySFX(data.soundId);
    StartRoutine(Co_ShowBubble(data.delayOpen));
}

void InGameTutoBubble::Leave() {
    StopAllRoutines();
    _isOpening = false;
    Tween::Kill(*_container->gameObject);
    Tween::Fade(*_container, 0, LEAVE_TIME).OnComplete([this] { GameObject::Destroy(gameObject); });
}

void InGameTutoBubble::SetContainer(EInGameTutoBubblePosType posType) {
    using enum EInGameTutoBubblePosType;
    const EffectLayer& effects = *LayerManager::it().EffectLayer();
    const Ref<Transform>& canvas = posType == LEFT_BOTTOM    ? effects.CanvasEffectLayerLB()
                                   : posType == RIGHT_BOTTOM ? effects.CanvasEffectLayerRB()
                                                             : effects.CanvasEffectLayer();
    transform->SetParent(canvas.Get(), Transform::EKeep::LOCAL);
    TutorialDepth::Lift(*gameObject, TutorialDepth::BUBBLE);
}

// Away from a notch.
float InGameTutoBubble::GetDeltaX(EInGameTutoBubblePosType posType) {
    using enum EInGameTutoBubblePosType;
    const float delta = QORCommon::IsNotchScreen() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : 0;
    return posType == LEFT_BOTTOM ? delta : posType == RIGHT_BOTTOM ? -delta : 0;
}

void InGameTutoBubble::SetData(const InGameTutoNormalBubbleData& data) {
    constexpr float TEXT_MARGIN = 10, TAIL_BELOW = 8, NEXT_ICON_MARGIN = 30;
    const Vector2 half = data.size / 2;
    GetComponent<RectTransform>()->SetAnchoredPosition(data.pos + Vector2(GetDeltaX(data.posType), 0));
    _bubble->GetRect().SetSize(data.size);

    _text->GetRect().SetSize(data.textSize == Vector2() ? data.size - Vector2(2, 2) * TEXT_MARGIN : data.textSize);
    SetBalancedText(*_text, ProjectExtensions::Locale(data.textId));

    _bubbleTail->gameObject->SetActive(data.showTail);
    _bubbleTail->transform->SetLocalPosition({0, -half.y - TAIL_BELOW, 0});
    _bubbleTail->transform->SetLocalScale({data.flipTail ? -1.f : 1.f, 1, 1});

    _nextImage->gameObject->SetActive(data.showNextIcon);
    _nextImage->transform->SetLocalPosition({half.x - NEXT_ICON_MARGIN, NEXT_ICON_MARGIN - half.y, 0});
}

Routine InGameTutoBubble::Co_ShowBubble(float delay) {
    if (delay > 0) co_await Seconds(delay);
    _container->gameObject->SetActive(true);
    _container->alpha = 0;
    Tween::Fade(*_container, 1, FADE_TIME);
    Tween::Scale(*_container->transform, {1, 1, 1}, FADE_TIME).From({0.8f, 0.8f, 1}).Ease(EEase::OUT_BACK);
    co_await Seconds(OPENING_TIME);
    _isOpening = false;
    _nextAnimator->Play("idle_1");
}
