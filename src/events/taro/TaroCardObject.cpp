#include "events/taro/TaroCardObject.h"

#include "assets/loaders/BundleAsset.h"
#include "assets/loaders/SpineHelper.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/taro/PopupTaro.h"
#include "events/taro/Taro.h"
#include "events/taro/TaroCardShadow.h"
#include "locale/ProjectExtensions.h"

COMPONENT(TaroCardObject);

static Ref<Sprite> CardSprite(std::string_view name) {
    return BundleAsset<Sprite>(EventHelper::Taro::FACTS.bundle, name);
}

void TaroCardObject::Describe(Fields& field) {
    FIELDS(field, button, cameraTransform, view, cardRoot, backFx, back, body, characterBack, frame, dimmed, foreGlow,
           foreFx, character, text, animator, shadow);
}

void TaroCardObject::Awake() {
    backFx->sprite = CardSprite("daily_card_back_fx");
    back->sprite = CardSprite("daily_card_back");
    body->sprite = dimmed->sprite = foreGlow->sprite = CardSprite("daily_card_front");
    frame->sprite = CardSprite("daily_card_frame");
    foreFx->sprite = CardSprite("daily_card_front_fx");
    animator->Play("Back");
}

void TaroCardObject::SetID(int cardID, CardStatus status) {
    if (cardID != _cardID) {
        text->SetText(ProjectExtensions::Locale(Text::Format("POPUP_TARO_CARD_DESC{0}", cardID)));
        characterBack->sprite = CardSprite(Text::Format("daily_bg{0}", cardID));
        character->SetData(PopupTaro::GetCardSpine(cardID));
        character->transform->SetLocalPosition({0, PopupTaro::GetCardSpinePosition(cardID), -3});
        character->Reinitialize();
    }
    _cardID = cardID;
    _status = status;
    character->Play(status == CardStatus::Enable ? "idle_1" : "locked_1", true);
    dimmed->gameObject->SetActive(status == CardStatus::Disable);
}

void TaroCardObject::SetDirection(CardDirection direction) {
    if (direction == _currentDirection) return;
    _currentDirection = direction;
    animator->Play(direction == CardDirection::Back ? "ToBack" : "ToFront");
}

void TaroCardObject::SetForceAnimation(std::string_view animationName) { animator->Play(animationName); }

void TaroCardObject::SetLivingCard() {
    SpineHelper::Play(*character, "select_1", false, [this] {
        SpineHelper::PlayByRate(*character, {{80, "idle_2", ""}, {20, "select_1", ""}});
    });
}

void TaroCardObject::SetTouchable(bool isTouchable) { button->GetComponent<Image>()->SetEnabled(isTouchable); }

void TaroCardObject::FadeIn() {
    if (shadow) shadow->SetVisible(true);
    animator->Play("FadeIn");
}

void TaroCardObject::FadeOut() {
    if (shadow) shadow->SetVisible(false);
    animator->Play("FadeOut");
}

// What the eye sees

void TaroCardObject::SetSortOrder(int sortOffset) { GetComponent<Canvas>()->sortingOrder = sortOffset; }

void TaroCardObject::LateUpdate() {
    PlaceInView();
    ShowSide();
}

// The canvas is flat, so the card is drawn where the line of sight to it crosses the plane of the table.
void TaroCardObject::PlaceInView() {
    const Vector3 eye = cameraTransform->LocalPosition(), place = transform->LocalPosition();
    const float size = eye.z / (eye.z - place.z);
    const Vector2 way = (Vector2(place) - Vector2(eye)) * (size - 1) / transform->LocalScale().x;
    view->SetLocalPosition(way);
    view->SetLocalScale({size, size, 1});
}

// The side that is nearer to the eye covers the other.
void TaroCardObject::ShowSide() {
    const auto distanceTo = [eye = cameraTransform->Position()](const Ref<Image>& side) {
        return (side->transform->Position() - eye).Length();
    };
    const bool isFront = distanceTo(back) > distanceTo(body);
    if (isFront == std::exchange(_prevIsFront, isFront)) return;
    for (const auto& part : {back, backFx})
        if (isFront) part->transform->SetAsFirstSibling();
        else part->transform->SetAsLastSibling();
}
