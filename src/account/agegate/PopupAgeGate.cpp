/*
 * Decides whether a feature with an age limit may go on. CheckProcess lets everybody pass where
 * the check is switched off, answers at once when the age is known, and otherwise shows the popup
 * first and judges the age afterwards.
 */
#include "account/agegate/PopupAgeGate.h"

#include "account/agegate/AgeGateManager.h"
#include "data/statics/Setting.h"
#include "locale/ProjectExtensions.h"
#include "world/WorldMapManager.h"

// Indexed by the number of EReason, so the order must match that enum: ACCOUNT is 2 and takes the
// third key.
static constexpr const char* REASONS[] = {"AGE_GATE_REASON_ADVERT", "AGE_GATE_REASON_SHARING",
                                          "AGE_GATE_REASON_ACCOUNT"};

// Players are asked for their age if this names "google"
static constexpr Setting AGE_GATE_ENABLE_MARKET{"age_gate_enable_market", "google,ios"};

void PopupAgeGate::CheckProcess(EReason reason, std::function<void(bool)> onChecked) {
    const std::string markets = AGE_GATE_ENABLE_MARKET();
    if (!Text::Contains(markets, "google")) return onChecked(true);

    // Holds its own copy of onChecked, since it may run only after the popup has closed.
    const auto answerByAge = [onChecked] {
        if (IsUnderBasisAge()) ShowSoYoung({});
        onChecked(IsOverBasisAge());
    };
    if (AgeGateManager::Instance().IsPassed()) return answerByAge();
    AgeGateManager::Instance().SetReason(ProjectExtensions::Locale(REASONS[int(reason)]));
    AgeGateManager::Instance().ShowPopup([onChecked, answerByAge](bool wasShown) {
        if (!wasShown) return onChecked(false);
        if (const auto map = WorldMapManager::Instance()) map->SetADs();  // a child is offered no adverts
        answerByAge();
    });
}

bool PopupAgeGate::IsUnderBasisAge() {
    // Someone exactly as old as the basis age is not under it.
    const AgeGateManager& gate = AgeGateManager::Instance();
    return gate.IsPassed() && gate.Age() < gate.BasisAge();
}

bool PopupAgeGate::IsOverBasisAge() { return AgeGateManager::Instance().IsPassed() && !IsUnderBasisAge(); }

void PopupAgeGate::ShowSoYoung(SimplePopup::Callback callback) {
    SimplePopup::Alert(ProjectExtensions::Locale("POPUP_SO_YOUNG"), std::move(callback));
}
