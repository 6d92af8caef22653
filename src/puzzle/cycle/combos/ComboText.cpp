/*
 * Runs the life of one pooled combo number as a routine: it is placed in the effect layer, rises,
 * tells its caller when it begins to fade, and goes back to the pool. A count of 1 takes the same
 * path and calls back too, but without text, particles or fade-in.
 */
#include "puzzle/cycle/combos/ComboText.h"

#include <string>

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/ComboMatchManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"

COMPONENT(ComboText);

void ComboText::Describe(Fields& field) {
    FIELDS(field, _txtCount, _countLeftImage, _countRightImage, _comboImage, _particleObject);
}

void ComboText::DisplayCombo(Vector2 position, int count, OnFading onFading) {
    gameObject->SetActive(true);
    StartRoutine(Co_DisplayaCombo(position, count, std::move(onFading)));
}

Routine ComboText::Co_DisplayaCombo(Vector2 position, int count, OnFading onFading) {
    static constexpr float SECONDS_TO_RISE = 1;
    const bool isCombo = count > 1;  // the first one only sends its energy off
    if (_txtCount) _txtCount->SetText(isCombo ? std::to_string(count) : "");
    transform->SetParent(LayerManager::it().EffectLayer()->CanvasEffectLayer().Get(), Transform::EKeep::LOCAL);
    if (_particleObject) _particleObject->SetActive(isCombo);
    SetScale(count);
    // The place is set after the change of parent, which keeps only the local values and could
    // move a place set earlier.
    transform->SetPosition({position.x, position.y, float(-count)});

    if (isCombo) Fade(1, TIME_FOR_FADE_IN);
    // A count of 3 rises 60 + 15 = 75 units.
    const float height = DEFAULT_MOVE_POS_DIFF + 5 * float(count);
    Tween::Move(*transform, {position.x, position.y + height, float(-count)}, SECONDS_TO_RISE).Ease(EEase::OUT_BACK);
    // The wait is as long as the rise, so onFading gets the place at the top, while the text is
    // still to fade out.
    co_await Seconds(SECONDS_TO_RISE);

    Fade(0, TIME_FOR_FADE_OUT);
    if (onFading) onFading(transform->Position());
    co_await Seconds(TIME_FOR_FADE_OUT);

    // The manager has to let go of the text before Clear returns it to the pool, from where it can
    // be given out for another combo.
    ComboMatchManager::it().RemoveActiveComboText(this);
    Clear();
}

void ComboText::Fade(float alpha, float seconds) {
    // Images and the label are turned into Ref<Graphic> so that one list can hold them; parts that
    // aren't set are skipped.
    for (const Ref<Graphic>& part : {Ref<Graphic>(_countLeftImage), Ref<Graphic>(_countRightImage),
                                     Ref<Graphic>(_comboImage), Ref<Graphic>(_txtCount)})
        if (part) Tween::Fade(*part, alpha, seconds);
}

void ComboText::SetScale(int count) { transform->SetLocalScale(count == 1 ? 0.7f : count == 2 ? 0.85f : 1); }

void ComboText::Clear() {
    // Tweens are killed before the text goes to the pool, since one still running would act on its
    // next use. The push stays last, when the object is already switched off.
    Tween::Kill(*gameObject);
    for (const Ref<Image>& image : {_countLeftImage, _countRightImage, _comboImage})
        if (image) Tween::Kill(*image);
    if (_particleObject) _particleObject->SetActive(false);
    gameObject->SetActive(false);
    InGameObjectPoolManager::it().GaugeEnergyFactory().PushComboText(this);
}
