#include "world/characters/bubbles/SpeechBubbleUI.h"

#include <algorithm>

#include "data/statics/world/Character.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "world/WorldMapManager.h"
#include "world/camera/CameraUtil.h"
#include "world/camera/WorldCameraController.h"
#include "world/characters/CharacterObject.h"
#include "world/characters/bubbles/BubbleGuard.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(SpeechBubbleUI);

void SpeechBubbleUI::Describe(Fields& field) {
    BaseBubbleUI::Describe(field);
    FIELDS(field, _bg, _text, _face, _topSpace, _rightSpace, _maxTextWidth, _top, _bottom, _left, _right, _tail);
}

void SpeechBubbleUI::SetContent(const std::string& text) {
    _text->SetText(text);
    if (_character) SetPicture(*_face, _character->characterData()->id);
    FixBalloonSize();
}

void SpeechBubbleUI::ShowFace(bool isShown) {
    if (_face->gameObject->IsActiveSelf() == isShown) return;
    _face->gameObject->SetActive(isShown);
    const auto label = _text->GetComponent<RectTransform>();
    label->SetAnchoredPosition(label->AnchoredPosition() + Vector2{isShown ? FACE_WIDTH : -FACE_WIDTH, 0});
    FixBalloonSize();
}

void SpeechBubbleUI::FixBalloonSize() {
    const float width = std::min(_maxTextWidth, std::ceil(_text->PreferredSize().x));
    const Vector2 size{width, _text->PreferredHeight(width)};
    const auto label = _text->GetComponent<RectTransform>();
    label->SetSize(size);
    _bg->SetSize(label->AnchoredPosition() + size + Vector2{_rightSpace, _topSpace});
}

void SpeechBubbleUI::Updater(Vector3) {
    if (!_character) return;
    Transform& body = *_tail->Parent();
    const Vector3 scale = body.LocalScale();
    body.SetLocalScale(1);  // the words grow where they will hang, and don't jump there
    ShowFace(false);        // the bare words decide: with the wider ones it could flicker
    Place();
    if (IsAwayFromSpeaker()) {
        ShowFace(true);
        Place();
    }
    PointTail();
    body.SetLocalScale(scale);
    if (const auto group = GetComponent<CanvasGroup>()) {
        group->alpha = _character->CurrentAlpha();
        group->blocksTouches = group->alpha > 0;
    }
}

void SpeechBubbleUI::Place() {
    SetPosition(_character->balloonPosition());
    KeepOnScreen();
    const Vector2 alone = Pixel();
    Shift(_madeWay);
    for (const EWay way : {EWay::UP, EWay::ASIDE, EWay::DOWN}) {  // the next where a bar or banner is in the way
        KeepOffOthers(way);
        KeepOnScreen();
    }
    _madeWay = Pixel() - alone;
}

Vector2 SpeechBubbleUI::Pixel() const {
    return gameObject->GetComponentInParent<Canvas>()->WorldToScreen(transform->Position());
}

Rect SpeechBubbleUI::ScreenRect() const {
    const auto canvas = gameObject->GetComponentInParent<Canvas>();
    const auto pixel = [&](const Ref<Transform>& marker) { return canvas->WorldToScreen(marker->Position()); };
    const float left = pixel(_left).x, bottom = pixel(_bottom).y;
    return {left, bottom, pixel(_right).x - left, pixel(_top).y - bottom};
}

// At its full size: a balloon swells and shrinks as it opens and closes, and would push its neighbours about.
static Rect FullRect(const Transform& balloon) {
    Transform& body = *balloon.Parent();
    const Vector3 scale = body.LocalScale();
    body.SetLocalScale(1);
    const Rect place = balloon.GetComponent<RectTransform>()->WorldRect();
    body.SetLocalScale(scale);
    return place;
}

// Neighbours may speak at once, or beside the clock of a building site. Whoever comes later makes way.
void SpeechBubbleUI::KeepOffOthers(EWay way) {
    const auto canvas = gameObject->GetComponentInParent<Canvas>();
    for (const Ref<Transform>& other : transform->Parent()->Children()) {
        if (other == transform) return;
        Transform* balloon = other->gameObject->IsActive() ? other->Find("Body/Balloon") : nullptr;
        if (!balloon) continue;
        const Rect place = FullRect(*balloon), area = ScreenRect();
        const Vector2 low = canvas->WorldToScreen(Vector2(place.x, place.y));
        const Vector2 high = canvas->WorldToScreen(Vector2(place.Right(), place.Top()));
        const float up = high.y - area.y, down = low.y - area.Top();
        const float right = high.x - area.x, left = low.x - area.Right();
        if (std::min({up, -down, right, -left}) < TOUCHING) continue;
        if (way != EWay::ASIDE) {
            Shift({0, way == EWay::UP ? up : down});
            continue;
        }
        const float aside = right < -left ? right : left;
        Shift({aside, 0});
        if (IsAwayFromSpeaker()) Shift({-aside, 0});
    }
}

// Off the screen, or beside or behind the words, which have made way.
bool SpeechBubbleUI::IsAwayFromSpeaker() const {
    const Vector2 speaker = _character->balloonPosition();
    const Vector2 pixel = CameraUtil::Camera()->WorldToScreen(speaker);
    const Rect area = ScreenRect();
    return pixel.x < area.x || pixel.x > area.Right() || pixel.y > area.Center().y ||
           !CameraUtil::IsWorldPositionInScreen(speaker, 0);
}

void SpeechBubbleUI::KeepOnScreen() {
    Rect area = ScreenRect();
    Shift({std::max(-area.x, std::min(0.0f, float(Screen::Width()) - area.Right())),
           std::max(-area.y, std::min(0.0f, float(Screen::Height()) - area.Top()))});

    for (const auto& guard : WorldMapManager::Instance()->BubbleGuards()) {
        area = ScreenRect();
        if (!guard || !guard->CheckCollision(area.Top(), area.y, area.x, area.Right())) continue;
        switch (guard->Type()) {
            case BubbleGuard::EType::TOP: Shift({0, guard->BottomPos() - area.Top()}); break;
            case BubbleGuard::EType::BOTTOM: Shift({0, guard->TopPos() - area.y}); break;
            case BubbleGuard::EType::LEFT: Shift({guard->RightPos() - area.x, 0}); break;
            case BubbleGuard::EType::RIGHT: Shift({guard->LeftPos() - area.Right(), 0}); break;
            case BubbleGuard::EType::SIDE: break;  // is one of these
        }
    }
}

void SpeechBubbleUI::Shift(Vector2 pixels) {
    if (pixels == Vector2()) return;
    SetPosition(CameraUtil::Camera()->ScreenToWorld(Pixel() + pixels));
}

void SpeechBubbleUI::PointTail() {
    const auto camera = CameraUtil::Camera();
    const Rect area = ScreenRect();
    const Vector2 low = camera->ScreenToWorld({area.x, area.y});
    const Vector2 high = camera->ScreenToWorld({area.Right(), area.Top()});
    const Vector2 speaker = _character->balloonPosition();

    const float middle = (low.x + high.x) / 2, reach = std::max(0.0f, high.x - middle - TAIL_MARGIN);
    const bool pointsUp = speaker.y > high.y;
    const Vector2 tip{std::clamp(speaker.x, middle - reach, middle + reach), pointsUp ? high.y : low.y};
    const Vector2 place = gameObject->GetComponentInParent<Canvas>()->ScreenToWorld(camera->WorldToScreen(tip));
    _tail->SetPosition({place, _tail->Position().z});
    _tail->SetLocalAngles({pointsUp ? 180.0f : 0, tip.x > middle - TAIL_FLIP_FROM ? 180.0f : 0, 0});
}

void SpeechBubbleUI::OnTouch() {
    if (!_character || !WorldTouchController::Instance()->TouchEnable()) return;
    if (MissionScriptEventManager::Instance().playingEvent()) return;

    const auto camera = WorldCameraController::Instance();
    const Vector2 speaker = _character->transform->Position();
    const float distance = (speaker - Vector2(camera->CameraPosition())).Length();
    camera->StopTweens();
    camera->CancelDrag();
    camera->DoMove(distance / CAMERA_SPEED, speaker.x, speaker.y, EEase::OUT_SINE, {});
}
