#include "stage/tutorials/InGameTutoCharacterController.h"

#include "engine/templates/Template.h"
#include "stage/tutorials/InGameTutoCharacter.h"

static std::string GetTemplatePath(EInGameTutoCharacterType type) {
    const std::string folder = "Prefabs/Ingame/UI/Tutorial/Characters/";
    switch (type) {
        case EInGameTutoCharacterType::FROM_ASSET_BUNDLE: return folder + "Empty";
        case EInGameTutoCharacterType::PIBBO: return folder + "Pibbo";
        case EInGameTutoCharacterType::QUENBY: return folder + "Quenby";
        case EInGameTutoCharacterType::TAMSIN: return folder + "Tamsin";
        case EInGameTutoCharacterType::TAMSIN_CHEMISTRY: return folder + "TamsinChemistry";
        case EInGameTutoCharacterType::WENDEL: return folder + "Wendel";
        default: return folder + "Tobble";
    }
}

Ref<InGameTutoCharacter> InGameTutoCharacterController::CharacterFor(const InGameTutoCharacterData& data) {
    const std::string path = GetTemplatePath(data.type);
    Ref<InGameTutoCharacter>& character = _characters[data.name.empty() ? path : data.name];
    const bool isNew = !character;
    if (isNew) character = Template::LoadFor<InGameTutoCharacter>(path)->Instantiate<InGameTutoCharacter>();
    if (isNew && data.IsInAssetBundle()) character->InitWithAssetBundle(data);
    else character->InitData(data);
    return character;
}

void InGameTutoCharacterController::Show(const InGameTutoCharacterData& data) {
    _currentCharacter = CharacterFor(data);
    _currentCharacter->Show();
}

void InGameTutoCharacterController::Hide() {
    if (_currentCharacter) _currentCharacter->Hide();
}

bool InGameTutoCharacterController::HasMovingCharacter() const {
    return _currentCharacter && _currentCharacter->IsMoving();
}

void InGameTutoCharacterController::Dismiss() {
    for (const auto& [key, character] : _characters)
        if (character) character->Hide([object = character->gameObject] { GameObject::Destroy(object); });
    _currentCharacter = nullptr;
    _characters.Clear();
}

void InGameTutoCharacterController::Clear() {
    for (const auto& [key, character] : _characters)
        if (character) GameObject::Destroy(character->gameObject);
    _characters.Clear();
}
