#include "engine/interface/Label.h"
#include "engine/templates/Template.h"
#include "events/hero/Hero.h"
#include "events/hero/HeroStart.h"
#include "events/hero/InGameChampsTobbleController.h"
#include "stage/events/InGameEventManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameStart.h"

// The champion around a stage

namespace EventHelper {

bool Hero::ActsInStage() const { return IsGaugeFull() || IsTested(); }

void Hero::OnStageStarted() { IsUsingGauge = IsGaugeFull(); }

Owned<InGameEventController> Hero::MakeStageController() const { return MakeOwned<InGameChampsTobbleController>(); }

Routine Hero::Co_EnterStage(Ref<InGameInitialMotionHandler>) {
    constexpr float SECONDS = 0.5f;
    InGameEventManager& events = InGameEventManager::it();
    if (!events.IsRunningEvent(EVENT_ID)) co_return;
    if (auto* champion = events.ControllerOf<InGameChampsTobbleController>()) champion->DisplayComingIn();
    co_await Seconds(SECONDS);
}

bool Hero::WarnBeforeLeaving(PopupInGameExit& popup) {
    if (!RoundOfStage()) return false;
    popup.Warn("Prefabs/UI/Event/StakeChampion");
    return true;
}

void Hero::OnStartPopup(PopupInGameStart& popup) {
    if (!IsActive()) return;
    const auto showCaption = [caption = popup.VisibleStartCaption()](bool isShown) {
        if (caption) caption->SetEnabled(isShown);
    };
    Template::LoadFor<HeroStart>("Prefabs/UI/Popup/Event/Hero/HeroStart")
        ->Instantiate<HeroStart>(popup.VisibleStartButton().transform)
        ->Init([=] { showCaption(false); }, [=] { showCaption(true); });
}

}  // namespace EventHelper
