#pragma once

#include <gmock/gmock.h>

#include "Online.h"
#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "account/platform/SNSParlo.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "engine/files/Files.h"
#include "engine/objects/MessageBroker.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "server/Screens.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"

// A game that signs in at the local server, with the calls that its title makes and without the title itself.
class SigningIn : public WithScreens<Online> {
protected:
    using Api = ParloSDK::ParloAPI;
    using Module = ParloSDK::LoginModuleType;

    SigningIn() { Launch(); }

    static QorVXP& Hub() { return QorVXP::singleton(); }

    // Ends the program and starts it again, on this device or on another one.
    void Relaunch(const std::string& device = "") {
        Engine::Reset();
        if (!device.empty()) Files::UseSaveFolder(Files::TemporaryFolder() + "/" + device);
        Scene::Load("Controls");
        Frames(2);
        Launch();
    }

    // False when the game server gives no player id.
    bool Start() {
        const auto isKnown = std::make_shared<std::optional<bool>>();
        Hub().Init([isKnown](bool isSuccess, bool) { *isKnown = isSuccess; });
        if (!WaitUntil([&] { return isKnown->has_value(); }) || *isKnown == false) return false;

        bool isLinked = false;
        std::optional<bool> hasAccount;
        Hub().LinkFacebookId([&] { isLinked = true; });
        EXPECT_TRUE(WaitUntil([&] { return isLinked; }));
        Hub().CheckParloGuestExist([&](bool exists) { hasAccount = exists; });
        EXPECT_TRUE(WaitUntil([&] { return hasAccount.has_value(); }));

        QorVXP::ParloInitialize();
        if (hasAccount == false || ParloSDK::getAutologinStatus() == 1) {
            Hub().ParloAsyncLogin([](bool) { Hub().OnCharacterSet.Add(SignGuestOut); });
            Hub().ParloAsyncSetCharacter();
        }
        Server::Instance().init({}, {}, false);
        Wait(0.5);
        return true;
    }

    // As the settings do it.
    void Link(Module module, const std::string& name) {
        ParloSDK::SetAccountChooser([name](Module, ParloSDK::Chosen chosen) { chosen(name); });
        SNSParlo::Current()->LoginByModuleType(module);
        ASSERT_TRUE(WaitUntil([] { return SNS::Instance()->isLogin(); }));
        Hub().LinkAndShowPolicy([this](bool isLinked) { heard += isLinked ? "yes " : "no "; });
        Wait(0.5);
    }

    static void AnswerPolicy(bool agrees) {
        ASSERT_TRUE(WaitUntil([] { return Top() && Top()->IsOpened() && !Top()->IsAnimating(); }, 2));
        Wait(0.3);
        Touch(agrees ? "btnAgreeAll" : "BTN_close");
        Wait(1);
    }

    // Taps a control of the popup on top, once that takes touches.
    static void Touch(const std::string& name) {
        ASSERT_TRUE(WaitUntil([] { return Top() && Top()->IsOpened() && !Top()->IsAnimating(); }, 2)) << name;
        const auto control = Control(name);
        ASSERT_TRUE(control) << name;
        Tap(WindowPoint(control->transform->Position()));
        Frames(2);
    }

    // Since the last time; each with the platform that it names, and of the batches only those that change links.
    std::vector<std::string> NewCalls() {
        std::vector<std::string> calls;
        for (const auto journal = gameServer->Journal(); _callsSeen < journal.size(); ++_callsSeen) {
            const auto& [path, arguments] = journal[_callsSeen];
            const std::string platform = arguments.Get(path == "vxp/platform" ? "platform" : "del_platform");
            if (path.starts_with("logs/")) continue;
            if (path == "batch") {
                if (Text::Contains(arguments.Get("batch_list"), "vxp/platform")) calls.push_back("all links");
                continue;
            }
            calls.push_back(platform.empty() ? path : path + " " + platform);
        }
        return calls;
    }
    std::string Heard() { return std::exchange(heard, ""); }

    std::string heard;  // the hub's messages, and the answers to Link

private:
    void Launch() {
        ServerRequestManager::Instance().Initialize(ServerModel::Instance(), "DEV");
        MessageBroker::Subscribe<QorVXP::MessageEvent>(Hub(), [this](const QorVXP::MessageEvent& message) {
            heard += std::array{"other ", "title ", "pause ", "resume "}[int(message.MessageType)];
        });
    }

    static void SignGuestOut() {
        Hub().OnCharacterSet.Remove(SignGuestOut);
        if (QorVXP::ACCOUNT_TYPE() == QorVXP::AccountType::guest) SNS::Instance()->Logout();
    }

    size_t _callsSeen = 0;
};
