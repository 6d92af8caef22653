#include "stage/display/InGameTopUI.h"

#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"
#include "stage/display/InGameTopCashUI.h"
#include "stage/display/InGameTopStarUI.h"

COMPONENT(InGameTopUI);

void InGameTopUI::Describe(Fields& field) {
    FIELDS(field, _cashIcon, _starIcon, _heartUiParent, _cashUiParent, _cashUI, _starUI);
}

void InGameTopUI::SlideTo(float y) {
    const auto rect = GetComponent<RectTransform>();
    Tween::MoveAnchored(*rect, {rect->AnchoredPosition().x, y}, SLIDE_TIME);
}

void InGameTopUI::Show(bool cash, bool star) {
    const auto rect = GetComponent<RectTransform>();
    rect->SetAnchoredPosition({rect->AnchoredPosition().x, HIDDEN_POS_Y});
    SlideTo(0);
    gameObject->SetActive(true);
    _cashUI->gameObject->SetActive(cash);
    _starUI->gameObject->SetActive(star);

    const float notch = QORCommon::IsNotchScreen() ? GameConfig::NOTCH_SCREEN_X_DELTA : 0;
    const float y = _heartUiParent->AnchoredPosition().y;
    _heartUiParent->SetAnchoredPosition({FIRST_BAR_X + notch, y});
    _cashUiParent->SetAnchoredPosition({SECOND_BAR_X + notch, y});
}

void InGameTopUI::SlideOut() { SlideTo(HIDDEN_POS_Y); }

void InGameTopUI::SetCashCount(int count) { _cashUI->SetCount(count); }
void InGameTopUI::SetStarCount(int count) { _starUI->SetCount(count); }

void InGameTopUI::UpdateUI(bool cash, bool star) {
    SoundManager::Instance().PlaySFX("Result_Gauge");
    if (cash) _cashUI->UpdateCount();
    if (star) _starUI->UpdateCount();
}
