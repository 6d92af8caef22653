#include "events/wendel/PopupWendel.h"

#include <memory>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "engine/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "events/wendel/PopupWendelReward.h"
#include "events/wendel/WendelPuzzle.h"
#include "events/wendel/WendelSpineBomb.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/BalancedLines.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

POPUP(PopupWendel, "WorldMap/Wendel", PopupAttribute::NO_BARS);

static constexpr const char* GREETING = "Wendel_greets";

void PopupWendel::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, _puzzle, _bomb, MoveLayer, OBJ_UpperCurtainLayer, IMG_curtain_left, IMG_curtain_right, IMG_topCurtain,
           spine_left_curtain, spine_right_curtain, spine_hide_wendel, OBJ_speechBubble, OBJ_tutorial, OBJ_Masked_1,
           OBJ_Masked_2, OBJ_spine_tutorial, TXT_tutorial);
}

// Opening

void PopupWendel::PrevOpen() {
    QorPopup::PrevOpen();
    Input::multiTouch = false;
    _isTutorial = !UserFlagExtension::FIND_WENDEL_TUTORIAL.Get();
    const std::string today = ServerModel::Instance().wendel_game_id.value_or("");
    _levelData = WendelLevelData::Generate(_isTutorial ? WendelLevelData::TUTORIAL : ExtensionMethod::IntValue(today));

    const std::string bundle = AssetbundleUrlExtension::GetPath("find_wendel");
    for (const auto& side : {IMG_curtain_left, IMG_curtain_right})
        side->sprite = WorldMapAssetBundleManager::GetObject<Sprite>(bundle, "curtain_side");
    IMG_topCurtain->sprite = WorldMapAssetBundleManager::GetObject<Sprite>(bundle, "curtain_top");
    const auto dress = [&](const Ref<Skeleton>& figure, const char* data, const char* animation) {
        figure->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(bundle, data));
        figure->timeScale = 0;
        figure->Play(animation);
    };
    for (const auto& curtain : {spine_left_curtain, spine_right_curtain})
        dress(curtain, "UI_CURTAIN_SkeletonData", "idle1");
    dress(spine_hide_wendel, "UI_WENDEL_SkeletonData", "start1");
    spine_hide_wendel->RequireEvent(GREETING, "start1");

    for (size_t i = 0; i < _bomb.size(); ++i) {
        const bool isThere = _levelData && i < _levelData->bombs.size();
        _bomb[i]->gameObject->SetActive(isThere);
        if (!isThere) continue;
        _bomb[i]->Init(*this, *_puzzle, *MoveLayer);
        _bomb[i]->SetItemType(_levelData->bombs[i]);
        _bomb[i]->SetTouchable(!_isTutorial || i + 1 == _levelData->bombs.size());
    }
}

void PopupWendel::PostOpen() {
    QorPopup::PostOpen();
    if (_levelData) StartRoutine(Co_Intro());
    else Close();
}

static Routine Co_Play(Ref<Skeleton> figure, std::string animation, Skeleton::Handler onEvent = {}) {
    WaitForSignal ended;
    figure->Play(animation, false, ended, std::move(onEvent));
    co_await ended.Wait();
}

// Wendel greets the player before the closed curtains and slips behind them; then they open.
Routine PopupWendel::Co_Intro() {
    for (const auto& figure : {spine_left_curtain, spine_right_curtain, spine_hide_wendel}) figure->timeScale = 1;
    for (const auto& curtain : {spine_left_curtain, spine_right_curtain}) curtain->Play("idle1", true);
    co_await Co_Play(spine_hide_wendel, "start1", [this](const std::string&) {
        SoundManager::Instance().PlaySFX("Char_Wendel_HeyGuys");
        Fading::Show(*OBJ_speechBubble);
        for (const auto& curtain : {spine_left_curtain, spine_right_curtain}) {
            curtain->Play("idle2");
            curtain->Queue("idle1", true);
        }
    });
    Fading::Hide(*OBJ_speechBubble);
    _puzzle->Init([this] { SendExitEvent(); }, *_levelData, _isTutorial);
    co_await Co_Play(spine_hide_wendel, "hide1");
    spine_hide_wendel->gameObject->SetActive(false);

    SoundManager::Instance().PlaySFX("UI_FindingWendel_Curtain");
    spine_left_curtain->Play("start1");
    co_await Co_Play(spine_right_curtain, "start1");
    for (const auto& curtain : {spine_left_curtain, spine_right_curtain}) curtain->gameObject->SetActive(false);
    OBJ_UpperCurtainLayer->transform->SetAsFirstSibling();
    if (_isTutorial) ShowTutorial(EStep::DRAG_BOMB);
    else _isPlayingTutorial = false;
}

// The first search

void PopupWendel::ShowTutorial(EStep step) {
    const bool isFirst = step == EStep::DRAG_BOMB;
    Fading::Show(*OBJ_tutorial);
    const auto canvas = OBJ_tutorial->GetComponent<Canvas>();
    canvas->SetSortingLayer(sortingLayerName());
    canvas->sortingOrder = sortingOrder() + usableSortingLayerDapth();
    OBJ_Masked_1->SetActive(isFirst);
    OBJ_Masked_2->SetActive(!isFirst);
    OBJ_spine_tutorial->gameObject->SetActive(isFirst);
    if (isFirst) OBJ_spine_tutorial->Play("drag1");
    SetBalancedText(*TXT_tutorial, ProjectExtensions::Locale(isFirst ? "WENDEL_TUTO_TEXT_1" : "WENDEL_TUTO_TEXT_2"));
}

void PopupWendel::OnBombDragged(bool isDragged) {
    if (!_isPlayingTutorial) return;
    if (isDragged) Fading::Hide(*OBJ_tutorial);
    else ShowTutorial(EStep::DRAG_BOMB);
}

void PopupWendel::OnBombExploded() {
    if (_isPlayingTutorial) StartRoutine(Co_TutorialNextStep());
}

Routine PopupWendel::Co_TutorialNextStep() {
    co_await Seconds(1);
    ShowTutorial(EStep::SEE_BOARD);
    co_await Seconds(3);
    Fading::Hide(*OBJ_tutorial);
    _isPlayingTutorial = false;
    _puzzle->EndTutorial();
    for (const auto& bomb : _bomb)
        if (bomb) bomb->SetTouchable(true);
}

// Leaving

void PopupWendel::OnButtonEvent(Button&) {
    if (!IsAnimating()) Exit();
}

// The back key also comes here while a question or the reward lies above.
void PopupWendel::Exit() {
    if (_puzzle->IsTileBreaking() || PopupManager::Instance().topPopup() != this) return;
    if (_puzzle->GetUsedBombCount() == 0) return Close();
    const auto quit = WhileThere(*this, [this] { SendExitEvent(); });
    SimplePopup::Confirm({.text = "EVENT_WENDEL_QUIT_TITLE",
                          .yesButtonText = "EVENT_WENDEL_QUIT_QUIT",
                          .noButtonText = "EVENT_WENDEL_QUIT_CONTINUE"},
                         quit);
}

void PopupWendel::SendExitEvent() {
    const WendelFinds finds = _puzzle->GetFinds();
    finds.Claim(SimpleLoading::ShowUntil([self = Ref(this), isTutorial = _isTutorial, finds](bool isSuccess) {
        WendelFinds::Forget();
        const auto leave = [self] {
            if (self) self->Close();
        };
        if (!isSuccess) return SimplePopup::Alert("FIND_WENDEL_CANNOT_RECEIVE_REWARD", leave);
        if (isTutorial && (finds.isFound || !finds.rewards.empty())) UserFlagExtension::FIND_WENDEL_TUTORIAL.Set(true);
        Parameters shown = finds.ForPopup();
        const std::function<void()> onOpened = [self, receipt = shown.Get<std::function<void()>>(ON_OPENED)] {
            if (receipt) receipt();
            if (self) self->Bg()->SetActive(false);  // it only has to leave
        };
        shown.Set(ON_OPENED, onOpened);
        PopupManager::Instance().Show<PopupWendelReward>(shown, [leave](const Parameters&) { leave(); });
    }));
}

void PopupWendel::OnDestroy() { Input::multiTouch = true; }
