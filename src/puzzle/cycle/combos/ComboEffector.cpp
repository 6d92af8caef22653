/*
 * Picks the characters and sounds for a finished chain: 2 combos bring the first character, 3 the
 * second, and 4 or more all three. Init fetches the characters from the in-game interface, and
 * Show starts them. _isDisplaying stays set until the character chosen as last reports its end,
 * and turns away further calls until then.
 */
#include "puzzle/cycle/combos/ComboEffector.h"

#include "core/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/combos/ComboCharacterEffect.h"
#include "sound/SoundManager.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"

void ComboEffector::Init() {
    _isDisplaying = false;
    if (GameConfig::INGAME_MAP_EDITOR || !LayerManager::it().InGameUI()) return;
    const InGameUI& ui = *LayerManager::it().InGameUI();
    const auto bind = [](Ref<ComboCharacterEffect>& effect, const Ref<ComboCharacterEffect>& shown) {
        // A character that is already bound is neither replaced nor cleared by another Init; a new
        // one is cleared so that it starts out hidden.
        if (effect || !shown) return;
        effect = shown;
        effect->Clear();
    };
    bind(_tobbleEffect, ui.ComboTobbleEffect());
    bind(_quenbyEffect, ui.ComboQuenbyEffect());
    bind(_pibbotasticEffect, ui.ComboPibbosticEffect());
}

void ComboEffector::Clear() {
    // Clearing the characters drops their callbacks, so the flag has to be reset here or no later
    // combo would be shown.
    _isDisplaying = false;
    for (const Ref<ComboCharacterEffect>& effect : {_tobbleEffect, _quenbyEffect, _pibbotasticEffect})
        if (effect) effect->Clear();
}

void ComboEffector::Show(int comboCount) {
    if (comboCount < 2 || _isDisplaying || InGameItemManager::it().IsEffectDisplaying()) return;
    const bool hasAll = comboCount > 3;
    const Ref<ComboCharacterEffect>& last = hasAll            ? _pibbotasticEffect
                                            : comboCount == 3 ? _quenbyEffect
                                                              : _tobbleEffect;
    if (hasAll) {
        if (_tobbleEffect) _tobbleEffect->Show();
        if (_quenbyEffect) _quenbyEffect->Show();
    }
    // Only the callback of this character resets the flag, so without the character it must not be
    // set.
    if (last) {
        _isDisplaying = true;
        last->Show([this] { _isDisplaying = false; });
    }

    // The sounds don't depend on the characters being there. For 4 or more, both calls get false
    // and leave out their own word, as the third sound brings one for all.
    if (hasAll || comboCount == 2) PlayTobbleSound(!hasAll);
    if (hasAll || comboCount == 3) PlayQuenbySound(!hasAll);
    if (hasAll) PlayPibboSound();
}

// Delays are milliseconds

void ComboEffector::PlayTobbleSound(bool isOnlyTobble) {
    if (isOnlyTobble) SoundManager::Instance().PlaySFX("Combo_Wow");
    SoundManager::Instance().PlaySFX("Char_Tobble_Laugh", 500);
}

void ComboEffector::PlayQuenbySound(bool isOnlyQuenby) {
    if (isOnlyQuenby) SoundManager::Instance().PlaySFX("Combo_Cool");
    SoundManager::Instance().PlaySFX("Char_Quenby_Common", 700);
}

void ComboEffector::PlayPibboSound() { SoundManager::Instance().PlaySFX("Combo_Pibbotastic"); }
