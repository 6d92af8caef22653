#include "tools/PopupPretendAdvert.h"

#include <cmath>

#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupPretendAdvert);

void PopupPretendAdvert::PrevOpen() {
    QorPopup::PrevOpen();
    report(Adverts::EEvent::OPENED);
    report(Adverts::EEvent::STARTED);
    StartRoutine(Co_Run());
}

Routine PopupPretendAdvert::Co_Run() {
    TXT_desc->SetText(ProjectExtensions::Locale("PRETEND_ADVERT_RUNNING"));
    const Vector2 full = IMG_gauge->GetRect().Size();
    for (float watched = 0; watched < LENGTH; watched += Time::delta) {
        IMG_gauge->GetRect().SetSize({std::lerp(full.y, full.x, watched / LENGTH), full.y});
        TXT_seconds->SetText(Text::From(int(std::ceil(LENGTH - watched))));
        co_await NextFrame();
        if (IsClosed()) co_return;
    }
    report(Adverts::EEvent::REWARDED);
    TXT_desc->SetText(ProjectExtensions::Locale("PRETEND_ADVERT_WATCHED"));
    OBJ_running->SetActive(false);
    BTN_confirm->gameObject->SetActive(true);
}

void PopupPretendAdvert::OnDestroy() {
    QorPopup::OnDestroy();
    if (report) report(Adverts::EEvent::CLOSED);
}

void PopupPretendAdvert::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_running, IMG_gauge, TXT_desc, TXT_seconds, BTN_close, BTN_confirm);
}
