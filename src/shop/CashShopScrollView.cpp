#include "shop/CashShopScrollView.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/statics/offers/TargetedOffer.h"
#include "engine/Log.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "shop/TargetedOfferManager.h"
#include "shop/panels/PrefabCashShopScrollViewCell.h"
#include "shop/panels/PrefabCashShopSmallPanel.h"

using ServerStatics::Payment;

COMPONENT(CashShopScrollView);

void CashShopScrollView::Init() {
    gameObject->SetActive(true);
    _factory.emplace(*transform);
    for (const auto key : {EObserverEventKey::CASH_SHOP_SCROLL_LOCK, EObserverEventKey::CASH_SHOP_UPDATE_ITEMS,
                           EObserverEventKey::CASH_SHOP_PANEL_REMOVED})
        ObserverManager::it().AddEventListener(*this, key);
}

void CashShopScrollView::Clear() { ObserverManager::it().RemoveEventListener(*this); }

void CashShopScrollView::Display() {
    SetTotalCellCount(int(_items.size()));
    Refresh();
    SetScrollEnable(true);
}

void CashShopScrollView::SetScrollEnable(bool inEnable) { _MyScrollRect->SetEnabled(inEnable && _isExtended); }

void CashShopScrollView::ReceiveEvent(EObserverEventKey key, const Parameters& parameters) {
    if (key == EObserverEventKey::CASH_SHOP_UPDATE_ITEMS) return RenewTargetedOffers();
    if (key == EObserverEventKey::CASH_SHOP_SCROLL_LOCK) {
        if (parameters.Has("ENABLED")) SetScrollEnable(parameters.Get<bool>("ENABLED"));
        return;
    }
    // A pack in a large panel stays where it was bought, as long as it can be bought again.
    const auto panel = parameters.Get<Ref<CashShopPanelBase>>("TARGET");
    if (!panel || (panel->PanelType == EPanelType::CUSTOM && Payment::CheckPaymentCount(*panel->Payment()))) return;
    UpdateItems(_isExtended);
    Display();
}

// The columns

static CashShopScrollView::Payments OnSale(Payment::Category category) {
    auto payments = Payment::GetAvailablePayment(category);
    std::erase_if(payments, [](const auto& payment) { return !Payment::CheckPaymentCount(*payment); });
    return payments;
}

void CashShopScrollView::UpdateItems(bool isExtended) {
    _isExtended = isExtended;
    Payments itemPacks = OnSale(Payment::Category::item_pack);
    const Payments cashPacks = OnSale(Payment::Category::cash);
    const Payments customOffers = GetCustomOffers(itemPacks, Payment::GetLastPaymentPrice());
    if (customOffers.size() != CUSTOM_OFFER_COUNT) Log::Error("맞춤 오퍼의 개수가 2개가 아닙니다");

    _items.clear();
    if (isExtended) {
        _items = TargetedOffers();
        AddCustomOffers(customOffers, CUSTOM_OFFER_COUNT);
        AddTwoRows(EPanelType::ITEM_PACK, itemPacks);
        AddTwoRows(EPanelType::CASH_PACK, cashPacks);
    } else {
        const Columns offers = TargetedOffers();
        const auto others = offers.begin() + (offers.empty() ? 0 : 1);
        _items.assign(offers.begin(), others);
        AddCustomOffers(customOffers, CUSTOM_OFFER_COUNT - _items.size());
        AddStandardCashPacks(cashPacks);
        PreferBetter({others, offers.end()});
    }
}

CashShopScrollView::Payments CashShopScrollView::GetCustomOffers(Payments& itemPacks, int lastPrice) {
    Payments taken;
    for (auto pack = itemPacks.begin(); pack != itemPacks.end() && taken.size() < CUSTOM_OFFER_COUNT;) {
        if ((*pack)->price >= lastPrice || size_t(itemPacks.end() - pack) <= CUSTOM_OFFER_COUNT) {
            taken.push_back(*pack);
            pack = itemPacks.erase(pack);
        } else {
            ++pack;
        }
    }
    return taken;
}

// Those that are still wrapped come first, and of two alike the one that ends sooner.
CashShopScrollView::Columns CashShopScrollView::TargetedOffers() {
    Columns columns;
    auto offers = TargetedOfferManager::Instance().GetOffersToDisplay();
    std::ranges::stable_sort(offers, {}, [](const auto& offer) {
        return std::pair(ExtensionMethod::BoolValue(offer->is_received), offer->EndDate);
    });
    for (const auto& offer : offers) {
        const auto payment = Payment::GetPaymentById(offer->Offer->GetPaymentId());
        if (!payment) Log::Warning("The targeted offer " + offer->offer_id + " has no product in this store");
        else
            columns.push_back({.Type = EPanelType::TARGETED,
                               .Order = int(columns.size()),
                               .Payments = {payment},
                               .UserTargetedOffer = offer});
    }
    return columns;
}

void CashShopScrollView::AddCustomOffers(const Payments& packs, size_t most) {
    for (size_t order = 0; order < std::min(packs.size(), most); ++order)
        _items.push_back({.Type = EPanelType::CUSTOM, .Order = int(order), .Payments = {packs[order]}});
}

static std::shared_ptr<Payment> PaymentAt(const CashShopScrollView::Payments& payments, size_t index) {
    return index < payments.size() ? payments[index] : nullptr;
}

void CashShopScrollView::AddStandardCashPacks(const Payments& cashPacks) {
    const TargetedOfferManager& offers = TargetedOfferManager::Instance();
    const EPanelType gift = offers.FreeCashPossible()      ? EPanelType::FREE_CASH
                            : offers.AdsFreeCashPossible() ? EPanelType::ADS
                                                           : EPanelType::CASH_PACK;
    if (!cashPacks.empty() || gift != EPanelType::CASH_PACK)
        _items.push_back({EPanelType::CASH_PACK, gift, 0, {PaymentAt(cashPacks, 0), PaymentAt(cashPacks, 2)}});
    _items.push_back({EPanelType::CASH_PACK, EPanelType::MORE, 0, {PaymentAt(cashPacks, 1)}});
}

// Nobody finds more coins for the same price behind "More": such an offer takes the pack's place.
void CashShopScrollView::PreferBetter(const Columns& otherOffers) {
    const auto coins = [](const Payment& product) { return product.count + product.count_bonus; };
    const auto isBetter = [&](const CashShopScrollViewCellData& offer) {
        const Payment& product = *offer.Payments[0];
        return std::ranges::any_of(_items, [&](const auto& column) {
            return std::ranges::any_of(column.Payments, [&](const auto& shown) {
                return shown && shown->price == product.price && coins(*shown) < coins(product);
            });
        });
    };
    const auto better = std::ranges::find_if(otherOffers, isBetter);
    const auto pack = std::ranges::find(_items, EPanelType::CUSTOM, &CashShopScrollViewCellData::Type);
    if (better != otherOffers.end() && pack != _items.end()) *pack = *better;
}

// The first half above, the second below.
void CashShopScrollView::AddTwoRows(EPanelType type, const Payments& payments) {
    const size_t columns = (payments.size() + 1) / 2;
    for (size_t column = 0; column < columns; ++column)
        _items.push_back({type, type, int(column), {payments[column], PaymentAt(payments, columns + column)}});
}

// An offer that was opened keeps its column, and comes back open when it is scrolled into view again.
void CashShopScrollView::RenewTargetedOffers() {
    const auto& held = ServerModel::Instance().cashshop_targeted_offer_set;
    for (auto& column : _items)
        if (auto& offer = column.UserTargetedOffer) offer = held.Get(offer->offer_id, offer);
}

// Their places

float CashShopScrollView::GetSpaceBetweenLines(int line) const {
    if (size_t(line) + 1 >= _items.size()) return 0;
    const bool startsNextKind = int(_items[size_t(line) + 1].Type) == int(_items[size_t(line)].Type) + 1;
    return spaceBetweenLines() * (_isExtended && startsNextKind ? 3 : 1);
}

float CashShopScrollView::LengthBefore(int line) const {
    float length = 0;
    for (int before = 0; before < line; ++before) length += GetCellSizeAt(before) + GetSpaceBetweenLines(before);
    return length;
}

// Columns that don't fill the window stand in its middle.
float CashShopScrollView::GetPositionX(int line, int) const {
    if (size_t(line) >= _items.size()) return 0;
    const float start = std::max(_frontBorder, (viewSize() - LengthBefore(int(_items.size()))) / 2);
    return start + LengthBefore(line) + GetCellSizeAt(line) / 2;
}

void CashShopScrollView::ResetContentSize() {
    const float length = _frontBorder + LengthBefore(int(_items.size())) + _backBorder;
    _contentRect->SetSize({std::max(viewSize(), length), _contentRect->Size().y});
}

void CashShopScrollView::UpdateCellStatus() {
    // One column more on either side, since the view swings as it unfolds.
    const float middle = currentContentLocation() + viewSize() / 2;
    const float reach = viewSize() / 2 + CashShopScrollViewCellData::LARGE_PANEL_WIDTH;
    for (int line = 0; line < std::min(_lineCount, int(_items.size())); ++line) {
        const Vector2 place = GetPosition(line, 0);
        const bool isInView = std::abs(place.x - middle) < reach;
        if (isInView == _enabledCellDic.Has(line)) continue;
        if (isInView) {
            _enabledCellDic.Set(line, CreateCellList(line)).front()->rectTransfrom().SetAnchoredPosition(place);
        } else {
            PushToPool(_enabledCellDic[line].front());
            _enabledCellDic.Remove(line);
        }
    }
}

void CashShopScrollView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    Cast<PrefabCashShopScrollViewCell>(cell)->SetInfo(*_factory, _items[size_t(line)]);
}

// "More"

std::vector<Ref<Transform>> CashShopScrollView::CacheOldCells(Transform& inContainer) {
    std::vector<Ref<Transform>> oldCells;
    for (int line = 0; line < _lineCount; ++line)
        for (const auto& cell : _enabledCellDic.Get(line)) {
            cell->transform->SetParent(&inContainer);
            cell->transform->SetAsFirstSibling();  // the leftmost lies on top
            oldCells.push_back(cell->transform);
        }
    _enabledCellDic.Clear();
    return oldCells;
}

void CashShopScrollView::ChangeToExtendedView(Vector3 inSrcPos) {
    gameObject->SetActive(false);
    _unfoldsFrom = inSrcPos;
    UpdateItems(true);
}

void CashShopScrollView::UnfoldExtendedView() {
    gameObject->SetActive(true);
    Display();
    SetScrollEnable(false);
    for (const auto& [line, cells] : _enabledCellDic)
        for (const auto& cell : cells) {
            cell->transform->SetPosition(_unfoldsFrom);
            cell->transform->SetAsFirstSibling();
            Tween::MoveAnchored(cell->rectTransfrom(), GetPosition(line, 0), UNFOLD_SECONDS).Ease(EEase::OUT_CIRC);
        }
}

void CashShopScrollView::OnAdsFreeCashReceived(const std::string& inReward) {
    for (const auto& panel : gameObject->GetComponentsInChildren<PrefabCashShopSmallPanel>()) {
        if (panel->PanelType != EPanelType::ADS) continue;
        SetScrollEnable(false);
        if (const int count = ItemIdsData(inReward).item_count; count > 0) panel->DisplayCoinEffect(count);
        panel->ChangePanelTo(EPanelType::CASH_PACK);
        return TargetedOfferManager::Instance().UpdateNewSign();
    }
}
