#include "shop/PopupPassiveItemShop.h"

#include "data/ItemIdsData.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/ItemPackage.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/OnOpened.h"

COMPONENT(PopupPassiveItemShop);

void PopupPassiveItemShop::PrevOpen() {
    QorPopup::PrevOpen();
    _itemId = GetParam<int>(EParam::ITEM_ID);
    if (_itemId != PTEnums::INGAME_AX) SetParam(LEADS_ON, true);  // back to the stage's page
    SetItemPackage();
    FinalButton::Declare(*BTN_buy1, [this] { BuyItem(_item1); });
    FinalButton::Declare(*BTN_buy2, [this] { BuyItem(_item2); });
    StartRoutine(Co_ShowOffers());
    OBJ_purse->SetActive(bool(InGameController::Instance().Flow()));  // on the map its counter shows as much
    RaiseCounters({ECounter::Cash}, ABOVE_EFFECTS, true);
}

// Of two rows for one place, the later counts.
void PopupPassiveItemShop::SetItemPackage() {
    using enum ServerStatics::ItemPackage::ECategory;
    for (const auto& [id, package] : Statics::Instance().item_package) {
        if (package->category != POPUP_INGAME_PASSIVE_ITEM && package->category != POPUP_INGAME_ACTIVE_ITEM) continue;
        if (GetItemCount(package->item_ids) < 0) continue;
        if (ItemIdsData::ParseItemIDs(package->item_ids)[0].item_subId != _itemId) continue;
        if (package->order == 0) Log::Error(Text::Format("order 값이 이상함! {0}", id));
        if (package->order == 1) _item1 = package;
        if (package->order == 2) _item2 = package;
    }
    if (!_item1 || !_item2) Log::Error(Text::Format("item_package lacks an offer of the item {0}", _itemId));
}

int PopupPassiveItemShop::GetItemCount(const std::string& itemIds) {
    const auto items = ItemIdsData::ParseItemIDs(itemIds);
    if (!items.empty() && !items[0].IsNull()) return items[0].item_count;
    Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    return -1;
}

Routine PopupPassiveItemShop::Co_ShowOffers() {
    for (const auto& button : {BTN_buy1, BTN_buy2}) button->gameObject->SetActive(false);
    co_await NextFrame();
    for (const auto& button : {BTN_buy1, BTN_buy2}) button->gameObject->SetActive(true);
    SetContents();
}

void PopupPassiveItemShop::SetContents() {
    if (const Package& named = _item1 ? _item1 : _item2) {
        TXT_title->SetText(ProjectExtensions::Locale(named->name));
        TXT_content->SetText(ProjectExtensions::Locale(named->desc));
    }
    IMG_item1->sprite = IMG_item2->sprite =
        Resources::Load<Sprite>(Text::Format("Textures/CommonReward/reward_{0}", _itemId));

    const auto showOffer = [](const Package& package, GameObject& card, Label& count, Label& price) {
        card.SetActive(package != nullptr);
        if (!package) return;
        count.SetText(Text::Format("x{0}", GetItemCount(package->item_ids)));
        price.SetText(Text::Format("{0:N0}", package->cash));
    };
    showOffer(_item1, *OBJ_item_1, *TXT_item1_count, *TXT_price1);
    showOffer(_item2, *OBJ_item_2, *TXT_item2_count, *TXT_price2);
    if (_item2) TXT_price2_origin->SetText(Text::Format("{0:N0}", _item2->dc_original));
}

void PopupPassiveItemShop::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button && !IsClosed()) CloseBy(CLOSED_BY_CLOSE_BUTTON);
}

void PopupPassiveItemShop::BuyItem(const Package& package) {
    if (!package) return;
    if (ServerModel::Instance().user_attr->cash < package->cash) return OpenCashShopPopup();

    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this), package](bool isBought) {
        if (!isBought) return Log::Error("BuyItem Error");
        IndicatorUI::Show(IndicatorText::INDICATOR_BUY_COMPLETE,
                          {{IndicatorParam::item_name, ProjectExtensions::Locale(package->name)},
                           {IndicatorParam::item_count, Text::From(GetItemCount(package->item_ids))}},
                          0.75f, IndicatorUI::TO_LOWER_EDGE);
        if (self) self->Close();
    });
    Server::Instance().payment_package(onAnswered, package->id, "1", 1, false);
}

void PopupPassiveItemShop::OpenCashShopPopup() {
    const auto comeBack = [itemId = _itemId, isRestart = GetParam<bool>(EParam::OPEND_BY_RESTART_POPUP)](auto&) {
        PopupManager::Instance().Reserve<PopupPassiveItemShop>(
            {{EParam::ITEM_ID, itemId}, {EParam::OPEND_BY_RESTART_POPUP, isRestart}}, ReturnFromShop);
    };
    CloseBy(CLOSED_BY_NOT_ENOUGH_CASH);
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
    PopupCashShopV2::ReservePopup(false, {}, comeBack, nullptr);
}

void PopupPassiveItemShop::CloseBy(const char* reason) {
    SetParam(CLOSED_BY, std::string(reason));
    Close();
}

void PopupPassiveItemShop::ReturnFromShop(const Parameters& answer) {
    if (answer.Get<std::string>(CLOSED_BY) == CLOSED_BY_NOT_ENOUGH_CASH) return;
    if (answer.Get<int>(EParam::ITEM_ID) == PTEnums::INGAME_AX) {
        for (const auto& button : GameObject::FindComponents<ItemRemoveAtInfo>()) button->OnPopupShopClosed();
        return;
    }
    // On the world map and the title there is no stage whose flow could open the popup.
    const Parameters parameters = {{PopupInGameStart::EParam::IS_HIGH_STAGE, InGameStarter::IsHighLevel()}};
    const InGameController& stage = InGameController::Instance();
    if (answer.Get<bool>(EParam::OPEND_BY_RESTART_POPUP) && stage.MissionFinisher())
        stage.MissionFinisher()->OpenStageRestartPopup(parameters, true);
    else if (stage.Flow()) stage.Flow()->GoToInGame(false, parameters);
    else PopupInGameStart::PreProcess([parameters] { PopupManager::Instance().Show<PopupInGameStart>(parameters); });
}

void PopupPassiveItemShop::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_item_1, OBJ_item_2, OBJ_purse, IMG_item1, IMG_item2, BTN_close, BTN_buy1, BTN_buy2, TXT_title,
           TXT_content, TXT_item1_count, TXT_price1, TXT_item2_count, TXT_price2, TXT_price2_origin);
}
