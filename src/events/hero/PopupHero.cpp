#include "events/hero/PopupHero.h"

#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/hero/HurdleRun.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupHero, "Event/Hero", PopupAttribute::NO_BARS);

void PopupHero::Describe(Fields& field) {
    RacePopup::Describe(field);
    FIELDS(field, RT_leftProgress, RT_leftDone, RT_done);
}

// Each race begins with the first hurdle.
EventHelper::Standing PopupHero::ReplaceSeen(EventHelper::Standing now) {
    if (!SEEN.isOfRace.In(e->subevent_id).Get()) ELOCAL_DATA_KEY::HERO_HURDLE_INDEX.Set(0);
    return ReplaceFromSecondLook(SEEN, now);
}

void PopupHero::PrepareRace() { RT_leftProgress->Prepare(); }

void PopupHero::PostOpen() {
    RacePopup::PostOpen();
    if (e) RT_leftProgress->Run(curPhase == E_PHASE::playing);
}

void PopupHero::ChangePhase(E_PHASE phase) {
    RacePopup::ChangePhase(phase);
    SetupLeftUI(phase != E_PHASE::playing);
}

void PopupHero::SetupLeftUI(bool isEventDone) {
    if (RT_leftDone->IsActive() == isEventDone) return;
    RT_leftProgress->gameObject->SetActive(!isEventDone);
    RT_leftDone->SetActive(isEventDone);
    if (!isEventDone) return;
    static constexpr Vector2 CURTAIN{400, 252};
    RT_done->SetSize({0, CURTAIN.y});
    Tween::Size(*RT_done, CURTAIN, 1).Ease(EEase::OUT_BOUNCE);
}
