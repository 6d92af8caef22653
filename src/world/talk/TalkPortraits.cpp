#include "world/talk/TalkPortraits.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"

COMPONENT(TalkPortraits);

static constexpr const char* DIALOG_PICTURES = "dialog_pictures";

void TalkPortraits::Describe(Fields& field) {
    field("Place", _characterPositions);
    field("Picture", _characterBGs);
    field("PictureSide", _characterBGPositions);
}

Ref<RectTransform> TalkPortraits::Anchor(int positionIndex) const {
    return _characterPositions[size_t(std::clamp(positionIndex, 0, int(_characterPositions.size()) - 1))];
}

double TalkPortraits::Show(const PopupTalkBox::Characters& characters, const PopupTalkBox::Backgrounds& backgrounds) {
    double seconds = 0;
    for (const auto& [name, wanted] : characters) seconds = std::max(seconds, SetCharacter(wanted));
    for (const auto& [name, portrait] : OrderedMap(_shown))
        if (!characters.Has(name)) seconds = std::max(seconds, RemoveCharacter(name));
    for (const auto& [side, wanted] : backgrounds) seconds = std::max(seconds, SetCharacterBG(wanted));
    for (const auto& [side, picture] : OrderedMap(_shownPictures))
        if (!backgrounds.Has(side)) seconds = std::max(seconds, RemoveCharacterBG(side));
    return seconds;
}

// Portraits

double TalkPortraits::SetCharacter(const PopupTalkBox::CharacterInfo& wanted) {
    Portrait* portrait = _shown.Find(wanted.CharacterName);
    if (!portrait) return CreateCharacter(wanted, 0);
    if (IsLeft(portrait->positionIndex) != IsLeft(wanted.PoistionIndex))
        return CreateCharacter(wanted, RemoveCharacter(wanted.CharacterName));

    if (portrait->positionIndex != wanted.PoistionIndex) {
        portrait->frame->transform->SetParent(Anchor(wanted.PoistionIndex)->transform);
        Tween::MoveAnchored(*portrait->frame, {}, SLIDE_SECONDS);
    }
    if (portrait->isFocused != wanted.Focusing) portrait->sinceFocus = 0;
    Pose(*portrait, wanted);
    const float scale = wanted.Focusing ? 1 : NO_FOCUS_SCALE;
    Tween::Scale(*portrait->frame->transform, {scale, scale, 1}, SCALE_SECONDS).Ease(EEase::OUT_BACK);
    return SCALE_SECONDS;
}

double TalkPortraits::CreateCharacter(const PopupTalkBox::CharacterInfo& wanted, double delay) {
    const auto row = Statics::Instance().character.Get(wanted.CharacterName);
    const auto data = row ? BundleAsset<SkeletonData>(DIALOG_PICTURES, row->dialog_skeleton_data_name) : nullptr;
    if (!data) {
        Log::Error("The talk box has no portrait of " + wanted.CharacterName);
        return delay;
    }
    Portrait portrait;
    const auto frame = GameObject::Create(data->name, Anchor(wanted.PoistionIndex)->transform);
    portrait.frame = frame->AddComponent<RectTransform>();
    frame->AddComponent<Canvas>()->overridesSorting = true;
    const auto figure = GameObject::Create("Figure", frame->transform);
    figure->AddComponent<RectTransform>();
    portrait.figure = figure->AddComponent<Skeleton>();
    portrait.figure->SetData(data);

    // Figures are drawn facing left, and everybody looks to the middle.
    figure->transform->SetLocalScale({IsLeft(wanted.PoistionIndex) ? -FIGURE_SCALE : FIGURE_SCALE, FIGURE_SCALE, 1});
    frame->transform->SetLocalScale(wanted.Focusing ? 1 : NO_FOCUS_SCALE);
    portrait.frame->SetAnchoredPosition({0, CHARACTER_INIT_POSITION_VALUE});
    Tween::MoveAnchored(*portrait.frame, {}, RISE_SECONDS).Delay(delay);
    portrait.figure->color.a = 0;  // tall ones would show their heads below the box
    Tween::Fade(*portrait.figure, 1, RISE_SECONDS / 2).Delay(delay);
    Pose(_shown[wanted.CharacterName] = portrait, wanted);
    return delay + RISE_SECONDS;
}

double TalkPortraits::RemoveCharacter(const std::string& name) {
    const Portrait leaving = _shown[name];
    _shown.Remove(name);
    Tween::Kill(*leaving.frame);
    Tween::Fade(*leaving.figure, 0, RISE_SECONDS).Ease(EEase::IN_QUAD);
    Tween::MoveAnchored(*leaving.frame, {0, CHARACTER_INIT_POSITION_VALUE}, RISE_SECONDS)
        .Ease(EEase::IN_SINE)
        .OnComplete([frame = leaving.frame] { GameObject::Destroy(frame->gameObject); });
    return RISE_SECONDS;
}

// Those in focus stand in front, and of the others those nearer the edge.
void TalkPortraits::Pose(Portrait& portrait, const PopupTalkBox::CharacterInfo& wanted) {
    portrait.positionIndex = wanted.PoistionIndex;
    portrait.isFocused = wanted.Focusing;
    const auto popup = gameObject->GetComponentInParent<QorPopup>();
    Canvas& canvas = *portrait.frame->GetComponent<Canvas>();
    canvas.SetSortingLayer(popup->sortingLayerName());
    canvas.sortingOrder = popup->sortingOrder() + 5 - wanted.PoistionIndex % 5 +
                          (wanted.Focusing ? FOCUSING_CHARACTER_SORTING_ORDER : DEFAULT_CHARACTER_SORTING_ORDER);
    Tint(portrait, 0);

    if (portrait.figure->HasAnimation(wanted.AnimationName)) return portrait.figure->Play(wanted.AnimationName, true);
    Log::Error(Text::Format("Dialog 팝업의 {0} 캐릭터에 {1} 애니메이션이 없습니다.", wanted.CharacterName,
                            wanted.AnimationName));
}

void TalkPortraits::Update() {
    for (auto& [name, portrait] : _shown) Tint(portrait, float(Time::delta));
}

void TalkPortraits::Tint(Portrait& portrait, float seconds) {
    portrait.sinceFocus += seconds;
    const float change = Clamp01(portrait.sinceFocus / FOCUSING_TIME) / 2;
    const float light = portrait.isFocused ? 0.5f + change : 1 - change;
    portrait.figure->slotColor = {light, light, light, 1};
}

// Pictures

double TalkPortraits::SetCharacterBG(const PopupTalkBox::CharacterBGInfo& wanted) {
    const std::string* shown = _shownPictures.Find(wanted.Direction);
    if (shown && *shown == wanted.SpriteName) return 0;
    const double delay = shown ? RemoveCharacterBG(wanted.Direction) : 0;
    _shownPictures[wanted.Direction] = wanted.SpriteName;
    Tween::Pause(*_characterBGs[size_t(wanted.Direction)], delay).OnComplete([this, wanted] {
        CreateCharacterBG(wanted.Direction, wanted.SpriteName);
    });
    return delay + SLIDE_SECONDS;
}

void TalkPortraits::CreateCharacterBG(EDirection direction, const std::string& spriteName) {
    Image& picture = *_characterBGs[size_t(direction)];
    picture.sprite = BundleAsset<Sprite>(DIALOG_PICTURES, spriteName);
    if (!picture.sprite) return;
    Tween::Kill(*picture.gameObject);
    picture.GetRect().SetAnchoredPosition(_characterBGPositions[size_t(direction)]->AnchoredPosition());
    const Vector2 middle = _characterBGPositions[size_t(EDirection::CENTER)]->AnchoredPosition();
    Tween::MoveAnchored(picture.GetRect(), middle, SLIDE_SECONDS).Ease(EEase::OUT_BACK);
    picture.color.a = 0;
    Tween::Fade(picture, 1, SLIDE_SECONDS);
}

double TalkPortraits::RemoveCharacterBG(EDirection direction) {
    _shownPictures.Remove(direction);
    Image& picture = *_characterBGs[size_t(direction)];
    Tween::Kill(*picture.gameObject);
    const Vector2 side = _characterBGPositions[size_t(direction)]->AnchoredPosition();
    Tween::MoveAnchored(picture.GetRect(), side, RISE_SECONDS).Ease(EEase::OUT_SINE);
    Tween::Fade(picture, 0, RISE_SECONDS);
    return RISE_SECONDS;
}
