#include "tools/PopupPretendStore.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "tools/PretendStore.h"
#include "ui/popup/FinalButton.h"

COMPONENT(PopupPretendStore);

void PopupPretendStore::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_product->SetText(ProjectExtensions::Locale(GetParam<std::string>(EParam::TITLE)));
    TXT_price->SetText(GetParam<std::string>(EParam::PRICE));
    FinalButton::Declare(*BTN_buy, [this] { Answer(PretendStore::EOutcome::BUY); });
}

void PopupPretendStore::OnButtonEvent(Button& button) {
    using enum PretendStore::EOutcome;
    if (BTN_close == &button || BTN_cancel == &button) Close();
    const std::pair<Ref<Button>, PretendStore::EOutcome> outcomes[] = {
        {BTN_fail, FAIL}, {BTN_lose, LOSE_ANSWER}, {BTN_forge, FORGE}};
    for (const auto& [control, outcome] : outcomes)
        if (control == &button) Answer(outcome);
}

void PopupPretendStore::Answer(PretendStore::EOutcome outcome) {
    SetParam(EParam::OUTCOME, outcome);
    Close();
}

void PopupPretendStore::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_cancel, BTN_buy, BTN_fail, BTN_lose, BTN_forge, TXT_product, TXT_price);
}
