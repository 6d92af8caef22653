/*
 * Checks which paid receipts the local server accepts and what they do to a player's coins. A test
 * asks for a ticket, builds a signed receipt around it and sends both to be accepted, then reads
 * the player's attributes back. The ticket has to come first, since the receipt carries it in two
 * places.
 */
#include "Online.h"
#include "WireClient.h"
#include "engine/files/Crypto.h"
#include "storage/KeySettings.h"

namespace {

class ServerPayments : public Online {
protected:
    static std::string TicketFor(WireClient& player, const char* payment) {
        return player.Call("wpayment/cash/ticket", {{"payment_id", payment}})["payment_ticket"].AsText();
    }
    static Json Receipt(const std::string& ticket, const char* product) {
        // Kept as text because the signature covers exactly these characters.
        const std::string data = Json::Object()
                                     .Set("orderId", "order " + ticket)
                                     .Set("productId", product)
                                     .Set("developerPayload", ticket + ";normal;inapp")
                                     .Write();
        return Json::Object()
            .Set("signedData", data)
            .Set("signature", Crypto::SignHex(data, KeySettings::Get("PRETEND_STORE")));
    }
    static bool Accepts(WireClient& player, const std::string& ticket, const Json& receipt) {
        return !player.Call("payment/cash/accept",
                            {{"payment_ticket", ticket}, {"purchase_data", receipt.Write()}})["error"];
    }
    static int CoinsOf(WireClient& player) { return player.Call("userattr")["user_attr"]["cash"].AsInt(); }
};

TEST_F(ServerPayments, AReceiptCountsOnlyForItsOwnTicketProductAndPlayerAndOnlyOnce) {
    WireClient anna("anna"), ben("ben");
    anna.LogIn();
    ben.LogIn();
    const int before = CoinsOf(anna);
    const std::string cheap = TicketFor(anna, "101"), dear = TicketFor(anna, "106");
    const Json honest = Receipt(cheap, "gb_coins_1.dev");

    // Each call has one thing wrong: the ticket, the product, the signature, the receipt as a
    // whole, the player. They come before the honest call, so that unchanged balances show that
    // refusals book nothing.
    EXPECT_FALSE(Accepts(anna, dear, honest));
    EXPECT_FALSE(Accepts(anna, dear, Receipt(dear, "gb_coins_1.dev")));
    EXPECT_FALSE(Accepts(anna, dear, Receipt(dear, "gb_coins_6.dev").Set("signature", honest["signature"])));
    EXPECT_FALSE(Accepts(anna, dear, Json::Object()));
    EXPECT_FALSE(Accepts(ben, cheap, honest));
    EXPECT_EQ(CoinsOf(anna), before);
    EXPECT_EQ(CoinsOf(ben), before);

    EXPECT_TRUE(Accepts(anna, cheap, honest));
    // Sent again it is accepted too, but brings 1000 coins once, not 2000.
    EXPECT_TRUE(Accepts(anna, cheap, honest));
    EXPECT_EQ(CoinsOf(anna), before + 1000);
    EXPECT_EQ(anna.Call("payment/payment/stat")["payment_stats_total_set"]["101"]["cnt"].AsInt(), 1);
}

TEST_F(ServerPayments, BoughtCoinsAreCountedApartAndSpentLast) {
    WireClient anna("anna");
    anna.LogIn();
    const auto bought = [&] { return anna.Call("userattr")["user_attr"]["parlo_cash_buy"].AsInt(); };
    anna.Upload("1012:1:0:300:300:0;");
    const std::string ticket = TicketFor(anna, "101");
    for (int sent = 0; sent < 2; ++sent) Accepts(anna, ticket, Receipt(ticket, "gb_coins_1"));
    EXPECT_EQ(bought(), 1000);

    // 300 earned and 1000 bought coins less 200 leave 100 earned ones.
    anna.Upload("2006:1:0:1100:-200:0;");
    EXPECT_EQ(bought(), 1000);
    // The 400 take those 100 and 300 bought coins, hence 700. Earning the 500 first would have
    // spared the bought ones.
    anna.Upload("2006:1:0:700:-400:0;1012:1:0:1200:500:0;");
    EXPECT_EQ(bought(), 700);
    EXPECT_EQ(CoinsOf(anna), 1200);
}

TEST_F(ServerPayments, ALimitStopsTicketsButNeverWhatWasPaid) {
    ServeTable("payment", R"([{"id": 1, "market_item_id": "once", "count": 7, "max_pay_count": 1}])");
    WireClient anna("anna");
    anna.LogIn();
    const int before = CoinsOf(anna);
    // Both are taken before a payment counts towards the limit of one.
    const std::string first = TicketFor(anna, "1"), second = TicketFor(anna, "1");
    EXPECT_TRUE(Accepts(anna, first, Receipt(first, "once")));
    EXPECT_EQ(TicketFor(anna, "1"), "");
    EXPECT_EQ(TicketFor(anna, "2"), "");

    ServeTable("payment", "[]");
    // A ticket outlives its row in the table: 7 + 7 = 14.
    EXPECT_TRUE(Accepts(anna, second, Receipt(second, "once")));
    EXPECT_EQ(CoinsOf(anna), before + 14);
}

}  // namespace
