#include "engine/MainThread.h"

#include <stdexcept>
#include <thread>

#include "Headless.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/GameServices.h"
#include "engine/platform/Notifications.h"
#include "engine/platform/Sharing.h"
#include "engine/platform/StorePlugin.h"

using MainThreadTest = Headless;

TEST_F(MainThreadTest, RunsCallsInTheNextFrame) {
    std::string order;
    std::thread([&] {
        MainThread::Post([&] {
            order += "a";
            MainThread::Post([&] { order += "d"; });
        });
        MainThread::Post([] { throw std::runtime_error("broken"); });
        MainThread::Post([&] { order += "b"; });
    }).join();
    EXPECT_EQ(order, "");
    Frames(1);
    EXPECT_EQ(order, "ab");
    Frames(1);
    EXPECT_EQ(order, "abd");
    ExpectLog(ELog::EXCEPTION, "broken");
}

TEST_F(MainThreadTest, ServicesThatAreNotHereStillAnswer) {
    int answers = 0;
    const auto unexpected = [](const std::string& answer) { ADD_FAILURE() << answer; };
    const auto count = [&](const std::string&) { ++answers; };
    StorePlugin::sendPaymentMessageToNative(R"({"action": "GET_PRODUCT_INFO"})", unexpected, count);
    StorePlugin::sendPaymentMessageToNative(R"({"action": "PURCHASE", "itemId": "a"})", unexpected, count);
    StorePlugin::sendPaymentMessageToNative(R"({"action": "CHECK_UNFINISHED_PAYMENT"})", count, unexpected);
    StorePlugin::StartPayment("code", true, count, unexpected);
    Adverts::Load(Adverts::EKind::VIDEO, {}, [&](bool loaded) { answers += !loaded; });
    Adverts::Show(Adverts::EKind::PAGE, [&](Adverts::EEvent event) { answers += event == Adverts::EEvent::CLOSED; });
    Notifications::FindPushToken([&](const std::string& token) { answers += token.empty(); });
    Sharing::Share("text", "", [&](bool shared) { answers += !shared; });
    GameServices::SignIn([&](bool signedIn, const std::string&) { answers += !signedIn; });
    EXPECT_EQ(answers, 0);
    Frames(1);
    EXPECT_EQ(answers, 9);
}
