#include "stage/tutorials/Afterimage.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "stage/tutorials/TutorialDepth.h"

COMPONENT(Afterimage);

void Afterimage::LeaveOf(const std::vector<Ref<GameObject>>& controls, Transform& layer) {
    constexpr double FADE_TIME = 0.2;
    const auto picture = controls.empty() ? nullptr : Screen::KeepPicture();
    if (!picture) return;
    const Ref<GameObject> object = GameObject::Create("Afterimage", &layer);
    object->AddComponent<Afterimage>()->Show(*picture, controls);
    TutorialDepth::Lift(*object, TutorialDepth::LIFTED_CONTROL);
    Tween::Fade(*object->AddComponent<CanvasGroup>(), 0, FADE_TIME).OnComplete([object] {
        GameObject::Destroy(object);
    });
}

void Afterimage::Show(Texture& picture, const std::vector<Ref<GameObject>>& controls) {
    constexpr float RIM = 12;  // of shadows and signs, in units
    _picture = &picture;
    const Camera& camera = *Camera::Main();
    const Rect whole{0, 0, float(picture.Width()), float(picture.Height())};
    for (const auto& control : controls) {
        const Rect place = control->GetComponent<RectTransform>()->WorldRect();
        const Vector2 low = camera.WorldToScreen({place.x - RIM, place.y - RIM});
        const Vector2 high = camera.WorldToScreen({place.Right() + RIM, place.Top() + RIM});
        const float left = std::clamp(std::round(low.x), 0.f, whole.width);
        const float right = std::clamp(std::round(high.x), 0.f, whole.width);
        const float bottom = std::clamp(std::round(low.y), 0.f, whole.height);
        const float top = std::clamp(std::round(high.y), 0.f, whole.height);
        if (right <= left || top <= bottom) continue;

        _parts.push_back(Sprite::Create(_picture, {left, bottom, right - left, top - bottom}));
        const auto part = GameObject::Create("Part", transform);
        const auto image = part->AddComponent<Image>();
        image->sprite = _parts.back();
        image->takesTouches = false;
        const Vector3 from = camera.ScreenToWorld({left, bottom}), to = camera.ScreenToWorld({right, top});
        const Vector3 corner = transform->LocalPoint(from), size = transform->LocalPoint(to) - corner;
        part->transform->SetLocalPosition({corner.x + size.x / 2, corner.y + size.y / 2, 0});
        part->GetComponent<RectTransform>()->SetSize({size.x, size.y});
    }
}

void Afterimage::OnDestroy() {
    for (const auto& part : _parts) Resources::Unload(part);
    if (_picture) Resources::Unload(_picture);
}
