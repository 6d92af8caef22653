#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Label;

// The quick start, a scene for developers: ./play --scene BriefLoader. It signs in and loads the tables, texts, bundles
// and sounds without the title and the map, and then opens single screens.
class BriefLoader : public QORBehaviour {
public:
    void OnDeployButtonClicked(int inType);  // see QuickStart::ChooseServer
    void OnButtonClicked(int inType);

    void TEST_A();  // the brief special offer, if one runs
    static void OpenCashShopV2();
    void ReInitServer();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr const char* NO_TABLES = R"({"0":0})";  // the versions of a game that has none yet

    Routine Co_StartUp();
    static Routine Co_SignInToPlatform();
    Routine LoginGameServiceServer(std::string versions, bool isReLogin);
    void OnInitializedServer(bool isSuccess);
    Routine LoadLocaleFromRemote();
    static Routine DownloadAssetbundles();
    void InitInGameTester();
    void Say(const std::string& step);

    Ref<GameObject> _deployButtonContainer, _testButtonContainer;
    Ref<Label> _logText;
    std::vector<Ref<Button>> _deployButtons, _testButtons;  // by type
    Ref<Button> BTN_cashShop, BTN_reInitServer;
    bool _isLoginToGameServiceServer = false;  // the texts are there too
};
