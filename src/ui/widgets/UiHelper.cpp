#include "ui/widgets/UiHelper.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "sound/SoundManager.h"

Routine UiHelper::Co_ChangePoint(Ref<Label> text, int prevPoint, int targetPoint, float jumpPower, int jumpNum,
                                 float duration, std::string sfxName, std::optional<std::string> strFormat) {
    const std::string format = strFormat.value_or("{0}");
    if (targetPoint != prevPoint) {
        Transform& place = *text->transform;
        if (jumpPower > 0) Tween::Jump(place, place.LocalPosition(), jumpPower, jumpNum, duration);
        if (!sfxName.empty()) SoundManager::Instance().PlaySFX(sfxName);
    }
    const double way = double(targetPoint) - prevPoint;
    for (double time = 0; time < duration;) {
        time += Time::delta;
        const double point = prevPoint + way * std::min(1.0, time / duration);
        text->SetText(Text::Format(format, Numbers::ToInt(std::ceil(point))));
        co_await NextFrame();
        if (!text) co_return;
    }
    text->SetText(Text::Format(format, targetPoint));
}

void UiHelper::SetOpen(Button& button, bool isOpen) {
    constexpr float SHUT = 0.4f;
    button.interactable = isOpen;
    button.gameObject->GetOrAddComponent<CanvasGroup>()->alpha = isOpen ? 1 : SHUT;
}

static float WidthOfIcon(const Ref<Image>& icon) {
    return icon ? icon->GetRect().Size().x * icon->transform->LocalScale().x : 0;
}

static float WidthOfText(const Ref<Label>& text) { return text ? text->PreferredSize().x : 0; }

template <class Control> static void MoveToX(const Ref<Control>& control, float x) {
    if (!control) return;
    const Vector3 place = control->transform->LocalPosition();
    control->transform->SetLocalPosition({x, place.y, place.z});
}

void UiHelper::FitIconTextPositionX(Ref<Image> icon, Ref<Label> text, float centerX, float gap) {
    const float iconWidth = WidthOfIcon(icon), textWidth = WidthOfText(text);
    if (iconWidth == 0) return MoveToX(text, centerX);
    if (textWidth == 0) return MoveToX(icon, centerX);
    MoveToX(icon, centerX - (textWidth + gap) / 2);
    MoveToX(text, centerX + (iconWidth + gap) / 2);
}
