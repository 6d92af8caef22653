#include "events/mission_event/PopupHalloween19Intro.h"

#include "app/LoadingManager.h"
#include "core/NetworkHelper.h"
#include "data/TimeManager.h"
#include "data/model/UserFlagExtension.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"

COMPONENT(PopupHalloween19Intro);

using ProjectExtensions::Locale;

void PopupHalloween19Intro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_confirm, TXT_title, TXT_content, TXT_remainTime);
}

void PopupHalloween19Intro::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_HALLOWEEN_INTRO_TITLE"));
    TXT_content->SetText(Locale("POPUP_HALLOWEEN_INTRO_CONTENT"));
    TXT_confirm->SetText(Locale("POPUP_HALLOWEEN_INTRO_CONFIRM"));
    StartRoutine(Co_Timer(GetParam<ServerStatics::PermanentEvent>("event")));
}

Routine PopupHalloween19Intro::Co_Timer(ServerStatics::PermanentEvent event) {
    for (TimeSpan left; (left = event.GetLeftTime()) > TimeSpan(); co_await Seconds(1))
        TXT_remainTime->SetText(TimeManager::GetRemainTimeString(left));
    isEvent = false;
    co_await NextFrame();
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
    TXT_confirm->SetText(Locale("EVENT_DONE"));
}

void PopupHalloween19Intro::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    if (BTN_close == &inButton || !isEvent) return Close();
    if (BTN_confirm != &inButton) return;
    const auto ride = [](bool) { LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::halloween_19); };
    if (NetworkHelper::IsOnline()) SimpleLoading::Show(3);  // offline no ride begins that would take it away
    Server::Instance().userflag_update(ride, UserFlagExtension::HALLOWEEN_TUTORIAL_19, "1", false);
}

void PopupHalloween19Intro::OnAndroidBackbutton() {
    if (!IsAnimating()) OnButtonEvent(*BTN_close);
}
