#include "core/SortingLayerName.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/clocks/TamsinSupportChecker.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/Bookmark.h"
#include "engine/Log.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/MessageBroker.h"
#include "events/levelup/LevelUp.h"
#include "events/levelup/PanelLevelUp.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PopupPizzaDron.h"
#include "events/punch/PanelPunch.h"
#include "events/punch/Punch.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/UIBookmarkQuillon.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/slots/InGamePassiveItemHandler.h"
#include "stage/items/tamsin/PanelTamsinHelp.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/popups/PrefabIngameObject.h"
#include "stage/tutorials/InGameItemTutorial.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

static void SetIntroductionFlag(const char* key, const std::string& value) {
    Server::Instance().userflag_update({}, key, value, false);
}

static void SayLine(PopupTalkBox& talkBox, const std::string& character, const char* textKey, const char* voice) {
    OrderedMap<std::string, PopupTalkBox::CharacterInfo> cast;
    cast.Set(character, {.CharacterName = character, .AnimationName = "talk1", .Focusing = true, .PoistionIndex = 0});
    talkBox.PlayScript(cast, {}, character, "", textKey, voice, 0, 1);
}

void PopupInGameStart::DescribeTutorials(Fields& field) {
    FIELDS(field, OBJ_quillonTuto, BTN_quillonTutoDimmed, BTN_quillonTutoConfirm, TXT_quillonTuto1, TXT_quillonTuto2,
           RT_quillonTuto1, RT_quillonTuto2, RT_quillonMaskingImage);
}

// One after the other. The level-up event's talk has begun already.
Routine PopupInGameStart::Co_TutorialProcess() {
    co_await Until([this] { return !OBJ_adFerrowTuto->IsActiveSelf(); });
    co_await Co_CheckPizzaEventTutorial();
    co_await Co_CheckQuillonEventTutorial();
    if (!_isRestartPopup) co_await Co_TutorialItem();
}

// Opens a talk box, and keeps the next introduction waiting until it has closed.
void PopupInGameStart::Introduce(Parameters parameters, void (PopupInGameStart::*begin)(PopupTalkBox&),
                                 std::function<void()> onTold) {
    const Ref<PopupInGameStart> self = this;
    _isWaitingEventTutorial = true;
    parameters.Set(PopupTalkBox::EParam::TALK_BUBBLE_SIZE, 150.f);
    parameters.Set(PopupTalkBox::EParam::C_OPENED_CALLBACK,
                   PopupTalkBox::OpenedCallback([self, begin](PopupTalkBox& talkBox) {
                       if (self) (self.Get()->*begin)(talkBox);
                       else talkBox.Exit();
                   }));
    PopupManager::Instance().Show<PopupTalkBox>(parameters, [self, onTold](const Parameters&) {
        onTold();
        if (self) self->_isWaitingEventTutorial = false;
    });
}

// The level-up event

void PopupInGameStart::SetTamsinEventPanel() {
    constexpr int MOST_INTRODUCTIONS = 3;
    _isWaitingEventTutorial = false;
    const auto runs = EventHelper::LevelUp::It().Get(false);
    if (runs.empty()) return;
    if (!panelLevelup) panelLevelup = PanelBase::Create<PanelLevelUp>(*this);
    panelLevelup->Setup(runs.front()->subevent_id);

    const std::string run = Text::From(runs.front()->subevent_id);
    if (_isRestartPopup || UserFlagExtension::GetText(UserFlagExtension::LEVELUP_EVENT_INTRO) == run) return;
    const int views = UserFlagExtension::GetInt(UserFlagExtension::LEVELUP_EVENT_INTRO_VIEW);
    if (views >= MOST_INTRODUCTIONS) return SetIntroductionFlag(UserFlagExtension::LEVELUP_EVENT_INTRO, run);
    Introduce({}, &PopupInGameStart::BeginLevelUpTalk, [views, run] {
        SetIntroductionFlag(UserFlagExtension::LEVELUP_EVENT_INTRO_VIEW, Text::From(views + 1));
        SetIntroductionFlag(UserFlagExtension::LEVELUP_EVENT_INTRO, run);
    });
}

void PopupInGameStart::BeginLevelUpTalk(PopupTalkBox& talkBox) {
    SayLine(talkBox, "NPC_TAMSIN", "LEVEL_UP_TUTORIAL_READY_1", "Char_Tamsin_Hmm@sfx_ui");
    talkBox.OnEndDialogue.Add(*this, &PopupInGameStart::TalkBox_OnEndDialogue);
}

void PopupInGameStart::TalkBox_OnEndDialogue() {
    bShowingTamsinEvent = false;
    StopRoutine("Co_LevelUpTutorial");
    StartRoutine(Co_LevelUpTutorial(), "Co_LevelUpTutorial");
    const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
    if (!talkBox) return;
    talkBox->OnEndDialogue.Remove(*this, &PopupInGameStart::TalkBox_OnEndDialogue);
    SayLine(*talkBox, "NPC_TAMSIN", "LEVEL_UP_TUTORIAL_READY_2", "Char_Tamsin_Wow@sfx_ui");
    talkBox->OnEndDialogue.Add(*this, &PopupInGameStart::OnLevelUpTalkEnd);
}

Routine PopupInGameStart::Co_LevelUpTutorial() {
    return PrefabIngameObject::Co_LineUp(PopupManager::Instance().GetPopup<PopupTalkBox>(),
                                         [this] { return bShowingTamsinEvent; });
}

// The pizza drone

Routine PopupInGameStart::Co_CheckPizzaEventTutorial() {
    co_await Until([this] { return !_isWaitingEventTutorial; });
    if (_isRestartPopup || EventHelper::Pizza::It().Get(true, false).empty()) co_return;
    if (UserFlagExtension::GetInt(UserFlagExtension::PIZZA_DRON_TUTORIAL) == 1) co_return;
    Introduce({{PopupTalkBox::EParam::S_SORTING_LAYER, SortingLayerName::UPPER_POPUP}},
              &PopupInGameStart::BeginPizzaTalk,
              [] { SetIntroductionFlag(UserFlagExtension::PIZZA_DRON_TUTORIAL, "1"); });
}

void PopupInGameStart::BeginPizzaTalk(PopupTalkBox& talkBox) {
    SayLine(talkBox, "CHAR_QUENBY", "PIZZA_DRON_TUTORIAL_1", "Char_Quenby_Common@sfx_ui");
    talkBox.OnEndDialogue.Add(*this, &PopupInGameStart::OnPizzaTutoEnd);
}

void PopupInGameStart::OnPizzaTutoEnd() {
    if (const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>()) {
        talkBox->OnEndDialogue.Remove(*this, &PopupInGameStart::OnPizzaTutoEnd);
        talkBox->Exit();
    }
    PopupManager::Instance().Show<PopupPizzaDron>();
}

// Quillon's quests

Routine PopupInGameStart::Co_CheckQuillonEventTutorial() {
    co_await Until([this] { return !_isWaitingEventTutorial; });
    if (!EventHelper::Quillon::It().IsTutorial() || !FindBookmark(ServerStatics::EBookmarkID::QUILLON)) co_return;
    _isWaitingEventTutorial = true;
    OBJ_quillonTuto->SetActive(true);
    co_await Seconds(0.4);
    co_await Co_SetQuillonTuto(1);
    co_await Co_SetQuillonTuto(2);
    co_await EventHelper::Quillon::It().RefreshQuest(EventHelper::Quillon::METHOD_TUTO2, {});
    _isWaitingEventTutorial = false;
    OBJ_quillonTuto->SetActive(false);
}

Routine PopupInGameStart::Co_SetQuillonTuto(int step) {
    quillonTutorialStep = step;
    TXT_quillonTuto1->SetText(ProjectExtensions::Locale("QUILLON_TUTO1"));
    TXT_quillonTuto2->SetText(ProjectExtensions::Locale("QUILLON_TUTO2"));
    RT_quillonTuto1->gameObject->SetActive(step == 1);
    RT_quillonTuto2->gameObject->SetActive(step == 2);

    // The bookmark may still be sliding in.
    const auto follow = [](Transform& mark, const Transform& target) {
        mark.SetPosition({target.Position().x, target.Position().y, mark.Position().z});
    };
    const auto bookmark = Cast<UIBookmarkQuillon>(FindBookmark(ServerStatics::EBookmarkID::QUILLON));
    if (!bookmark) Log::Error("Quillon's tutorial has no bookmark to point at");
    while (bookmark && quillonTutorialStep <= step) {
        follow(*RT_quillonMaskingImage->transform, *bookmark->maskPosition1);
        follow(*BTN_quillonTutoConfirm->transform, *bookmark->maskPosition2);
        co_await Seconds(0.1);
    }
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
    const auto isFree = [this] { return !_isWaitingEventTutorial && !IsLevelUpProcessing(); };
    if (!isFree()) {
        co_await Until(isFree);
        co_await Seconds(0.25);
    }
    if (panelPunch) {
        panelPunch->SetState(PanelBase::AnimationState::Show);
        co_await Seconds(0.5);
    }
    if (_tutoItemId < 1) co_return;
    HideSidePanel();
    _ingameItemTutorial->RunTutorial(_tutoItemId);
    MessageBroker::Subscribe<InGameItemTutorial::InGameItemTutoMsg>(
        *this, [this](const InGameItemTutorial::InGameItemTutoMsg&) { OnItemTouched(); });
}

void PopupInGameStart::OnItemTouched() {
    _itemHandler->SetTouchable(false);
    _ingameItemTutorial->ChangeButtonSortingOrder(VisibleStartButton());
    _ingameItemTutorial->ShowArrow(VisibleStartButton().transform->Position(), {100, -50});
    _btnTouchable = true;
}

// Side panels

bool PopupInGameStart::IsLevelUpProcessing() const { return panelLevelup && panelLevelup->IsProcessing(); }

void PopupInGameStart::CheckPunchPanel() {
    if (const auto runs = EventHelper::Punch::It().Get(true, false); !runs.empty() && !panelPunch) {
        panelPunch = PanelBase::Create<PanelPunch>(*this);
        panelPunch->Setup(runs.front()->subevent_id);
    }
    if (panelPunch && !_isWaitingEventTutorial) panelPunch->SetState(PanelBase::AnimationState::Show);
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
    if (panelLevelup && !_isRestartPopup) panelLevelup->SetState(state);
    if (panelPunch) panelPunch->SetState(state);
}
