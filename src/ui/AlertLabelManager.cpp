#include "ui/AlertLabelManager.h"

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/GameObject.h"

AlertLabelManager& AlertLabelManager::it() { return Single<AlertLabelManager>(); }

void AlertLabelManager::ShowAlert(const std::string& text) {
    if (!_labelText) {
        const auto found = GameObject::Find("AlertLabel");
        _labelText = found ? found->GetComponent<Label>() : nullptr;
        if (!_labelText) return Log::Warning("No AlertLabel here for: " + text);
        _textColor = _labelText->color;
    }
    _labelText->SetText(text);
    Tween::Kill(*_labelText);
    _labelText->color = _textColor.WithAlpha(1);
    Tween::Fade(*_labelText, 0, SECONDS).Ease(EEase::LINEAR);
}
