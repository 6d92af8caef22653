/*
 * Drives the BriefLoader scene from the choice of a server to the open shop, reading its progress
 * from the text of one label. Open loads the scene and presses the button that sets the login
 * going, and each test then waits for the text or the platform call it expects. Whatever should
 * influence the login, a fault or a remembered account, has to be in place before Open.
 */
#include "Online.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/platform/Device.h"
#include "engine/platform/ParloSDK.h"
#include "engine/values/Json.h"
#include "shop/PopupCashShopV2.h"

class BriefLoaderScene : public Online {
protected:
    static std::string Step() { return GameObject::Find("logText")->GetComponent<Label>()->GetText(); }
    static void Press(const char* button) { Tap(WindowPoint(GameObject::Find(button)->transform->Position())); }
    void Open() {
        OpenWindow();
        Scene::Load("BriefLoader");
        Frames(3);
        EXPECT_EQ(Step(), "SELECT A SERVER");
        Press("BTN_DEV");
    }
};

TEST_F(BriefLoaderScene, OpensTheShopWithoutTheTitleAndTheMap) {
    Open();
    ASSERT_TRUE(WaitUntil([] { return Step() == "IT'S ALL SET!!"; })) << Step();
    Frames(3);
    Press("BTN_cashShop");
    EXPECT_TRUE(WaitUntil([] { return bool(PopupCashShopV2::Shown()); }));
}

TEST_F(BriefLoaderScene, WaitsForAnotherLoginWhenOneFails) {
    Order("init", {Fault::ERROR, 9999});
    Open();
    ASSERT_TRUE(WaitUntil([] { return Step() == "OnInitializedServer : False"; })) << Step();
}

class BriefLoaderAccount : public BriefLoaderScene, public testing::WithParamInterface<std::string> {};

// A guest would replace the account that the platform remembers on this device.
TEST_P(BriefLoaderAccount, IsTheOneOfThisDeviceOrAGuest) {
    const std::string path = Files::SaveFolder() + "/platform_account";
    // An empty parameter writes no file, so the login starts without a remembered account and must
    // leave one named after the device.
    if (!GetParam().empty()) Files::Write(path, R"({"module": 9, "name": ")" + GetParam() + "\"}");
    Open();
    ASSERT_TRUE(WaitUntil([] { return ParloSDK::LastParameters(ParloSDK::ParloAPI::LOGIN).has_value(); }));
    EXPECT_EQ(Json::Parse(Files::Read(path).value_or(""))["name"].AsText(),
              GetParam().empty() ? Device::UniqueId() : GetParam());
}
INSTANTIATE_TEST_SUITE_P(, BriefLoaderAccount, testing::Values("", "Robin"));
