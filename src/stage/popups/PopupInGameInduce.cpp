#include "stage/popups/PopupInGameInduce.h"

#include "data/ItemIdsData.h"
#include "data/PTEnums.h"
#include "data/model/GoodsSignal.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/offers/FailItemOffer.h"
#include "data/statics/shop/ItemPackage.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/goals/MissionManager.h"
#include "server/Server.h"
#include "shop/PopupCashShopV2.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"

using ProjectExtensions::Locale;

COMPONENT(PopupInGameInduce);

void PopupInGameInduce::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_itemImage, IMG_freeFerrow, BTN_close, BTN_use, BTN_buy, TXT_title, TXT_itemCount, TXT_price,
           TXT_oldPrice, TXT_discountedPrice);
}

void PopupInGameInduce::PrevOpen() {
    QorPopup::PrevOpen();
    FinalButton::Declare(*BTN_buy, [this] { PurchaseItem(); });
    StartRoutine(Co_SetSlicedImage());
}

Routine PopupInGameInduce::Co_SetSlicedImage() {
    BTN_use->gameObject->SetActive(false);
    BTN_buy->gameObject->SetActive(false);
    co_await NextFrame();
    SetData();
}

void PopupInGameInduce::SetData() {
    _targetOffer = GetParam<std::shared_ptr<ServerStatics::FailItemOffer>>(EParam::TARGET);
    if (_targetOffer)
        _targetItemPackage = ServerStatics::ItemPackage::GetItemPackageById(_targetOffer->item_package_id);
    if (!_targetItemPackage) return Log::Error("valid item_package is NOT exist");
    const auto items = ItemIdsData::ParseItemIDs(_targetItemPackage->item_ids);
    if (items.empty() || items.front().IsNull()) return Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    _itemId = items.front().item_subId;
    _itemCount = items.front().item_count;

    SetType();
    SetContents();
    SetButtonText();
    MessageBroker::Subscribe<MessageGoods>(*this, [this](const auto&) { Refresh(); });
    if (_type != EType::USE_OWN_ITEM && _targetItemPackage->id > 0) LogOffer();
}

void PopupInGameInduce::Refresh() {
    if (IsClosed() || SimpleLoading::IsShowing()) return;  // that one is being bought here
    SetType();
    SetContents();
    SetButtonText();
}

void PopupInGameInduce::SetType() {
    if (InGameItemManager::OwnedCount(_itemId) > 0) _type = EType::USE_OWN_ITEM;
    else _type = _targetItemPackage->dc_original < 1 ? EType::BUY_ITEM : EType::BUY_DISCOUNTED_ITEM;
}

void PopupInGameInduce::SetContents() {
    TXT_title->SetText(Locale(_targetOffer->title));
    TXT_itemCount->gameObject->SetActive(_type != EType::USE_OWN_ITEM);
    TXT_itemCount->SetText(Text::Format("x{0}", _itemCount));
    IMG_itemImage->sprite = Resources::Load<Sprite>(Text::Format("Textures/CommonReward/reward_{0}_big", _itemId));
    IMG_freeFerrow->gameObject->SetActive(_targetOffer->bonus_ferrow > 0);
}

void PopupInGameInduce::SetButtonText() {
    const auto setPrice = [](Label& label, bool isShown, int price) {
        label.gameObject->SetActive(isShown);
        label.SetText(Text::Format("{0:N0}", price));
    };
    BTN_use->gameObject->SetActive(_type == EType::USE_OWN_ITEM);
    BTN_buy->gameObject->SetActive(_type != EType::USE_OWN_ITEM);
    setPrice(*TXT_price, _type == EType::BUY_ITEM, _targetItemPackage->cash);
    setPrice(*TXT_oldPrice, _type == EType::BUY_DISCOUNTED_ITEM, _targetItemPackage->dc_original);
    setPrice(*TXT_discountedPrice, _type == EType::BUY_DISCOUNTED_ITEM, _targetItemPackage->cash);
}

void PopupInGameInduce::LogOffer() const {
    const Json vars = Json::Object()
                          .Set("season", std::to_string(InGameDataManager::it().CurrentEpId()))
                          .Set("stage", std::to_string(MissionManager::it().TrimmedStageId()))
                          .Set("packageId", std::to_string(_targetItemPackage->id))
                          .Set("type", _type == EType::BUY_ITEM ? "BUY_ITEM" : "BUY_DISCOUNTED_ITEM");
    Server::Instance().logs_stats({}, "ingame_fail_item_offer", vars, false);
}

void PopupInGameInduce::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsClosed()) return;
    if (BTN_close == &button) Close();
    else if (BTN_use == &button) EquipAndClose();
}

void PopupInGameInduce::PurchaseItem() {
    if (InGameItemManager::OwnedCount(_itemId) > 0) return Refresh();
    if (ServerModel::Instance().user_attr->cash < _targetItemPackage->cash) {
        AnalyticsManager::GoodsShop(AnalyticsManager::Path::No_CASH);
        return PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
    }
    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this)](bool isBought) {
        if (!isBought) Log::Error("BuyItem Error");
        else if (self) self->OnPurchased();
    });
    Server::Instance().payment_package(onAnswered, _targetItemPackage->id, "1", 1, false);
}

void PopupInGameInduce::OnPurchased() {
    IndicatorUI::Show(IndicatorText::INDICATOR_BUY_COMPLETE,
                      {{IndicatorParam::item_name, Locale(Text::Format("INGAME_ITEM_{0}", _itemId))},
                       {IndicatorParam::item_count, std::to_string(_itemCount)}},
                      0.75f, IndicatorUI::TO_LOWER_EDGE);
    EquipAndClose();
}

void PopupInGameInduce::EquipAndClose() {
    using enum InGameItemManager::EEquippedBy;
    InGameItemManager::it().EquipPassiveItem(_itemId, POPUP_INDUCE);
    if (_targetOffer->bonus_ferrow > 0)
        InGameItemManager::it().EquipPassiveItem(PTEnums::INGAME_FERROW, FREE_ITEM_BY_POPUP_INDUCE);
    Close();
}
