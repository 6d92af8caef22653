#include "tools/PopupSamples.h"

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "shop/PopupHeartShop.h"
#include "stage/popups/PopupInGameLoseFerrow.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupSamples);

void PopupSamples::Describe(Fields& field) {
    FIELDS(field, BTN_alert, BTN_question, BTN_stack, BTN_reserved, BTN_toast, BTN_loading);
}

void PopupSamples::Start() { IndicatorUI::CreateInstance(); }

void PopupSamples::OnButtonEvent(Button& button) {
    const auto toast = [](const char* text) { return [text] { IndicatorUI::Show(text, {}, 1.5f); }; };
    if (BTN_alert == &button) {
        SimplePopup::Alert("The oven is hot.\nYour cake will be ready in a minute.", toast("Thank you for waiting!"));
    } else if (BTN_question == &button) {
        SimplePopup::Alert_YesNo("Do you want to leave the kitchen?", toast("See you soon!"), toast("Good choice!"),
                                 "Leave");
    } else if (BTN_stack == &button) {
        PopupManager::Instance().Show<PopupInGameLoseFerrow>();
        PopupManager::Instance().Show<PopupHeartShop>();
        SimplePopup::Alert("The third of three");
    } else if (BTN_reserved == &button) {
        SimplePopup::Alert("Something else waits behind this.");
        SimplePopup::ConfirmReserved("Here it is. Did you see it coming?");
    } else if (BTN_toast == &button) {
        IndicatorUI::Show(IndicatorText::INDICATOR_BUY_COMPLETE,
                          {{IndicatorParam::item_name, "Apple pie"}, {IndicatorParam::item_count, "3"}}, 1.5f);
    } else if (BTN_loading == &button) {
        StartRoutine(Co_Load());
    }
}

Routine PopupSamples::Co_Load() {
    const auto waiting = SimpleLoading::Show(0.75f);
    co_await Seconds(3);
}
