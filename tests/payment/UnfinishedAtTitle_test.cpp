/*
 * Pays for a product whose order is refused at first, restarts the game, and expects the coins and
 * one alert on the way from the title to the intro. A third start must bring neither again. It
 * runs once for a phone store and once for MyCard, which recovers payments through another
 * request.
 */
#include "FromTitle.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/shop/Payment.h"
#include "engine/Time.h"
#include "payment/Checkout.h"
#include "tools/PretendStore.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupSimple.h"

namespace {

class UnfinishedAtTitle : public FromTitle, public testing::WithParamInterface<QorPaymentSettings::MARKET> {
protected:
    static int Coins() { return ServerModel::Instance().user_attr->cash; }

    // Gives the number of alerts on the way to the intro.
    int StartAgain() {
        // The market and the store are set after each launch, before the title gets as far as
        // looking for open orders.
        Launch();
        QorPaymentSettings::SetMarket(GetParam());
        PretendStore::Install(PretendStore::EOutcome::LOSE_ANSWER);
        int alerts = 0;
        // Three alerts or 60 seconds in the scene also end the wait, so the count can come back
        // without the intro having been reached.
        while (!Reaches("Intro", 1) && alerts < 3) {
            const auto alert = PopupManager::Instance().GetPopup<PopupSimple>();
            if (alert && !alert->IsAnimating()) {
                alert->Exit();
                ++alerts;
            }
            if (Time::scene > 60) break;
        }
        return alerts;
    }
};

TEST_P(UnfinishedAtTitle, TheNextStartBringsWhatWasPaid) {
    const bool isStore = GetParam() != QorPaymentSettings::MARKET::MYCARD;
    EXPECT_EQ(StartAgain(), 0);
    const int before = Coins();
    // The refusal has to meet the request that settles the payment, and that differs between the
    // two roads.
    Order(isStore ? "payment/cash/accept" : "wpayment/mycard/recover", {Fault::ERROR, 9101});
    bool isOver = false;
    Checkout::Buy(*ServerStatics::Payment::GetPaymentById(101), [&](bool) { isOver = true; });
    ASSERT_TRUE(WaitUntil([&] { return isOver; }, 2));
    EXPECT_EQ(Coins(), before);

    EXPECT_EQ(StartAgain(), 1) << "they are told";
    EXPECT_EQ(Coins(), before + 1000);
    EXPECT_EQ(StartAgain(), 0);
}

INSTANTIATE_TEST_SUITE_P(Roads, UnfinishedAtTitle,
                         testing::Values(QorPaymentSettings::MARKET::GOOGLE, QorPaymentSettings::MARKET::MYCARD));

}  // namespace
