#include "Online.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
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
