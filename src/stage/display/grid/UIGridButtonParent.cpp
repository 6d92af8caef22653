#include "stage/display/grid/UIGridButtonParent.h"

#include <algorithm>

#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "events/EventHelper.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameSettingPanel.h"

COMPONENT(UIGridButtonParent);

void UIGridButtonParent::CheckAll(InGameSettingPanel& panel) {
    settingPanel = &panel;
    if (InGameStarter::IsTube()) return;
    for (const auto* event : EventHelper::EventInstances())
        if (const EGridButtonID id = event->StageButton(); id != EGridButtonID::NONE) AddGridButton(id);
}

bool UIGridButtonParent::SettingBtnTouchable() const { return settingPanel && settingPanel->settingBtnTouchable(); }

void UIGridButtonParent::AddGridButton(EGridButtonID id) {
    for (const auto& button : gridButtonList)
        if (button->gridButtonID == id) return RefreshInfo(*button);
    if (const auto button = UIGridButtonBase::GetUIGridButton(id)) AddGridButton(*button);
}

void UIGridButtonParent::AddGridButton(UIGridButtonBase& button) {
    gridButtonList.push_back(&button);
    RefreshInfo(button);
}

void UIGridButtonParent::RefreshInfo(UIGridButtonBase& button) {
    button.StartGridButton(*this);
    ArrangeGridButtonList();
    Play();
}

void UIGridButtonParent::ArrangeGridButtonList() {
    std::ranges::stable_sort(gridButtonList, {}, [](const auto& button) { return button->GetOrder(); });
    for (const auto& button : gridButtonList) {
        button->transform->SetParent(transform, Transform::EKeep::LOCAL);
        button->transform->SetAsLastSibling();
    }
}

void UIGridButtonParent::Play() {
    Stop();
    if (gameObject->IsActive() && !gridButtonList.empty()) StartRoutine(Co_Update());
}

Routine UIGridButtonParent::Co_Update() {
    while (!gridButtonList.empty()) {
        for (size_t i = gridButtonList.size(); i-- > 0;) {
            gridButtonList[i]->UpdateInfo();
            if (gridButtonList[i]->IsDisable()) GameObject::DestroyNow(gridButtonList[i]->gameObject);
        }
        const bool hasLostOne = std::erase_if(gridButtonList, [](const auto& button) { return !button; }) > 0;
        co_await NextFrame();
        if (hasLostOne) ArrangeGridButtonList();
        co_await Seconds(UPDATE_INTERVAL);
    }
}

void UIGridButtonParent::Fade(bool isShown) {
    CanvasGroup& row = *GetComponent<CanvasGroup>();
    Tween::Kill(row);
    if (isShown) SetButtonsActive(false);
    Tween::Fade(row, isShown ? 1 : 0, FADE_TIME).OnComplete([this, isShown] { SetButtonsActive(isShown); });
}

void UIGridButtonParent::SetButtonsActive(bool isActive) {
    for (const auto& button : gridButtonList) button->gameObject->SetActive(isActive);
}
