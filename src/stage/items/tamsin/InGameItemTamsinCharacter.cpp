#include "stage/items/tamsin/InGameItemTamsinCharacter.h"

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"

static const bool knowsInGameItemTamsinCharacter =
    ComponentClasses::Add<InGameItemTamsinCharacter>("InGameItemTamsinCharacter");

void InGameItemTamsinCharacter::Describe(Fields& field) { field("skeleton", _skeleton); }

void InGameItemTamsinCharacter::Init() {
    _skeleton->RequireEvent(THROW_EVENT, LABEL_NAME_EXPLODE);
    Clear();
}

// The player may move again before the board has come to rest.
void InGameItemTamsinCharacter::Show() {
    if (gameObject->IsActiveSelf()) return;
    gameObject->SetActive(true);
    _skeleton->Play(LABEL_NAME_IN);
    _skeleton->Queue(LABEL_NAME_IDLE, true);
    SoundManager::Instance().PlaySFX("Item_Tamsin_Support_In");
}

void InGameItemTamsinCharacter::Activate(std::function<void()> onThrow, std::function<void()> onGone) {
    gameObject->SetActive(true);
    const auto leave = [this, onGone](const std::string&) {
        Hide();
        onGone();
    };
    _skeleton->Play(LABEL_NAME_EXPLODE, false, leave, [onThrow](const std::string& event) {
        if (event == THROW_EVENT) onThrow();
    });
    SoundManager::Instance().PlaySFX("Item_Tamsin_Support_Active");
}

void InGameItemTamsinCharacter::Hide() { gameObject->SetActive(false); }

void InGameItemTamsinCharacter::Clear() {
    Hide();
    _skeleton->Clear();
}

Vector2 InGameItemTamsinCharacter::GetSummonItemPosition() const { return _skeleton->BonePosition("hand"); }
