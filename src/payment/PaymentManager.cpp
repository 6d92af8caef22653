/*
 * Leads a purchase from the check for open orders through the server's ticket and the store's sale
 * to the server's acceptance. New and left-over orders share OnResponsedPurchase and
 * OnServerAccept, which marks the waiting Buyer as served or notes left-over goods as late. A Pass
 * sends the store's open orders one after another; requests that come while it is sending wait for
 * the next pass. Buyer and Pass are kept alive by callbacks, and the members here only observe
 * them. The marker file is set before an order is sent and cleared when the purchase or pass ends.
 */
#include "payment/PaymentManager.h"

#include <algorithm>
#include <utility>

#include "account/QorParloSDK.h"
#include "core/ExtensionMethod.h"
#include "core/files/FileIOExtension.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/Payment.h"
#include "device/AnalyticsManager.h"
#include "device/TinyTrack.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "payment/BoughtGoods.h"
#include "payment/LateOrders.h"
#include "payment/PaymentService.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "ui/popup/PopupManager.h"

struct PaymentManager::Buyer {
    PaymentCallback callback;
    int paymentId;
    std::string productId, campaign;
    bool isSubs;
    int giftTargetId;
    bool isServed = false;  // the server has accepted an order of this product meanwhile, whoever sent it
};

struct PaymentManager::Pass {
    std::vector<PassCallback> callbacks;
    std::vector<UnfinishedPayment> stack;  // not sent yet; the last goes first
    int salesEndedBefore;                  // the store's list can lack any later sale
    // Read from the stack, which must therefore stay declared above it. It keeps the full number
    // while the stack shrinks.
    int found = int(stack.size());
    int accepted = 0;
    std::string productId = {};               // of the order that was sent last
    std::vector<std::string> stillOpen = {};  // products that the player has paid, as far as anybody knows
};

namespace {

bool IsTestPayment() { return !QorBuildSettings::IsService(); }
bool IsMarket(QorPaymentSettings::MARKET market) { return QorPaymentSettings::Market() == market; }

// The table is keyed by payment id, so a store's product id takes a walk through it. The first
// match wins; null means that no row sells this product.
std::shared_ptr<ServerStatics::Payment> PaymentOfProduct(const std::string& productId) {
    for (const auto& [id, payment] : Statics::Instance().payment)
        if (payment->deployMarketItemId() == productId) return payment;
    return nullptr;
}

Json PurchaseDataOf(const StoreOrder& order) {
    Json data = Json::Object();
    if (order.order_id) data.Set("tid", *order.order_id);
    // On ONE_STORE the signed text is sent as an object if it parses as one. In the other cases it
    // stays the string that came with the order.
    const Json nested = IsMarket(QorPaymentSettings::MARKET::ONE_STORE) ? Json::Parse(order.signed_data) : Json();
    data.Set("signedData", nested.IsObject() ? nested : Json(order.signed_data));
    return data.Set("signature", order.signature);
}

// As the server wants it: a campaign without parts is "normal", a gift too.
std::string CampaignForServer(const std::optional<std::string>& campaign) {
    if (!campaign) return "";
    const std::vector<std::string> parts = Text::Split(*campaign, ';');
    return parts.size() > 1 ? parts[1] : "normal";
}

// Of an order that the server hasn't accepted. Another account's stays in the store until that player comes back, and
// one without a ticket for ever.
bool IsPlayersOrder(const StoreOrder& order) {
    // This judges by the error code of the latest server call, so it has to be asked before the
    // next order is sent.
    constexpr int UNKNOWN_TICKET = 9102;  // the player has none with this number
    return !ExtensionMethod::IsNullOrEmpty(order.ticket) && ServerModel::Instance().latestErrorCode() != UNKNOWN_TICKET;
}

std::string BuyingMarkerPath() { return Files::SaveFolder() + "/" + Crypto::Md5Hex("buying") + ".dat"; }

// The path serves as the key as well; Buying has to load the file with the same pair.
void WriteBuyingMarker(bool isBuying) {
    const std::string path = BuyingMarkerPath();
    if (FileIOExtension::SaveAsFile(isBuying, path, path) == FileIOExtension::EReturn::WRITING_ERROR)
        OfflineValidationDataManager::Instance().TellOfFullDisk();
}

}  // namespace

std::string PaymentManager::marketType() { return QORCommon::currentMarketId(); }

void PaymentManager::Init() { PaymentService::Instance().Init(IsTestPayment()); }

// A purchase

void PaymentManager::Purchase(PaymentCallback callback, Campaign campaign, int paymentId, const std::string& productId,
                              bool isSubs, int giftTargetId) {
    const auto buyer = std::make_shared<Buyer>(
        Buyer{std::move(callback), paymentId, productId, std::string(NameOf(campaign)), isSubs, giftTargetId});
    // Set before the open orders go out, because OnServerAccept finds the buyer through it and
    // marks them as served.
    _buyer = buyer;
    Log::Info(Text::Format("[PAYMENT] Try to purchase: paymentId({0}), productId({1}), enc({2}), campaign({3})",
                           paymentId, productId, Crypto::Md5Hex(productId + Text::From(paymentId)), campaign));
    HandInOpenOrders(buyer);
}

// What the player has paid before and not got yet comes first. If that is the same product, it is what they want now.
void PaymentManager::HandInOpenOrders(const std::shared_ptr<Buyer>& buyer) {
    SendOpenOrders([this, buyer, screens = Ref(&PopupManager::Instance())](const Pass& pass) {
        if (!screens) return;  // back at the title
        // Being served is tested first. If two orders of this product were open and the server
        // took one and refused the other, the product is in stillOpen too, yet the player has got
        // the goods. A new ticket is asked for only when neither test holds, since it leads to a
        // second payment.
        if (buyer->isServed) return CompletedPurchase(buyer, true, NO_ERROR_CODE);
        if (std::ranges::count(pass.stillOpen, buyer->productId) > 0)
            return CompletedPurchase(buyer, false, STILL_OPEN);
        RequestPaymentTicket(buyer);
    });
}

void PaymentManager::RequestPaymentTicket(const std::shared_ptr<Buyer>& buyer) {
    Log::Info("[PAYMENT] RequestPurchase");
    TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Purchase, STEP_ASKED);
    // Without this, a reply that brings no ticket would leave an earlier one in the model, and the
    // sale would go on with that.
    ServerModel::Instance().payment_ticket.reset();
    const std::string giftTarget = buyer->giftTargetId == 0 ? "" : Text::From(buyer->giftTargetId);
    Server::Instance().wpayment_cash_ticket(std::bind_front(&PaymentManager::OnResponsedPaymentTicket, this, buyer),
                                            buyer->paymentId, giftTarget, false);
}

void PaymentManager::OnResponsedPaymentTicket(const std::shared_ptr<Buyer>& buyer, bool isSuccess) {
    Log::Info("[PAYMENT] OnResponsedPaymentTicket");
    const std::string ticket = ServerModel::Instance().payment_ticket.value_or("");
    if (!isSuccess || ExtensionMethod::IsNullOrEmpty(ticket)) return CompletedPurchase(buyer, false, NO_ERROR_CODE);

    Log::Info("[PAYMENT] RequestPurchase => productId: " + buyer->productId);
    const auto onAnswered = [this, buyer](bool isBought, const PurchaseInfo* purchase, int errorCode) {
        ++_salesEnded;
        if (isBought) OnBought(buyer, *purchase);
        else OnNotBought(buyer, errorCode);
    };
    // Counted before the store is called, so that a pass which ends during the sale sees more
    // sales begun than had ended, and doesn't clear the whole cache.
    ++_salesBegun;
    PaymentService::Instance().Purchase(onAnswered, buyer->productId, ticket, buyer->campaign,
                                        buyer->isSubs ? PaymentService::SUBSCRIPTION : PaymentService::IN_APP,
                                        IsTestPayment());
}

void PaymentManager::OnBought(const std::shared_ptr<Buyer>& buyer, const PurchaseInfo& purchase) {
    Log::Info("[PAYMENT] Bought! signedData: ***, signature: ***");
    OnResponsedPurchase(purchase, false, [this, buyer](bool isAccepted) {
        // A refusal ends the purchase. After a lost answer nobody knows whether the goods were
        // granted, so the store's open orders are sent once more, and isServed tells whether this
        // product was among those accepted.
        if (isAccepted || !ServerFailure::IsAnswerLost()) return CompletedPurchase(buyer, isAccepted, NO_ERROR_CODE);
        SendOpenOrders([this, buyer](const Pass&) { CompletedPurchase(buyer, buyer->isServed, NO_ERROR_CODE); });
    });
}

// An error of the store can hide a payment that went through.
void PaymentManager::OnNotBought(const std::shared_ptr<Buyer>& buyer, int errorCode) {
    // The check's own result is ignored, because it is also true when an order of some other
    // product was accepted.
    const auto onChecked = [this, buyer, errorCode](bool) {
        CompletedPurchase(buyer, buyer->isServed, buyer->isServed ? NO_ERROR_CODE : errorCode);
    };
    // No popup is asked for, as CompletedPurchase tells of late goods itself. Once the products
    // have come, the check sets the buyer's paymentId to 0, and the caller gets that 0. If they
    // don't come, no order is sent and the store's error is reported.
    CheckUnfinishedPaymentWithGettingProductInfo(onChecked, false);
}

void PaymentManager::CompletedPurchase(const std::shared_ptr<Buyer>& buyer, bool isSuccess, int errorCode) {
    Log::Info(Text::Format(
        "[PAYMENT] CompletedPayment(success: {0}, targetPaymentId: {1}, targetProductId: {2}, errorCode : {3})",
        isSuccess, buyer->paymentId, buyer->productId, errorCode));
    EndBuying();
    // The buyer is released before the callback, which may start another purchase; released
    // afterwards, it could be the new one. The comparison spares a buyer that has already taken
    // this one's place.
    if (_buyer.lock() == buyer) _buyer.reset();
    if (buyer->callback) buyer->callback(isSuccess, buyer->paymentId, errorCode);
    LateOrders::Instance().Tell();
}

// The server's acceptance. Whatever goes wrong here, the order stays in the store.

void PaymentManager::OnResponsedPurchase(const StoreOrder& order, bool isUnfinished, ResultCallback onAnswered) {
    if (ExtensionMethod::IsNullOrEmpty(order.productId) || ExtensionMethod::IsNullOrEmpty(order.ticket)) {
        Log::Error("[PAYMENT] Invalid payment ticket!");
        return onAnswered(false);
    }
    // From here the marker says true until CompletedPurchase or CompletedUnfinishedPayment clears
    // it. If the game ends in between, the file still says so at the next start.
    BeginBuying();
    if (!PaymentOfProduct(order.productId)) {
        Log::Warning(Text::Format("[PAYEMNT]{0} is wrong order Id.", order.productId));
        // The server may still know the product by its ticket; a check that no buyer waits for will ask.
        if (!_buyer.expired()) return onAnswered(false);
    }

    // The order is copied, because the caller's object may be gone when the reply comes.
    // OnServerAccept runs before onAnswered, which may read isServed or the late orders.
    const auto onReply = [this, order, isUnfinished, onAnswered](bool isAccepted) {
        if (isAccepted) OnServerAccept(order, isUnfinished);
        onAnswered(isAccepted);
    };
    const Json optionalData = OptionalData(order.productId);
    Server& server = Server::Instance();
    // This market has its own call, which takes the ticket as a number, 0 if it can't be parsed,
    // and gets no optional data.
    if (IsMarket(QorPaymentSettings::MARKET::GALAXY)) {
        server.wpayment_samsung_accept(onReply, Text::ParseLong(order.ticket).value_or(0), "5.0", order.order_id,
                                       false);
        return;
    }
    const auto now = std::int64_t(TimeManager::GetUnixTimeStampNow());
    const std::string check = Crypto::Md5Hex(Text::Format("{0}{1}{2}", order.order_id, now, order.productId));
    QORServer::payment_cash_accept(onReply, order.ticket, CampaignForServer(order.campain), check,
                                   PurchaseDataOf(order), optionalData, false);
}

Json PaymentManager::OptionalData(const std::string& productId) const {
    // Prices are known once GetProductInfo has succeeded. Until then, or for a product that the
    // store didn't list, the order goes out with an empty object instead of being held back.
    const ProductInfo* product = _knownProducts.Find(productId);
    if (!product) return Json::Object();
    const std::int64_t member = QorParloSDK::MEMBER_NO(), nickname = QorParloSDK::NICKNAME_NO();
    Log::Info(Text::Format("[PAYEMNT] price : {0}, currency : {1}, member_no : {2}, nickname_no : {3}", product->price,
                           product->price_currency_code, member, nickname));
    return Json::Object()
        .Set("price", product->price)
        .Set("currency", product->price_currency_code)
        .Set("member_no", member)
        .Set("nickname_no", nickname);
}

void PaymentManager::OnServerAccept(const StoreOrder& order, bool isUnfinished) {
    // This comes after the acceptance, because the store's copy is what a later check would send
    // again.
    PaymentService::Instance().ClearCache(order.order_id);
    const auto payment = PaymentOfProduct(order.productId);
    if (payment && QorBuildSettings::IsService())
        AnalyticsManager::Purchase(marketType(), payment->price_US, payment->id, "usd",
                                   isUnfinished ? "unfinished" : "normal");

    if (payment) BoughtGoods::NoteDelivery(*payment);
    const auto buyer = _buyer.lock();
    // An order of the buyer's product is reported by their own callback, even if it was left over
    // from earlier. Other left-over goods go to LateOrders, which also takes null for a product
    // without a row.
    if (buyer && buyer->productId == order.productId) buyer->isServed = true;
    else if (isUnfinished) LateOrders::Instance().Add(payment.get());
    Log::Info(Text::Format("[PAYMENT] OnServerAccept (campaign: {0}, targetPaymentId: {1},  targetProductId: {2})",
                           order.campain, buyer ? buyer->paymentId : 0, order.productId));
    TinyTrack::Instance().SendTinyTrack(TinyTrack::FootType::Purchase, STEP_ACCEPTED);
}

// Unfinished purchases

void PaymentManager::CheckUnfinishedPayment(UnfinishedPaymentCallback callback) {
    // The buyer is still matched by productId, so an order that this check hands in can serve them
    // although the id is gone.
    if (const auto buyer = _buyer.lock()) buyer->paymentId = 0;
    ServerModel::Instance().payment_ticket.reset();
    SendOpenOrders([callback = std::move(callback)](const Pass& pass) {
        if (callback) callback(pass.accepted > 0, pass.found);
    });
}

void PaymentManager::SendOpenOrders(PassCallback callback) {
    // _isListing covers the time until the store's list has come and a Pass exists; _pass covers
    // the sending.
    const bool isUnderWay = _isListing || !_pass.expired();
    if (!isUnderWay) _onHandedIn.clear();  // they waited for a pass that the return to the title has dropped
    _onHandedIn.push_back(std::move(callback));
    if (!isUnderWay) BeginPass();
}

void PaymentManager::BeginPass() {
    _isListing = true;
    // The number of ended sales is taken before the store is asked, so a sale that ends during the
    // listing counts as one that the list may lack.
    const auto onListed = [this, salesEnded = _salesEnded](bool, std::vector<UnfinishedPayment> list) {
        _isListing = false;
        // Callers who came during the listing are taken along. Whoever comes later stays in
        // _onHandedIn for the next pass.
        const auto pass = std::make_shared<Pass>(Pass{std::exchange(_onHandedIn, {}), std::move(list), salesEnded});
        _pass = pass;
        SendUnfinishedPaymentData(pass);
    };
    PaymentService::Instance().CheckUnfinishedPayment(onListed, IsTestPayment());
}

void PaymentManager::SendUnfinishedPaymentData(const std::shared_ptr<Pass>& pass) {
    if (pass->stack.empty()) return CompletedUnfinishedPayment(*pass);
    // Orders A, B and C go out as C, B, A, each after the answer to the one before. The callback
    // holds the pass and calls this method again until the stack is empty.
    const UnfinishedPayment order = std::move(pass->stack.back());
    pass->stack.pop_back();
    pass->productId = order.productId;
    OnResponsedPurchase(order, true, [this, pass, order](bool isAccepted) {
        Log::Info("[PAYMENT] OnServerAccept => _unfinishedPaymentStack");
        pass->accepted += isAccepted;
        if (!isAccepted && IsPlayersOrder(order)) pass->stillOpen.push_back(order.productId);
        SendUnfinishedPaymentData(pass);
    });
}

void PaymentManager::CompletedUnfinishedPayment(Pass& pass) {
    const bool isSuccess = pass.accepted > 0;
    // If 2 sales had ended at the listing and 2 have begun by now, none was missed. A third begun
    // meanwhile gives 2 against 3, and its order may be unknown to this pass.
    const bool hasSeenAllOrders = pass.salesEndedBefore == _salesBegun;
    // With 3 found and 2 accepted the cache stays, since clearing it all would lose the third
    // order too.
    if (isSuccess && pass.accepted == pass.found && hasSeenAllOrders) PaymentService::Instance().ClearCacheAll();

    Log::Info(Text::Format("[PAYMENT] Completed unfinished payment(success: {0}, targetPaymentId: {1}, "
                           "targetProductId: {2})",
                           isSuccess, 0, pass.productId));
    EndBuying();
    // The caller still holds the pass, so without the reset it would seem under way and new
    // requests would wait for nothing.
    _pass.reset();
    // The next pass begins before the callbacks run. A callback that calls SendOpenOrders then
    // finds a listing under way and joins it; otherwise that call would clear those who are
    // waiting.
    if (!_onHandedIn.empty()) BeginPass();
    for (const auto& callback : pass.callbacks)
        Guarded("the end of a check for unfinished payments", [&] { callback(pass); });
}

void PaymentManager::CheckUnfinishedPaymentWithGettingProductInfo(ResultCallback callback, bool usingSuccessPopup) {
    const auto answer = [callback](bool isSuccess) {
        if (callback) callback(isSuccess);
    };
    if (IsMarket(QorPaymentSettings::MARKET::MYCARD)) return answer(false);

    const auto onChecked = [answer, usingSuccessPopup](bool isSuccess, int count) {
        Log::Info(Text::Format("[PROC_UPDATE_INAPP_PRODUCTS] CheckUnfinishedPayment : {0}, {1}", isSuccess, count));
        if (!isSuccess || !usingSuccessPopup) return answer(isSuccess);
        LateOrders::Instance().Tell([answer] { answer(true); });
    };
    const auto onProducts = [this, answer, onChecked](bool isSuccess) {
        Log::Info(Text::Format("[PROC_UPDATE_INAPP_PRODUCTS] GetProductInfo : {0}", isSuccess));
        // The products come first because OptionalData can add price and currency only for those
        // that are known.
        if (isSuccess) CheckUnfinishedPayment(onChecked);
        else answer(false);
    };
    GetProductInfo(onProducts, ServerStatics::Payment::GetProductIdListByMarket(marketType()), std::nullopt);
}

void PaymentManager::GetProductInfo(ResultCallback callback, const ProductIds& itemIds, const ProductIds& subsIds) {
    const auto onAnswered = [this](bool isSuccess, const ProductInfoSet& products, const PurchaseInfoSet& purchases) {
        if (isSuccess) {
            _knownProducts = products;
            _knownPurchases = purchases;
        }
        // After a failure GetSubsInfo looks in whatever that answer brought, while ProductSet and
        // PurchaseSet keep the last good one. An answer overwrites these sets, so pointers into
        // them shouldn't be kept across it.
        _purchaseSet = purchases;
        // The list is emptied before the calls, so a callback that asks again waits for another
        // answer and doesn't change the vector in this loop. Of two overlapping requests, the
        // first answer serves both callers and the second finds nobody waiting.
        for (const auto& waiting : std::exchange(_onReceivedProductInfo, {}))
            if (waiting) Guarded("the store's products", [&] { waiting(isSuccess); });
    };
    _onReceivedProductInfo.push_back(std::move(callback));
    PaymentService::Instance().GetProductInfo(onAnswered, itemIds, subsIds, IsTestPayment());
}

void PaymentManager::BeginBuying() { WriteBuyingMarker(true); }
void PaymentManager::EndBuying() { WriteBuyingMarker(false); }

bool PaymentManager::Buying() {
    const std::string path = BuyingMarkerPath();
    // A missing or unreadable file counts as no purchase under way.
    return Files::Exists(path) && FileIOExtension::LoadFromFile<bool>(path, path).value_or(false);
}
