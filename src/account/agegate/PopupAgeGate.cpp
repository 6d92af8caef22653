#include "account/agegate/PopupAgeGate.h"

#include "account/agegate/AgeGateManager.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "locale/ProjectExtensions.h"
#include "world/WorldMapManager.h"

static constexpr const char* REASONS[] = {"AGE_GATE_REASON_ADVERT", "AGE_GATE_REASON_SHARING",
                                          "AGE_GATE_REASON_ACCOUNT"};

void PopupAgeGate::CheckProcess(EReason reason, std::function<void(bool)> onChecked) {
    const std::string markets =
        ExtensionMethod::Get(Statics::Instance().systems, ESystem::AGE_GATE_ENABLE_MARKET, "google,ios");
    if (!Text::Contains(markets, "google")) return onChecked(true);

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
    const AgeGateManager& gate = AgeGateManager::Instance();
    return gate.IsPassed() && gate.Age() < gate.BasisAge();
}

bool PopupAgeGate::IsOverBasisAge() { return AgeGateManager::Instance().IsPassed() && !IsUnderBasisAge(); }

void PopupAgeGate::ShowSoYoung(SimplePopup::Callback callback) {
    SimplePopup::Alert(ProjectExtensions::Locale("POPUP_SO_YOUNG"), std::move(callback));
}
