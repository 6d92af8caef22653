#include "ui/widgets/TouchAlert.h"

#include "engine/drawing/Camera.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"

COMPONENT(TouchAlert);

void TouchAlert::Awake() { Stop(); }

bool TouchAlert::Play(std::string_view animation) {
    if (_locales.empty() || !Play(ProjectExtensions::Locale(_locales[_index % _locales.size()]), animation))
        return false;
    _index = (_index + 1) % _locales.size();
    return true;
}

bool TouchAlert::Play(const std::string& text, std::string_view animation) {
    if (IsPlaying()) return false;
    gameObject->SetActive(true);
    _animator->Play(animation);
    _text->SetText(text);
    return true;
}

bool TouchAlert::IsPlaying() const {
    const float time = _animator->NormalizedTime();
    return gameObject->IsActive() && time > 0 && time < 1;
}

void TouchAlert::Stop() { gameObject->SetActive(false); }

void TouchAlert::Reset() {
    _index = 0;
    Stop();
}

void TouchAlert::SetPosition(Vector3 screenPosition) {
    const auto camera = _camera ? _camera : Camera::Main();
    if (camera) transform->SetPosition(camera->ScreenToWorld(screenPosition));
}

void TouchAlert::Describe(Fields& field) { FIELDS(field, _animator, _text, _locales, _camera); }
