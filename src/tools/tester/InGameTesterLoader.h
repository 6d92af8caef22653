#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class InGameTesterUI;

// Starts the stage tester, the developers' scene "InGameTester". The first time it does the few of the title's steps
// that a stage needs; a game that was started without a server asks for the kind of server before. From then on every
// stage ends here, and the panel shows at once.
class InGameTesterLoader : public QORBehaviour {
public:
    void OnDeployButtonClicked(int type);  // see QuickStart::ChooseServer

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;

private:
    void Begin();
    Routine Co_StartUp();
    static std::string InitializeServer();  // gives the versions of the saved tables
    Routine PROC_LOGIN_GAMESERVER(std::string staticsVersions);
    static Routine DownloadAssetbundles();
    void InitInGameTester();
    void ShowPanel();

    Ref<InGameTesterUI> _inGameTesterUI;
    Ref<GameObject> _logTool, _defaultUIContainer, _deployButtonContainer;
    std::vector<Ref<Button>> _deployButtons;   // by type
    bool _isLoginToGameServiceServer = false;  // the login is over, well or badly
};
