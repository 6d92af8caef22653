#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"

#include <algorithm>

#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/cycle/combos/ComboText.h"

void GaugeEnergyFactory::Init(Ref<Transform> container) {
    _container = container;
    std::erase(_comboTexts, nullptr);
    while (int(_comboTexts.size()) <= PRELOAD_COUNT) {
        const Ref<ComboText> text = CreateComboText();
        if (!text) return;
        _comboTexts.push_back(text);
    }
}

Ref<ComboText> GaugeEnergyFactory::CreateComboText() const {
    const Ref<ComboText> text = Template::LoadFor<ComboText>(COMBO_TEXT_PATH)->Instantiate<ComboText>(_container.Get());
    if (text) text->gameObject->SetActive(false);
    return text;
}

Ref<ComboText> GaugeEnergyFactory::GetComboText() {
    while (!_comboTexts.empty()) {
        const Ref<ComboText> text = _comboTexts.back();
        _comboTexts.pop_back();
        if (text) return text;
    }
    return CreateComboText();
}

void GaugeEnergyFactory::PushComboText(Ref<ComboText> text) {
    if (!text || std::ranges::find(_comboTexts, text) != _comboTexts.end()) return;
    if (InGameManagerHandler::it().DestroyRequired()) return GameObject::Destroy(text->gameObject);
    text->transform->SetParent(_container.Get(), Transform::EKeep::LOCAL);
    _comboTexts.push_back(text);
}

void GaugeEnergyFactory::ReleasePool() {
    const InGameManagerHandler& handler = InGameManagerHandler::it();
    const size_t kept = !handler.DestroyRequired() ? _comboTexts.size() : handler.RemoveAll() ? 0 : PRELOAD_COUNT;
    while (_comboTexts.size() > kept) {
        if (_comboTexts.back()) GameObject::Destroy(_comboTexts.back()->gameObject);
        _comboTexts.pop_back();
    }
}
