#include "ui/rewards/AllClearRewardIcon.h"

#include <algorithm>
#include <cmath>

#include "assets/UrlImage.h"
#include "core/geometry/FlyingPath.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(AllClearRewardIcon);

// What it shows

void AllClearRewardIcon::SetIcon(std::string_view rewardText) {
    SetReward(ItemIdsData::ParseItemIDs(rewardText).front());
    _icon->sprite = _rewardData.GetSpriteImage(true);
    if (!_rewardData.IsItemHavingTimeLimit()) {
        _textCount->font = Font::Load("Title");
        _textCount->SetText(Text::Format("x{0:N0}", _rewardData.item_count));
    } else {
        SetCaption(_rewardData.GetCountName());  // for how long
    }
}

void AllClearRewardIcon::SetIcon(const std::string& name, Ref<Sprite> sprite) {
    SetReward({PLACEHOLDER_KIND, 0, 1});
    _icon->sprite = sprite;
    SetCaption(name);
}

void AllClearRewardIcon::SetIcon(std::string_view nameKey, const std::string& pictureAddress) {
    SetReward({PLACEHOLDER_KIND, 0, 1});
    SetCaption(ProjectExtensions::Locale(nameKey));
    ExtensionMethod::SetUrlPicture(_icon, pictureAddress);
}

void AllClearRewardIcon::SetReward(const ItemIdsData& reward) {
    _rewardData = reward;
    HasDestination = false;
    _icon->SetEnabled(true);
}

void AllClearRewardIcon::SetCaption(const std::string& words) {
    _textCount->font = Font::Load("Contents");
    _textCount->SetText("<size=38>" + words + "</size>");
}

void AllClearRewardIcon::SetIconSize(Vector2 size) {
    RectTransform &picture = _icon->GetRect(), &words = _textCount->GetRect();
    const float taller = std::max(0.f, size.y - picture.Size().y);  // the words stay below it
    words.SetAnchoredPosition(words.AnchoredPosition() - Vector2(0, taller / 2));
    words.SetSize({std::max(words.Size().x, size.x), words.Size().y});
    picture.SetSize(size);
}

void AllClearRewardIcon::SetTextSize(int size) { _textCount->fontSize = float(size); }

void AllClearRewardIcon::SetLayerOrder(std::string_view sortingLayerName, int sortingOrder) {
    _canvas->SetSortingLayer(sortingLayerName);
    _canvas->sortingOrder = sortingOrder;
    for (const auto& particles : gameObject->GetComponentsInChildren<ParticleSystem>(true)) {
        particles->SetSortingLayer(sortingLayerName);
        particles->sortingOrder = sortingOrder + (particles == _hitParticle ? 1 : -1);
    }
}

// How it moves

void AllClearRewardIcon::SetDestination(Vector3 position, float size) {
    HasDestination = true;
    DestPosition = position;
    DestSize = size;
}

void AllClearRewardIcon::SendTo(std::function<void()> onArrived, Vector2 start, Vector2 end, float startScale,
                                float endScale, float seconds) {
    StartRoutine(Co_Send(std::move(onArrived), start, end, startScale, endScale, seconds));
}

Routine AllClearRewardIcon::Co_Send(std::function<void()> onArrived, Vector2 start, Vector2 end, float startScale,
                                    float endScale, float seconds) {
    const auto show = [&](float way) {
        const float scale = Lerp(startScale, endScale, way);
        _body->transform->SetPosition(FlyingPath::Bezier2(start, {end.x, start.y}, end, way));
        _body->transform->SetLocalScale({scale, scale, 1});
    };
    for (double elapsed = 0; elapsed < seconds;) {
        show(float(std::pow(elapsed / seconds, 3)));
        elapsed += Time::delta;
        co_await NextFrame();
    }
    show(1);
    if (onArrived) onArrived();
}

void AllClearRewardIcon::PlayCreationAnimation() { _animator->Play("Create_1"); }
void AllClearRewardIcon::PlayMovingAnimation() { _animator->Play("Move_1"); }
void AllClearRewardIcon::PlayHitAnimation() { _animator->Play("Hit_1"); }

void AllClearRewardIcon::EnableTextCount() {
    Tween::Kill(*_textCount);
    _textCount->SetEnabled(true);
    _textCount->color = {1, 1, 1, 0};
    Tween::Fade(*_textCount, 1, 0.5);
}

void AllClearRewardIcon::DisableTextCount() {
    Tween::Kill(*_textCount);
    Tween::Fade(*_textCount, 0, 0.2).OnComplete([this] { HideText(); });
}

void AllClearRewardIcon::HideText() { _textCount->SetEnabled(false); }

void AllClearRewardIcon::Describe(Fields& field) {
    FIELDS(field, _canvas, _icon, _hitParticle, _body, _textCount, _animator);
}
