#include "account/settings/PopupCreator.h"

#include "account/SNS.h"
#include "core/ExtensionMethod.h"
#include "core/routines/WaitForSignal.h"
#include "data/statics/Statics.h"
#include "data/statics/texts/SettingCreator.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupCreator);

void PopupCreator::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("TXT_job_1", _credits[0].job);
    field("TXT_name_1", _credits[0].name);
    field("OBJ_space_1", _credits[1].space);
    field("TXT_job_2", _credits[1].job);
    field("TXT_name_2", _credits[1].name);
    field("OBJ_space_2", _credits[2].space);
    field("TXT_job_3", _credits[2].job);
    field("TXT_name_3", _credits[2].name);
    FIELDS(field, RT_CreatorGroup, IMG_tv, m_tv, spine_hand, spine_tv, BTN_close);
}

void PopupCreator::PrevOpen() {
    QorPopup::PrevOpen();
    spine_hand->timeScale = spine_tv->timeScale = 0;
    spine_hand->RequireEvent("press", "click");
    ClearScreen();
}

void PopupCreator::PostOpen() {
    QorPopup::PostOpen();
    _roll = StartRoutine(Co_Start());
}

void PopupCreator::PrevClose() {
    QorPopup::PrevClose();
    _roll.Stop();
}

void PopupCreator::OnButtonEvent(Button& button) {
    if (BTN_close == &button) Close();
}

Routine PopupCreator::Co_Start() {
    co_await Co_Play(spine_hand, "in");
    co_await Co_Click();
    co_await Co_Play(spine_tv, "on");

    std::vector<ServerStatics::SettingCreator> pages;
    for (const auto& [id, page] : Statics::Instance().setting_creator) pages.push_back(*page);
    for (size_t i = 0; i < pages.size(); ++i) {
        ShowPage(i, pages[i]);
        co_await Seconds(SECONDS_A_PAGE);
        co_await Co_Click();
        ClearScreen();
        co_await Co_Play(spine_tv, i + 1 == pages.size() ? "off" : "change");
    }

    co_await Co_Play(spine_hand, "out");
    co_await Seconds(SECONDS_BEFORE_CLOSING);
    Exit();
}

Routine PopupCreator::Co_Play(Ref<Skeleton> skeleton, std::string animation) {
    WaitForSignal ended;
    skeleton->timeScale = 1;
    skeleton->Play(animation, false, ended);
    co_await ended.Wait();
}

Routine PopupCreator::Co_Click() {
    WaitForSignal pressed;
    spine_hand->Play("click", false, {}, pressed);
    co_await pressed.Wait();
}

void PopupCreator::ShowPage(size_t index, const ServerStatics::SettingCreator& page) {
    IMG_tv->gameObject->SetActive(index < m_tv.size());
    if (index < m_tv.size()) IMG_tv->sprite = m_tv[index];
    ShowCredit(_credits[0], page.job1, page.name1);
    ShowCredit(_credits[1], page.job2, page.name2);
    ShowCredit(_credits[2], page.job3, page.name3);
    RT_CreatorGroup->Layout();
}

// A text of the table may also be a key.
void PopupCreator::ShowCredit(const Credit& credit, const std::string& job, const std::string& name) {
    using ExtensionMethod::IsNullOrEmpty;
    if (credit.space) {
        const bool isShown = !IsNullOrEmpty(job) && !IsNullOrEmpty(name);
        credit.space->SetActive(isShown);
        credit.job->gameObject->SetActive(isShown);
        credit.name->gameObject->SetActive(isShown);
    }
    const auto lines = [](const std::string& text) -> std::string {
        if (IsNullOrEmpty(text)) return "";
        return Text::Replace(ProjectExtensions::HasLocale(text) ? ProjectExtensions::Locale(text) : text, "\\n", "\n");
    };
    const SNS::User* me = SNS::me();
    const std::string player = me && !IsNullOrEmpty(me->nickname) ? Label::Plain(me->GetNickname()) : "";
    credit.job->SetText(lines(job));
    credit.name->SetText(Text::Replace(lines(name), "[user_name]", player));
}

void PopupCreator::ClearScreen() {
    IMG_tv->gameObject->SetActive(false);
    for (const Credit& credit : _credits) {
        credit.job->SetText("");
        credit.name->SetText("");
    }
}
