#include "events/quillon/UIGridButtonQuillon.h"

#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/quillon/QuestDisplay.h"
#include "events/quillon/Quillon.h"
#include "stage/display/grid/UIGridButtonParent.h"

using EventHelper::Quillon;

COMPONENT(UIGridButtonQuillon);

void UIGridButtonQuillon::Describe(Fields& field) {
    FIELDS(field, IMG_questIcon, IMG_questOptionIcon, TXT_questTitle, RT_balloon);
}

void UIGridButtonQuillon::OnEnable() {
    sequence.Kill();
    RT_balloon->SetLocalScale(0);
}

void UIGridButtonQuillon::StartGridButton(UIGridButtonParent& row) {
    UIGridButtonBase::StartGridButton(row);
    _run = Quillon::It().IsOfflineMode() ? nullptr : Quillon::It().RoundToShow();
    if (_run) UpdateInfo();
    else remainTime = -1;
}

void UIGridButtonQuillon::UpdateInfo() {
    if (!gameObject->IsActiveSelf() || !_run) return;
    const double left = _run->GetLeftTime().TotalSeconds();
    const bool hasQuests = left >= 0 && !Quillon::It().IsBatteryFull() && !Quillon::It().IsOfflineMode();
    remainTime = hasQuests ? int(left) : -1;
}

void UIGridButtonQuillon::OnButtonEvent(Button& button) {
    UIGridButtonBase::OnButtonEvent(button);
    const ServerStatics::QuillonQuest* quest = Quillon::It().CurrentQuest();
    if (!parent->SettingBtnTouchable() || sequence || !quest) return;
    TXT_questTitle->SetText(QuestDisplay::TitleOf(*quest));
    QuestDisplay::ShowIcons(*quest, *IMG_questIcon, *IMG_questOptionIcon, ICON_Y);
    sequence = Tween::Sequence({Tween::Scale(*RT_balloon, {1, 1, 1}, POP_TIME), Tween::Pause(*this, READING_TIME),
                                Tween::Scale(*RT_balloon, {0, 0, 0}, POP_TIME)});
}
