// Purchases with real money. A ticket says who buys what, and is settled once: its goods are granted when the store's
// receipt, or the card company's word, proves that it was paid. The same proof again succeeds without goods.

#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Inventory.h"
#include "localserver/Purchases.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

// Its row of error_msgs shows nothing: a buyer gets the shop's alert, and a kept order comes again at every check.
constexpr int PAYMENT_REFUSED = 9101;
// As silent. It tells the game that an order in the store is another account's.
constexpr int UNKNOWN_TICKET = 9102;

// A ticket keeps its own copy of product and goods, so what was paid for is granted also when the tables have changed.
constexpr const char* PAYMENT_TABLES = R"(
    CREATE TABLE IF NOT EXISTS tickets (
        ticket TEXT PRIMARY KEY, player TEXT NOT NULL, payment TEXT NOT NULL, product TEXT NOT NULL,
        goods TEXT NOT NULL, order_id TEXT UNIQUE);
    CREATE TABLE IF NOT EXISTS card_trades (
        code TEXT PRIMARY KEY, ticket TEXT NOT NULL UNIQUE REFERENCES tickets, is_paid INTEGER NOT NULL DEFAULT 0);
)";

struct Ticket {
    std::string number, payment, product, goods;
    bool isSettled;
};

[[noreturn]] void RefusePayment(std::string reason) { throw Refusal{PAYMENT_REFUSED, std::move(reason)}; }

std::string PaymentKey(std::string_view name) {
    return Json::Parse(Files::ReadContent("settings/Keys.json").value_or(""))[name].AsText();
}

std::string StoreSignature(std::string_view text) { return Crypto::SignHex(text, PaymentKey("PRETEND_STORE")); }

// Tickets

bool IsSoldOut(Call& call, const Json& payment) {
    const int limit = payment["max_pay_count"].AsInt();
    return limit > 0 && Purchases::CountTowardsLimit(call, payment) >= limit;
}

// Random, so that an order left from a deleted database matches no ticket.
std::string UnusedTicketNumber(Call& call) {
    constexpr int SMALLEST = 100'000'000, LIMIT = 1'000'000'000;
    for (;;) {
        const std::string number = Text::From(call.random.Int(SMALLEST, LIMIT));
        if (!call.database.First("SELECT 1 FROM tickets WHERE ticket = ?", {number})) return number;
    }
}

// All rules are applied here, before money moves. What has been paid is never refused for one of them.
void IssueTicket(Call& call) {
    const std::string id = Text::From(call.Number("payment_id"));
    const Json payment = call.tables.Row("payment", "id", id);
    if (!payment) throw Refusal{Refusal::NOT_ALLOWED, "there is no such product"};
    if (call.Has("gift_target_id")) throw Refusal{Refusal::NOT_ALLOWED, "no product is sold as a gift"};
    if (IsSoldOut(call, payment)) throw Refusal{Refusal::NOT_ALLOWED, "the player has bought it as often as they may"};

    const std::string number = UnusedTicketNumber(call), product = payment["market_item_id"].AsText();
    call.database.Run("INSERT INTO tickets (ticket, player, payment, product, goods) VALUES (?, ?, ?, ?, ?)",
                      {number, call.Caller().userId, id, product, Purchases::GoodsOf(call, payment)});
    call.Answer("payment_ticket", number);
    call.Answer("payment_enc", Crypto::Md5Hex(product + id));
}

Ticket CallersTicket(Call& call, const std::string& number) {
    const auto rows = call.database.Run(
        "SELECT payment, product, goods, order_id IS NOT NULL FROM tickets WHERE ticket = ? AND player = ?",
        {number, call.Caller().userId});
    if (rows.empty()) throw Refusal{UNKNOWN_TICKET, "the player has no such ticket"};
    return {number, rows[0][0], rows[0][1], rows[0][2], rows[0][3] == "1"};
}

void ShowGoods(Call& call) {
    call.AnswerWithGoods();
    call.AnswerWith(Purchases::COLLECTION);
}

void Settle(Call& call, const Ticket& ticket, const std::string& orderId) {
    if (!ticket.isSettled) {
        call.database.Run("UPDATE tickets SET order_id = ? WHERE ticket = ?", {orderId, ticket.number});
        call.Grant(ticket.goods);
        for (const Goods& goods : Goods::Parse(ticket.goods))
            if (goods.type == Goods::CASH) Inventory(call.Caller(), call.tables).MarkAsBought(goods.count);
        Purchases::Note(call, ticket.payment);
    }
    ShowGoods(call);
}

// The stores

// Builds for testing add an ending to a product's id, and the European edition has a beginning of its own.
bool IsProductOf(const Ticket& ticket, std::string_view productId) {
    for (const std::string& id : {ticket.product, Text::Replace(ticket.product, "gb_", "eu_")})
        if (productId == id || productId == id + ".dev" || productId == id + ".stage") return true;
    return false;
}

// The call's "payment_enc" hashes a time that isn't sent, so it can't be checked.
void AcceptReceipt(Call& call) {
    const Ticket ticket = CallersTicket(call, call.Text("payment_ticket"));
    const Json purchase = call.Object("purchase_data"), data = purchase["signedData"];
    const std::string signedText = data.IsObject() ? data.Write() : data.AsText();
    if (!Crypto::SameSecret(purchase["signature"].View(), StoreSignature(signedText)))
        RefusePayment("the store hasn't signed this receipt");

    const Json receipt = Json::Parse(signedText);
    if (!receipt["developerPayload"].View().starts_with(ticket.number + ";"))
        RefusePayment("the receipt is for another ticket");
    if (!IsProductOf(ticket, receipt["productId"].View())) RefusePayment("the receipt is for another product");
    Settle(call, ticket, receipt["orderId"].AsText());
}

// This store sends no receipt. The pretend one makes an order's id by signing ticket and product.
void AcceptOrderId(Call& call) {
    const Ticket ticket = CallersTicket(call, Text::From(call.Number("ticket_id")));
    const std::string orderId = call.Text("purchase_id");
    for (const std::string& product : {ticket.product, Text::Replace(ticket.product, "gb_", "eu_")})
        if (Crypto::SameSecret(orderId, StoreSignature(ticket.number + " " + product)))
            return Settle(call, ticket, orderId);
    RefusePayment("the store knows no such order");
}

// The card company, whose books this server keeps too. A trade has the number of its ticket.

void CheckTradeRequest(Call& call, const Json& request, const Ticket& ticket) {
    std::string hashed;
    for (const char* key : {"FacServiceId", "FacTradeSeq", "TradeType", "CustomerId", "PaymentType", "ItemCode",
                            "ProductName", "Amount", "Currency", "SandBoxMode"})
        hashed += request[key].View();
    if (!Crypto::SameSecret(request["Hash"].View(), Crypto::Sha256Hex(hashed + PaymentKey("MYCARD_COMPANY"))))
        RefusePayment("the request doesn't match its hash");

    const Json prices =
        Json::Parse(call.tables.Row("market_price", "market_item_id", ticket.product)["price_set"].View());
    const Json price = prices[request["Currency"].View()];
    if (!price || price.AsFloat() != request["Amount"].AsFloat()) RefusePayment("that is not the product's price");
    if (ticket.isSettled || call.database.First("SELECT 1 FROM card_trades WHERE ticket = ?", {ticket.number}))
        RefusePayment("the ticket has been used");
}

// The code holds what the pretend payment screen shows.
void OpenTrade(Call& call) {
    const Json request = call.Object("authdata");
    const Ticket ticket = CallersTicket(call, request["FacTradeSeq"].AsText());
    CheckTradeRequest(call, request, ticket);

    Json shown = Json::Object();
    for (const char* key : {"FacTradeSeq", "ProductName", "Amount", "Currency"}) shown.Set(key, request[key].AsText());
    const std::string code = Crypto::ToBase64(shown.Write());
    call.database.Run("INSERT INTO card_trades (code, ticket) VALUES (?, ?)", {code, ticket.number});
    const Json result = Json::Object().Set("ReturnCode", 1).Set("AuthCode", code).Set("TradeSeq", ticket.number);
    call.Answer("mycard_result", Json::Object().Set("result", result.Write()).Set("success", true));
}

// From the pretend payment screen: this is the moment at which the money moves.
void NoteTradePaid(Call& call) {
    const std::string code = call.Text("code");
    if (!Crypto::SameSecret(call.Text("receipt"), StoreSignature(code)) ||
        !call.database.First("SELECT 1 FROM card_trades WHERE code = ?", {code}))
        RefusePayment("the card company knows no such trade");
    call.database.Run("UPDATE card_trades SET is_paid = 1 WHERE code = ?", {code});
}

void SettleTrade(Call& call, const std::string& number) { Settle(call, CallersTicket(call, number), "card " + number); }

void AcceptTrade(Call& call) {
    const auto number =
        call.database.First("SELECT ticket FROM card_trades WHERE code = ? AND is_paid", {call.Text("code")});
    if (!number || call.Object("receipt")["tradeSeq"].View() != *number) RefusePayment("the trade hasn't been paid");
    SettleTrade(call, *number);
}

void RecoverTrades(Call& call) {
    const auto open = call.database.Run(
        "SELECT ticket FROM tickets JOIN card_trades USING (ticket) WHERE player = ? AND is_paid AND order_id IS NULL",
        {call.Caller().userId});
    for (const Database::Row& trade : open) SettleTrade(call, trade[0]);
    ShowGoods(call);
}

const Feature PAYMENT{{
                          {"payment/payment/stat", Read(Purchases::COLLECTION)},
                          {"wpayment/cash/ticket", IssueTicket},
                          {"payment/cash/accept", AcceptReceipt},
                          {"wpayment/samsung/accept", AcceptOrderId},
                          {"wpayment/mycard/auth", OpenTrade},
                          {"wpayment/mycard/inform", NoteTradePaid, Feature::ANYBODY},
                          {"wpayment/mycard/accept", AcceptTrade},
                          {"wpayment/mycard/recover", RecoverTrades},
                      },
                      PAYMENT_TABLES};

}  // namespace

}  // namespace Local
