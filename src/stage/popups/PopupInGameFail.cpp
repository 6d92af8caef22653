#include "stage/popups/PopupInGameFail.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/ItemIdsData.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/ItemPackage.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/GoalRow.h"
#include "stage/records/InGameDataManager.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/SimplePopup.h"

using ProjectExtensions::Locale;
using ServerStatics::ItemPackage;

COMPONENT(PopupInGameFail);

void PopupInGameFail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_addMoves, BTN_close, BTN_buy, BTN_confirm, TXT_content, TXT_price, TXT_add_moves, TXT_toggleText,
           RT_MissionBlocks, _toggleReOpen, _character);
}

// Opening

void PopupInGameFail::PrevOpen() {
    QorPopup::PrevOpen();
    _character->timeScale = 0;
    OBJ_addMoves->SetActive(false);

    if (const auto events = GetParam<std::string>(EParam::S_RE_OPEN_EVENT_TYPE);
        !ExtensionMethod::IsNullOrEmpty(events))
        for (const std::string& id : Text::Split(events, ',')) _eventsOnReOpen.push_back(ExtensionMethod::IntValue(id));
    PlaySound(IsReOpened() ? "UI_PopOpen_01@sfx_ui" : "Result_Fail@sfx_ui");
    if (!IsReOpened()) GoalRow::Fill(*RT_MissionBlocks);
    ReadPackages();
    SetContents();
    if (IsKeepPlayable()) {
        StartRoutine(Co_ShowBuyButton());
        SetEventContents();
    }
    PlayCharacter();
    FinalButton::Declare(*BTN_buy, [this] { OnBuyContinue(); });
    FinalButton::Declare(*BTN_close, [this] { OnClose(); });
}

void PopupInGameFail::PostOpen() {
    QorPopup::PostOpen();
    Fading::Set(*OBJ_addMoves, IsKeepPlayable());
    _character->timeScale = 1;
}

void PopupInGameFail::ReadPackages() {
    for (const auto& [id, package] : Statics::Instance().item_package) {
        if (package->category != ItemPackage::POPUP_KEEP_PLAYING) continue;
        const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
        if (items.empty() || items.front().IsNull()) Log::Error("Parsed ItemIdsData is NULL || Count == 0");
        else _keepPlayingItemPackages.emplace(items.front().item_subId, package);
    }
}

int PopupInGameFail::GetItemId() {
    using namespace PTEnums;
    const int continues = InGameItemManager::it().GetItemUsedCount(INGAME_PLUS_TURN);
    return std::min<int>(INGAME_PLUS_TURN + continues, INGAME_PLUS_TURN_MAX);
}

std::optional<int> PopupInGameFail::GetPrice() const {
    const auto found = _keepPlayingItemPackages.find(GetItemId());
    if (found == _keepPlayingItemPackages.end()) return std::nullopt;
    return found->second->cash;
}

Routine PopupInGameFail::Co_ShowBuyButton() {
    constexpr int HIDDEN_FRAMES = 3;
    BTN_buy->gameObject->SetActive(false);
    for (int frame = 0; frame < HIDDEN_FRAMES; ++frame) co_await NextFrame();
    BTN_buy->gameObject->SetActive(true);
}

void PopupInGameFail::SetContents() {
    BTN_buy->gameObject->SetActive(IsKeepPlayable());
    BTN_confirm->gameObject->SetActive(!IsKeepPlayable());
    TXT_toggleText->gameObject->SetActive(false);
    if (!IsKeepPlayable()) {
        TXT_content->SetText(Locale("POPUP_FAIL_NO_MORE_BLOCK_TO_MOVE"));
        return;
    }
    const bool isTimed = StageDataManager::it().stageData.stageMode == EStageMode::TIME;
    const std::optional<int> price = GetPrice();
    TXT_content->SetText(Locale(isTimed ? "POPUP_FAIL_NO_MORE_TIME" : "POPUP_FAIL_NO_MORE_MOVE"));
    TXT_price->SetText(price ? Text::Format("{0:N0}", *price) : "-");
    TXT_add_moves->SetText(Locale(isTimed ? "POPUP_FAIL_ADD_SECONDS" : "POPUP_FAIL_ADD_MOVES",
                                  int(InGameTurnCounter::PLUS_TURN_COUNT_PLAY_ON)));
}

void PopupInGameFail::PlayCharacter() {
    const char* skin = "quenby";
    for (const auto* event : EventHelper::EventInstances())
        if (event->Facts().friendAtLoss && event->RoundOfStage()) skin = event->Facts().friendAtLoss;
    _character->SetSkin(skin);
    _character->Play("start1");
    _character->Queue("idle1", true);
}

// The player's answer

void PopupInGameFail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_confirm == &button && !IsClosed()) OnClose();
}

// The key only leaves what is told anyway. Whoever could still play on gives up with the cross alone.
void PopupInGameFail::OnAndroidBackbutton() {
    if (!IsKeepPlayable()) QorPopup::OnAndroidBackbutton();
}

void PopupInGameFail::OnClose() {
    SetRefusal();
    Close();
}

void PopupInGameFail::SetRefusal() {
    SetLocalData();
    SetParam(PARAM_KEY_CLICK_BUTTON,
             std::string(IsReOpened() ? PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE : PARAM_KEY_CLICK_NO));
}

void PopupInGameFail::OnBuyContinue() {
    if (GameConfig::INGAME_TESTER) {
        InGameItemManager::it().UseItem(PTEnums::INGAME_PLUS_TURN);
        SetParam(PARAM_KEY_CLICK_BUTTON, std::string(PARAM_KEY_CLICK_YES));
        return Close();
    }
    const std::optional<Json> calls = SetPlusTurnItem();
    if (!calls) return;
    const auto onAnswered =
        SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSent) { OnContinueSent(isSent); }));
    Server::Instance().batch(onAnswered, *calls);
}

// Payment and use act on the device and answer at once. The batch knows nothing of a refusal, so it is noticed here.
std::optional<Json> PopupInGameFail::SetPlusTurnItem() {
    Server& server = Server::Instance();
    const int stage =
        HasParam(EParam::I_STAGE_ID) ? GetParam<int>(EParam::I_STAGE_ID) : MissionManager::it().TrimmedStageId();
    const int itemId = GetItemId();
    const auto isAccepted = std::make_shared<bool>(true);
    const auto note = [isAccepted](bool isSuccess) { *isAccepted = isSuccess; };
    Json calls = Json::Array();

    if (InGameItemManager::OwnedCount(itemId) < 1) {
        if (ServerModel::Instance().user_attr->cash < GetPrice().value_or(0)) {
            AnalyticsManager::GoodsShop(AnalyticsManager::Path::FAIL);
            PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
            return std::nullopt;
        }
        const int package =
            ItemPackage::GetItemPackageByItemId(itemId, ItemPackage::POPUP_KEEP_PLAYING, ItemPackage::NORMAL);
        if (package < 0) {
            Log::Error(Text::Format("No package sells the continue {0}", itemId));
            return std::nullopt;
        }
        calls.Add(server.payment_package(note, package, "1", 1, true));
    }
    if (*isAccepted) {
        Json counts = Json::Object().Set(std::to_string(itemId), "1");
        if (const int axes = InGameDataManager::it().GetUsedAxItemCount(); axes > 0)
            counts.Set(std::to_string(PTEnums::INGAME_AX), std::to_string(axes));
        calls.Add(server.item_use(note, stage, counts, true));
    }
    if (*isAccepted) return calls;
    SimplePopup::Alert("POPUP_FAIL_CONTINUE_REFUSED");
    return std::nullopt;
}

void PopupInGameFail::OnContinueSent(bool isSent) {
    if (!isSent) return ServerFailure::Alert();
    SoundManager::Instance().PlaySFX("UI_Immediately_Complete");
    SetLocalData();
    InGameDataManager::it().RemoveUsedAxItemData();
    InGameItemManager::it().UseItem(PTEnums::INGAME_PLUS_TURN);
    SetParam(PARAM_KEY_CLICK_BUTTON, std::string(PARAM_KEY_CLICK_YES));
    Close();
}
