/*
 * Plays the show animation on the character, its word and its bubble together, then hides the
 * object and reports back once the character or the word is through. The bubble never ends the
 * show.
 */
#include "puzzle/cycle/combos/ComboCharacterEffect.h"

#include <utility>

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(ComboCharacterEffect);

void ComboCharacterEffect::Describe(Fields& field) { FIELDS(field, _skeleton, _textSkeleton, _bubbleSkeleton); }

void ComboCharacterEffect::Show(std::function<void()> onShown) {
    _callback = std::move(onShown);
    gameObject->SetActive(true);
    if (_bubbleSkeleton) _bubbleSkeleton->Play(LABEL_NAME_SHOW);
    for (const Ref<Skeleton>& skeleton : {_skeleton, _textSkeleton}) {
        if (!skeleton) continue;
        skeleton->Clear();
        skeleton->OnComplete(*this, [this](const std::string& animation) {
            if (animation == LABEL_NAME_SHOW) OnShown();
        });
        skeleton->Play(LABEL_NAME_SHOW);
    }
}

void ComboCharacterEffect::OnShown() {
    gameObject->SetActive(false);
    // The callback is taken out before it runs, so the second skeleton to finish can't call it
    // again, and a new Show from inside it keeps its own.
    if (const auto callback = std::exchange(_callback, nullptr)) callback();
}

void ComboCharacterEffect::Hide() {
    if (_skeleton) _skeleton->Play("");
}

void ComboCharacterEffect::Clear() {
    gameObject->SetActive(false);
    // The waiting callback is dropped without a call, so whoever clears must reset its own state.
    _callback = nullptr;
}
