/*
 * Sells a product in a chain of steps: ticket, authorisation, MyCard's screen, acceptance of the
 * receipt. The callback that waits for a step holds the shared Trade, while _trade merely lets
 * Recover see which purchase is waiting. The authorisation code is saved before the screen opens
 * and goes after acceptance or a settled recovery. What a recovery has granted is found by
 * comparing purchase counts from before and after it. Init has to come first, since it sets the
 * user and the file that the rest works with.
 */
#include "payment/MycardManager.h"

#include <map>

#include "core/files/FileIOExtension.h"
#include "data/model/ServerModel.h"
#include "data/model/StoredTimes.h"
#include "data/model/records/shop/MycardResult.h"
#include "data/statics/Statics.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "payment/BoughtGoods.h"
#include "payment/LateOrders.h"
#include "payment/mycard/QorMycardManager.h"
#include "payment/mycard/QorMycardSetting.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "storage/KeySettings.h"

using ServerStatics::Payment;

struct MycardManager::Trade {
    Callback callback;
    int paymentId;
    std::string productName;
    float price;
    // Counted while the trade is being made, from the paymentId declared above it. If it was 2
    // then and a recovery grants one more, 3 > 2 makes the trade served.
    int boughtBefore = Payment::GetPaymentCount(paymentId);

    bool IsServed() const { return Payment::GetPaymentCount(paymentId) > boughtBefore; }
    void Report(EPurchaseResult result) const {
        if (callback) callback(result, paymentId);
        LateOrders::Instance().Tell();
    }
};

// The code file's pass phrase, and the beginning of its name.
static std::string CodeFileKey() { return KeySettings::Get("MYCARD_CODES"); }

void MycardManager::Init(bool sandboxMode, const std::string& userId) {
    _sandboxMode = sandboxMode;
    _userId = userId;
    QorMycardManager::Create().Init();
    // Init can run again for another user. The former user's codes and path go first, so that the
    // early returns below leave neither behind.
    _authCodeDic.Clear();
    _codeFile.clear();
    // The length is given because a view made from the bare literal would end before its zero
    // character.
    if (userId.find_first_of(std::string_view("/\\.\0", 4)) != std::string::npos)
        return Log::Error("[PAYMENT] The user id can't be part of a file's name; authorisation codes are not saved");

    _codeFile = Files::SaveFolder() + "/" + CodeFileKey() + userId;
    if (!Files::Exists(_codeFile)) return;
    if (auto codes = FileIOExtension::LoadFromFile<decltype(_authCodeDic)>(_codeFile, CodeFileKey()))
        _authCodeDic = std::move(*codes);
}

void MycardManager::Purchase(Callback callback, int paymentId, const std::string& productName, float price) {
    // Made before Recover is called: the count must be older than what the recovery grants, and
    // the recovery's answer looks for the trade in _trade.
    const auto trade = std::make_shared<Trade>(Trade{std::move(callback), paymentId, productName, price});
    _trade = trade;
    if (!HasOpenTrades()) return RequestTicket(trade);
    Recover([this, trade](bool isAnswered) {
        if (trade->IsServed()) return trade->Report(EPurchaseResult::SUCCESS);
        if (!isAnswered) return trade->Report(EPurchaseResult::NO_TICKET);  // it may be paid already
        RequestTicket(trade);
    });
}

void MycardManager::RequestTicket(const std::shared_ptr<Trade>& trade) {
    Server::Instance().wpayment_cash_ticket(std::bind_front(&MycardManager::OnTicket, this, trade), trade->paymentId,
                                            "", false);
}

void MycardManager::OnTicket(const std::shared_ptr<Trade>& trade, bool isSuccess) {
    if (!isSuccess) return trade->Report(EPurchaseResult::NO_TICKET);
    const Json authData = AuthData(*trade, ServerModel::Instance().payment_ticket.value_or(""));
    Server::Instance().wpayment_mycard_auth(std::bind_front(&MycardManager::OnAuthorised, this, trade), authData,
                                            false);
}

Json MycardManager::AuthData(const Trade& trade, const std::string& ticket) const {
    // An array, because the hash takes the values in exactly this order. The company key is hashed
    // last and isn't put into the data.
    const std::pair<const char*, std::string> members[] = {
        {"FacServiceId", QorMycardSetting::FacServiceId()},
        {"FacTradeSeq", ticket},
        {"TradeType", "1"},
        {"CustomerId", _userId},
        {"PaymentType", ""},
        {"ItemCode", ""},
        {"ProductName", trade.productName},
        {"Amount", Text::Format("{0:#.##}", trade.price)},
        {"Currency", QorMycardSetting::CurrencyOfPlayer()},
        {"SandBoxMode", _sandboxMode ? "true" : "false"},
    };
    Json data = Json::Object();
    std::vector<std::string> hashed;
    for (const auto& [key, value] : members) {
        data.Set(key, value);
        hashed.push_back(value);
    }
    hashed.push_back(QorMycardSetting::CompanyKey());
    return data.Set("Hash", QorMycardManager::GetHash(hashed));
}

void MycardManager::OnAuthorised(const std::shared_ptr<Trade>& trade, bool isSuccess) {
    // Taken out of the model even when the call has failed, so that no later answer can be read
    // with this result.
    const auto reply = std::exchange(ServerModel::Instance().mycard_result, nullptr);
    if (!isSuccess) return trade->Report(EPurchaseResult::AUTH_FAIL);
    const AuthCodeResult authorisation(reply ? reply->result : "");
    // Saved before the screen opens: if the game ends while the player is paying, the next
    // recovery still knows of the trade.
    if (!authorisation.AuthCode.empty()) AddAuthCode(authorisation.AuthCode);

    QorMycardManager& screen = QorMycardManager::Create();
    if (screen.IsPlaying()) return trade->Report(EPurchaseResult::PLUGIN_PROCESSING);
    const auto onClosed = [this, trade](QorMycardManager::EResult result, const std::string& code,
                                        const std::string& receipt) {
        using enum QorMycardManager::EResult;
        if (result == SUCEESS) return SendReceipt(trade, code, receipt);
        // The code stays after a cancellation too, so the next purchase starts with a recovery. It
        // is dropped when one is settled that began after the code had become old enough.
        if (result == CANCEL) return trade->Report(EPurchaseResult::CANCELLED);
        ReportAfterRecovery(trade, EPurchaseResult::MYCARD_SDK_FAIL);
    };
    screen.Process(onClosed, authorisation, _sandboxMode);
}

void MycardManager::SendReceipt(const std::shared_ptr<Trade>& trade, const std::string& code,
                                const std::string& receipt) {
    const auto onAnswered = [this, trade, code](bool isAccepted) {
        if (!isAccepted) return ReportAfterRecovery(trade, EPurchaseResult::ACCEPT_FAIL);
        RemoveAuthCode(code);
        if (const auto payment = Payment::GetPaymentById(trade->paymentId)) BoughtGoods::NoteDelivery(*payment);
        trade->Report(EPurchaseResult::SUCCESS);
    };
    Server::Instance().wpayment_mycard_accept(onAnswered, code, Json::Parse(receipt), false);
}

// It can be paid all the same. The code stays until the server has looked through the open trades.
void MycardManager::ReportAfterRecovery(const std::shared_ptr<Trade>& trade, EPurchaseResult failure) {
    Recover([trade, failure](bool) { trade->Report(trade->IsServed() ? EPurchaseResult::SUCCESS : failure); });
}

void MycardManager::Recover(std::function<void(bool isAnswered)> onDone) {
    // The difference tells what has come: a count that goes from 1 to 2 means a delivery. From 1
    // to 3 is still noted once, since the loop below goes by product.
    std::map<int, int> boughtBefore;
    for (const auto& [id, payment] : Statics::Instance().payment)
        boughtBefore[payment->id] = Payment::GetPaymentCount(payment->id);

    // The codes are picked when the request goes out. One that is added or grows old enough before
    // the answer isn't removed by it.
    const auto onAnswered = [this, boughtBefore, codes = AuthCodeArr(), onDone = std::move(onDone)](bool isSettled) {
        if (isSettled)
            for (const std::string& code : codes) RemoveAuthCode(code);
        const auto trade = _trade.lock();
        for (const auto& [id, count] : boughtBefore) {
            if (Payment::GetPaymentCount(id) <= count) continue;
            const auto payment = Payment::GetPaymentById(id);
            if (payment) BoughtGoods::NoteDelivery(*payment);
            // The waiting purchase hears of its own product through IsServed, so listing it here
            // would tell the player twice.
            if (!trade || trade->paymentId != id) LateOrders::Instance().Add(payment.get());
        }
        // A refusal counts as an answer too. With false, Purchase asks for no new ticket unless
        // the goods have come.
        onDone(isSettled || !ServerFailure::IsAnswerLost());
    };
    Server::Instance().wpayment_mycard_recover(onAnswered, false);
}

std::vector<std::string> MycardManager::AuthCodeArr() const {
    std::vector<std::string> codes;
    for (const auto& [code, added] : _authCodeDic)
        if (StoredTimes::HasPassedOrLiesAhead(TimeSpan::FromMinutes(RECOVER_AFTER_MINUTES), added, DateTime::UtcNow()))
            codes.push_back(code);
    return codes;
}

void MycardManager::AddAuthCode(const std::string& code) {
    _authCodeDic.Set(code, DateTime::UtcNow());
    SaveAuthCodes();
}

// Recover calls this while it loops over its own copy of the codes, so changing the map doesn't
// disturb that loop.
void MycardManager::RemoveAuthCode(const std::string& code) {
    _authCodeDic.Remove(code);
    SaveAuthCodes();
}

void MycardManager::SaveAuthCodes() const {
    // The codes in memory are kept, so recovery still works until the game ends or Init runs
    // again.
    if (FileIOExtension::SaveAsFile(_authCodeDic, _codeFile, CodeFileKey()) != FileIOExtension::EReturn::SUCCESS)
        Log::Error("[PAYMENT] The authorisation codes could not be saved");
}
