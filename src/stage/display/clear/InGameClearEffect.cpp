#include "stage/display/clear/InGameClearEffect.h"

#include <algorithm>

#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "engine/Time.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameTopUI.h"
#include "stage/display/InGameUI.h"
#include "stage/display/clear/InGameClearQuenby.h"
#include "stage/display/clear/InGameClearStar.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/records/StageGifts.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

COMPONENT(InGameClearEffect);

static Ref<InGameUI> StageDisplay() { return LayerManager::it().InGameUI(); }

void InGameClearEffect::Describe(Fields& field) {
    FIELDS(field, _starObject, _tamsinObject, _quenbyObject, _pibboObject, _tobbleObject);
}

void InGameClearEffect::Init() {
    _starObject->Init(*transform->Parent());
    _characters = {_tamsinObject, _quenbyObject, _pibboObject, _tobbleObject};
    for (const auto& character : _characters) character->Init();
}

// The star has left this object's tree, and would outlive it.
void InGameClearEffect::Clear() {
    for (const auto& character : std::exchange(_characters, {}))
        if (character) character->Clear();
    if (_starObject) GameObject::Destroy(_starObject->gameObject);
}

// The opening and the bonus phase

void InGameClearEffect::DisplayClear(std::function<void()> callback) {
    StartRoutine(Co_DisplayClear(std::move(callback)));
}

Routine InGameClearEffect::Co_DisplayClear(std::function<void()> callback) {
    co_await Seconds(0.5);
    SoundManager::Instance().PlayThemaBGM("BGM_StageClear");
    StageDisplay()->ShowDimmedImage(0.5f);
    StageDisplay()->ItemRemoveAtInfo()->FadeOut(0.5f);  // Tamsin takes its place
    StageDisplay()->EventUI().HideExtraUI(0.5f);        // and that of the burritos
    _starObject->DisplayLevelClearText();
    _quenbyObject->Display(0.5f);
    _tamsinObject->Display(1);
    co_await Seconds(1.3);
    // Without a bonus phase the rewards come at once.
    if (!MissionManager::it().IsFirstInGameStage()) StageDisplay()->HideDimmedImage(0.5f);
    co_await Seconds(0.2);
    if (callback) callback();
}

void InGameClearEffect::DisplayGetCoinAnimation(int index) {
    if (index >= 0) LayerManager::it().EffectLayer()->DisplayLastPangBonusBillFX(index);
    if (_quenbyObject) _quenbyObject->AddCoin(CASH_COUNT_FOR_EACH_SPECIAL_BLOCK_REMOVAL);
}

void InGameClearEffect::AddBonusCash(int cash, const std::string& title) {
    if (_quenbyObject) _quenbyObject->AddBonusCash(cash, title);
}

int InGameClearEffect::GetCollectedCashCount() const {
    return _quenbyObject ? _quenbyObject->CoinCount() : InGameLastpangController::SureCoins();
}

// The rewards

void InGameClearEffect::DisplayComplete(bool isSkipped, std::function<void()> preCallback,
                                        std::function<void()> callback) {
    _preCallback = std::move(preCallback);
    _callback = std::move(callback);
    StartRoutine(Co_DisplayComplete(isSkipped));
}

Routine InGameClearEffect::Co_DisplayComplete(bool isSkipped) {
    StageDisplay()->ShowDimmedImage(0.7f);
    _tobbleObject->Display(0.1f);
    _pibboObject->Display(DELAY_FOR_PIBBO_IN);
    _starObject->HideSkipButton();
    StartRoutine(_starObject->Co_Appear(1, [this] { CloseCompleteScene(); }));
    co_await Seconds(isSkipped ? DELAY_FOR_CLOSE_SKIPPED : DELAY_FOR_CLOSE);
    CloseCompleteScene();
}

void InGameClearEffect::CloseCompleteScene() {
    if (!std::exchange(_isClosing, true)) StartRoutine(Co_Close());
}

Routine InGameClearEffect::Co_Close() {
    const bool givesStar = !InGameStarter::IsHighLevel();
    StageDisplay()->HideUI();
    ShowBarsBeforeRewards();
    StartRoutine(_starObject->Co_Disappear());
    co_await Seconds(1);

    SoundManager::Instance().PlaySFX("Result_Star_Up");
    _quenbyObject->DisplayChangeSign();
    _quenbyObject->DisplayFlyBill();
    if (givesStar) co_await _starObject->Co_FlyStar();
    else co_await Seconds(0.5);
    StageDisplay()->TopUI()->UpdateUI(true, givesStar);
    if (const auto boosters = UnseenRewards::Of(StageGifts::SOURCE)) co_await Co_HandOver(boosters);

    const std::vector<EventHelper::EventBase*> events = EventHelper::EventInstances();
    for (auto* event : events) co_await event->Co_CelebrateClear(this);
    if (_preCallback) _preCallback();
    if (!_haveLeft) {
        co_await Seconds(0.3);
        SinkCharacters();
    }
    // Nobody looks at a dark board for longer than the last friend takes to leave.
    const double leaving = std::max(0.2, _emptyFrom - Time::scene);
    StageDisplay()->TurnOffLights(float(leaving));
    Tween::Fade(*_starObject->GetComponent<CanvasGroup>(), 0, 0.3).Delay(0.4);  // with the points of a high-level stage
    co_await Seconds(leaving);
    StageDisplay()->HideTopUI();
    co_await NextFrame();
    if (_callback) _callback();
}

// While the coins are counted, the friends make room for those who bring them.
Routine InGameClearEffect::Co_HandOver(UnseenRewards::Reward boosters) {
    using enum PopupSubtitleMissionAllClear::EParam;
    HideCharacters();
    co_await Seconds(CHARACTERS_LEAVE_TIME);
    co_await Until(
        [] { return !PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>(); });  // or no other opens
    WaitForSignal closed;
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>({{S_REWARD_ITEM_IDS, boosters.items},
                                                                 {V_ITEM_APPEAR_POS, Vector3()},
                                                                 {B_UPDATE_FROM_SERVER_DATA, true},
                                                                 {S_TITLE, std::string("INGAME_CLEAR_BOOSTERS")},
                                                                 {B_STAYS_DARK, true},
                                                                 {ON_OPENED, boosters.receipt}},
                                                                closed);
    StageDisplay()->TurnOffLights(0.2f);  // behind the popup; else the board would show once more, with nothing to do
    StageDisplay()->HideTopUI();
    co_await closed.Wait();
}

// The player has their rewards already.
void InGameClearEffect::ShowBarsBeforeRewards() {
    const bool givesStar = !InGameStarter::IsHighLevel();
    const auto& player = ServerModel::Instance().user_attr;
    StageDisplay()->ShowTopUI(true, true, givesStar);
    if (givesStar) StageDisplay()->TopUI()->SetStarCount(player->GetStarCount() - 1);
    StageDisplay()->TopUI()->SetCashCount(std::max(0, player->cash - _quenbyObject->CountOnSign()));
}

// Leaving

void InGameClearEffect::HideCharacters() {
    _starObject->gameObject->SetActive(false);
    SinkCharacters();
}

void InGameClearEffect::SinkCharacters() {
    if (std::exchange(_haveLeft, true)) return;
    _emptyFrom = Time::scene + CHARACTERS_LEAVE_TIME;
    for (const auto& character : _characters) character->DisplayDisappear(CHARACTERS_LEAVE_TIME);
}

void InGameClearEffect::Hide() {
    constexpr float BELOW_THE_SCREEN = -600;
    if (_starObject) GameObject::Destroy(_starObject->gameObject);
    for (const auto& character : _characters) {
        if (!character) continue;
        Tween::MoveLocalY(*character->transform, BELOW_THE_SCREEN, 0.5).OnComplete([character] {
            character->Clear();
            GameObject::Destroy(character->gameObject);
        });
    }
}
