#include "stage/display/clear/InGameClearEffect.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/messages/Reward.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/quillon/InGameQuillonClearReward.h"
#include "events/quillon/Quillon.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameTopUI.h"
#include "stage/display/InGameUI.h"
#include "stage/display/clear/InGameClearQuenby.h"
#include "stage/display/clear/InGameClearStar.h"
#include "stage/events/InGameEventManager.h"
#include "stage/items/ItemRemoveAtInfo.h"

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
    _starObject->DisplayLevelClearText();
    _quenbyObject->Display(0.5f);
    _tamsinObject->Display(1);
    co_await Seconds(1.3);
    StageDisplay()->HideDimmedImage(0.5f);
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
    return _quenbyObject ? _quenbyObject->CoinCount() : InGameLastpangController::DEFAULT_BONUS_COIN_COUNT;
}

// The rewards

void InGameClearEffect::DisplayComplete(bool isSkipped, std::function<void()> preCallback,
                                        std::function<void()> callback) {
    _preCallback = std::move(preCallback);
    _callback = std::move(callback);
    StartRoutine(Co_DisplayComplete(isSkipped));
}

Routine InGameClearEffect::Co_DisplayComplete(bool isSkipped) {
    if (StageDisplay()) StageDisplay()->ShowDimmedImage(0.7f);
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

    co_await Co_CheckQuillonReward();
    if (_preCallback) _preCallback();
    co_await Seconds(1);
    StageDisplay()->HideTopUI();
    co_await NextFrame();
    if (_callback) _callback();
}

// The player has their rewards already.
void InGameClearEffect::ShowBarsBeforeRewards() {
    const bool givesStar = !InGameStarter::IsHighLevel();
    const auto& player = ServerModel::Instance().user_attr;
    StageDisplay()->ShowTopUI(true, true, givesStar);
    if (givesStar) StageDisplay()->TopUI()->SetStarCount(player->GetStarCount() - 1);
    StageDisplay()->TopUI()->SetCashCount(player->cash - GetCollectedCashCount());
}

static bool HasQuillonReward() {
    return std::ranges::any_of(ServerModel::Instance().reward_list, [](const auto& reward) {
        return Text::Contains(reward->reason, "quillon/quest_reward") &&
               !ExtensionMethod::IsNullOrEmpty(reward->item_ids);
    });
}

static void DisplayQuillonReward(std::function<void()> callback) {
    const auto plan = BundleAsset<Template>("quillon", "InGameQuillonClearReward");
    const Ref<GameObject> object = plan ? plan->Instantiate() : nullptr;
    if (const auto reward = object ? object->GetComponent<InGameQuillonClearReward>() : nullptr)
        return reward->Display(std::move(callback));
    if (object) GameObject::Destroy(object);
    callback();
}

Routine InGameClearEffect::Co_CheckQuillonReward() {
    auto& quillon = EventHelper::Quillon::It();
    const auto runs = quillon.Get(true, false);
    if (!InGameEventManager::it().IsNooklingsQuillonActive() || runs.empty() || !quillon.IsBatteryUsable()) co_return;

    WaitForSignal done, paid;
    const int round = runs.front()->subevent_id;
    if (NetworkHelper::IsOnline()) {
        const auto onAnswered = [done, paid](bool isSuccess) {
            if (isSuccess) paid.Signal();
            done.Signal();
        };
        Server::Instance().quillon_reward(onAnswered, round, false);
        co_await done.Wait();
    }
    HideCharacters();
    if (!paid.GetSignal()) quillon.SetBackupData(round, 1);  // his bookmark asks for it later
    if (!paid.GetSignal() || !HasQuillonReward()) co_return;
    DisplayQuillonReward(done);
    co_await done.Wait();
}

// Leaving

void InGameClearEffect::HideCharacters() {
    _starObject->gameObject->SetActive(false);
    for (const auto& character : _characters) character->DisplayDisappear(0.7f);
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
