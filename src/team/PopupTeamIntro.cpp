#include "team/PopupTeamIntro.h"

#include "data/TimeManager.h"
#include "data/model/UserFlagExtension.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "team/PopupTeamHome.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

COMPONENT(PopupTeamIntro);

void PopupTeamIntro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_content1, TXT_content2, RT_content, BTN_confirm, BTN_close);
}

void PopupTeamIntro::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    TXT_content1->SetText(Locale("POPUP_TEAM_INTRO_CONTENT1"));
    TXT_content2->SetText(Locale("POPUP_TEAM_INTRO_CONTENT2"));
}

// As high as both texts and the space around them.
void PopupTeamIntro::PostOpen() {
    QorPopup::PostOpen();
    const auto first = TXT_content1->GetComponent<RectTransform>();
    const float texts = first->Size().y + TXT_content2->GetComponent<RectTransform>()->Size().y;
    RT_content->SetSize({RT_content->Size().x, texts - 2 * first->AnchoredPosition().y});
}

void PopupTeamIntro::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_confirm == &button) Agree();
}

void PopupTeamIntro::Agree() {
    UserFlagExtension::TEAM_POLICY_AGREE.Set(Text::From(Numbers::ToLong(TimeManager::GetUnixTimeStampServerNow())));
    Close();
    PopupManager::Instance().Show<PopupTeamHome>();
}
