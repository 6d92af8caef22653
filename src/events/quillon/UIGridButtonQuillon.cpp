#include "events/quillon/UIGridButtonQuillon.h"

#include <algorithm>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/statics/events/QuillonQuest.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/quillon/Quillon.h"
#include "locale/ProjectExtensions.h"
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
    const auto runs = Quillon::It().Get(true, false);
    if (runs.empty() || Quillon::It().IsOfflineMode()) {
        remainTime = -1;
        return;
    }
    _run = *runs.front();
    UpdateInfo();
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
    SetQuest(*quest);
    sequence = Tween::Sequence({Tween::Scale(*RT_balloon, {1, 1, 1}, POP_TIME), Tween::Pause(*this, READING_TIME),
                                Tween::Scale(*RT_balloon, {0, 0, 0}, POP_TIME)});
}

void UIGridButtonQuillon::SetQuest(const ServerStatics::QuillonQuest& quest) {
    const auto& progress = ServerModel::Instance().quest_info;
    const std::string goal = std::to_string(progress ? progress->goal : quest.goal);
    TXT_questTitle->SetText(Text::Replace(ProjectExtensions::Locale(quest.title), "[goal]", goal));

    IMG_questIcon->sprite =
        ExtensionMethod::IsNullOrEmpty(quest.icon)
            ? nullptr
            : WorldMapAssetBundleManager::GetObject<Sprite>(Quillon::It().AssetBundlePath(), quest.icon);
    IMG_questIcon->gameObject->SetActive(bool(IMG_questIcon->sprite));
    if (IMG_questIcon->sprite) IMG_questIcon->SetNativeSize();

    const bool needsClear = quest.clear == 1;
    RectTransform &icon = IMG_questIcon->GetRect(), &option = IMG_questOptionIcon->GetRect();
    const float overlap = std::min(0.0f, ICONS_WIDTH - (icon.Size().x + option.Size().x));
    option.gameObject->SetActive(needsClear);
    option.SetAnchoredPosition({overlap, 0});
    icon.SetAnchoredPosition({needsClear ? -(option.Size().x + overlap) / 2 : 0, ICON_Y});
}
