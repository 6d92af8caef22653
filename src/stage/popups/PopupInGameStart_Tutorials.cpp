#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "data/ItemExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/slots/InGamePassiveItemHandler.h"
#include "stage/items/tamsin/PanelTamsinHelp.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/tutorials/InGameItemTutorial.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

// For the live events

Button& PopupInGameStart::VisibleStartButton() const {
    return OBJ_startNormal->IsActive() ? *BTN_start : *BTN_startObjFerrow;
}

Ref<Label> PopupInGameStart::VisibleStartCaption() const {
    return OBJ_startNormal->IsActive() ? TXT_start : TXT_startByFerrow;
}

void PopupInGameStart::ShowEventBanner(std::string_view bundleId, const char* skeletonName, int count) {
    if (_spine_eventBanner->gameObject->IsActiveSelf()) return;
    const auto data = BundleAsset<SkeletonData>(bundleId, skeletonName);
    if (!data) return;
    const TimeSpan doubled =
        ServerModel::Instance().InfinityItemChecker->GetLeftTime(ItemExtension::INFINITY_SEASONAL_DECO_ITEM);
    _spine_eventBanner->gameObject->SetActive(true);
    _spine_eventBanner->SetData(data);
    _spine_eventBanner->Play(doubled > TimeSpan() ? "idle_2" : "idle_1", true);
    TXT_eventCount->SetText(Text::From(count));
}

// One after the other. An event whose panel has just come in may be talking already, and the one before may have opened
// a popup.
Routine PopupInGameStart::Co_TutorialProcess() {
    co_await Until([this] { return !OBJ_adFerrowTuto->IsActiveSelf(); });
    for (auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::inStage)) {
        co_await Until([this] { return !_isWaitingEventTutorial && PopupManager::Instance().topPopup() == this; });
        co_await event->Co_ExplainAtStart(this);
    }
    if (!_isRestartPopup) co_await Co_TutorialItem();
}

void PopupInGameStart::Introduce(Parameters parameters, std::function<void(PopupTalkBox&)> begin,
                                 std::function<void()> onTold) {
    const Ref<PopupInGameStart> self = this;
    _isWaitingEventTutorial = true;
    RefreshFerrowCard();
    parameters.Set(PopupTalkBox::EParam::TALK_BUBBLE_SIZE, 150.f);
    parameters.Set(PopupTalkBox::EParam::B_SHOW_BLACK_BG, !OBJ_adFerrowTuto->IsActiveSelf());
    parameters.Set(PopupTalkBox::EParam::C_OPENED_CALLBACK,
                   PopupTalkBox::OpenedCallback([self, begin](PopupTalkBox& talkBox) {
                       if (self) begin(talkBox);
                       else talkBox.Exit();
                   }));
    PopupManager::Instance().Show<PopupTalkBox>(parameters, [self, onTold](const Parameters&) {
        onTold();
        if (!self) return;
        self->ShowGoals(true);
        self->_isWaitingEventTutorial = false;
        self->RefreshFerrowCard();
    });
}

void PopupInGameStart::ShowGoals(bool areShown) {
    GoalsCaption->SetActive(areShown);
    OBJ_missionContainer->SetActive(areShown);
}

// A new booster

void PopupInGameStart::CheckItemTutorial() {
    const InGameItemManager& items = InGameItemManager::it();
    const int booster = items.GetPassiveItemTutorialIdByLevel(ServerModel::Instance().currentStage());
    if (booster < 1 || InGameItemManager::OwnedCount(booster) == 0 || InGameItemManager::IsTutorialProcessed(booster))
        return;
    _tutoItemId = booster;
    _itemHandler->SetTouchable(false);
    _btnTouchable = false;
    _ingameItemTutorial = Template::Load(INGAME_ITEM_TUTO_PREFAB)->Instantiate<InGameItemTutorial>(transform);
    _ingameItemTutorial->Init(*transform, _itemHandler);
}

Routine PopupInGameStart::Co_TutorialItem() {
    const auto isFree = [this] { return !_isWaitingEventTutorial && !IsAnyPanelBusy(); };
    if (!isFree()) {
        co_await Until(isFree);
        co_await Seconds(0.25);
    }
    for (const auto& panel : _sidePanels)
        if (panel) panel->SetState(PanelBase::AnimationState::Show);
    if (!_sidePanels.empty()) co_await Seconds(0.5);
    if (_tutoItemId < 1) co_return;
    HideSidePanel();
    _ingameItemTutorial->RunTutorial(_tutoItemId);
    MessageBroker::Subscribe<InGameItemTutorial::InGameItemTutoMsg>(
        *this, [this](const InGameItemTutorial::InGameItemTutoMsg&) { OnItemTouched(); });
}

void PopupInGameStart::OnItemTouched() {
    _itemHandler->SetTouchable(false);
    _ingameItemTutorial->HideBubble();
    _ingameItemTutorial->ChangeButtonSortingOrder(VisibleStartButton());
    _ingameItemTutorial->ShowArrow(VisibleStartButton().transform->Position(), {100, -50});
    _btnTouchable = true;
}

// Side panels

bool PopupInGameStart::IsAnyPanelBusy() const {
    return std::ranges::any_of(PanelList(), [](const auto& panel) { return panel && panel->IsBusy(); });
}

void PopupInGameStart::MakeSidePanels() {
    for (auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::inStage))
        if (const auto panel = event->MakeSidePanel(*this)) {
            _sidePanels.push_back(panel);
            if (!_isWaitingEventTutorial) panel->SetState(PanelBase::AnimationState::Show);
        }
}

void PopupInGameStart::CheckSupportTamsin() {
    if (!ServerModel::Instance().TamsinSupportChecker->IsPlaying()) return;
    if (!panelTamsin) {
        panelTamsin = PanelBase::Create<PanelTamsinHelp>(*this);
        panelTamsin->transform->SetParent(VisibleStartButton().transform->Parent());
        panelTamsin->transform->SetLocalScale(0);  // its own animation lets it grow
        const Vector2 aside{OBJ_startNormal->IsActive() ? 0.f : 80.f, 0};
        panelTamsin->GetComponent<RectTransform>()->SetAnchoredPosition(TAMSIN_BALLOON_POSITION + aside);
    }
    panelTamsin->Setup();
    panelTamsin->SetState(PanelBase::AnimationState::Show);
}

void PopupInGameStart::ShowSidePanel() {
    if (PopupManager::Instance().secondPopup().Get() == this) SetSidePanels(true);
}

void PopupInGameStart::HideSidePanel() { SetSidePanels(false); }

void PopupInGameStart::SetSidePanels(bool areShown) {
    const auto state = areShown ? PanelBase::AnimationState::Show : PanelBase::AnimationState::Hide;
    for (const auto& panel : PanelList())
        if (panel && panel != panelTamsin) panel->SetState(state);
}
