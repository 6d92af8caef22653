/*
 * Fills the race popup with the points of each power and runs its machine. PrepareRace sets the
 * labels and a frozen machine, PostOpen lets it move and hits it once, and later taps arrive
 * through OnOwnButton. Both ways lead to HitMachine, where isSpineAnimation keeps a tap from
 * interrupting a hit.
 */
#include "events/punch/PopupPunch.h"

#include "assets/loaders/BundleAsset.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/punch/Punch.h"
#include "events/shared/races/RaceLeaders.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupAttribute.h"

using EventHelper::Punch;

POPUP(PopupPunch, "Event/Punch", PopupAttribute::NO_BARS);

void PopupPunch::Describe(Fields& field) {
    RacePopup::Describe(field);
    FIELDS(field, BTN_spine, TXT_score1, TXT_score2, TXT_score3, TXT_score4, m_spine);
}

EventHelper::Standing PopupPunch::ReplaceSeen(EventHelper::Standing now) { return ReplaceFromSecondLook(SEEN, now); }

void PopupPunch::PrepareRace() {
    const Ref<Label> scores[] = {TXT_score1, TXT_score2, TXT_score3, TXT_score4};
    // Needs one label for each power from 0 to MAX_POWER, so a higher maximum needs more labels in
    // the array.
    for (int power = 0; power <= Punch::MAX_POWER; ++power)
        scores[power]->SetText(Text::From(Punch::It().GetScoreTable(power)));
    m_spine->SetData(BundleAsset<SkeletonData>(Punch::It().ASSETBUNDLE_KEY(), "UI_SMASHHANDS_POPUP_SkeletonData"));
    m_spine->timeScale = 0;  // until the popup has opened
    m_spine->Play("idle1", true);
}

void PopupPunch::PostOpen() {
    RacePopup::PostOpen();
    // HitMachine reads the race from e. Without one the machine stays frozen.
    if (!e) return;
    m_spine->timeScale = 1;
    HitMachine(leaders->HasClimbed());  // silently then, for the player's entrance
}

void PopupPunch::OnOwnButton(Button& button) {
    // A tap during a hit is dropped, not queued; the flag falls when the start animation ends.
    if (BTN_spine == &button && !isSpineAnimation) HitMachine(false);
}

void PopupPunch::HitMachine(bool isSilent) {
    isSpineAnimation = true;
    if (!isSilent) SoundManager::Instance().PlaySFX("Smash_Machine");
    const int power = Punch::It().GetPower(e->subevent_id);
    // The names run ahead of the power: power 0 plays "start1" and then loops "idle2", power 3
    // plays "start4" and then "idle5".
    m_spine->Play("start" + Text::From(power + 1), false, [this, power](const std::string&) {
        isSpineAnimation = false;
        m_spine->Play("idle" + Text::From(power + 2), true);
    });
}
