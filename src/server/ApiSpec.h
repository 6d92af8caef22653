#pragma once

#include <string>
#include <vector>

#include "core/platform/QorBuildSettings.h"
#include "core/platform/QorPaymentSettings.h"
#include "server/EServerMethod.h"

class Fields;

// Where the game server is and which version of each call it speaks, from content/settings/ApiSpec.json.
class ApiSpec {
public:
    using DEPLOY = QorBuildSettings::DEPLOY;
    using MARKET = QorPaymentSettings::MARKET;
    using REGION = QorPaymentSettings::REGION;

    // An address, and the builds that talk to it.
    struct DeployServerUrl {
        std::string _url;  // ends with "/"
        std::vector<MARKET> _market;
        std::vector<REGION> _buildGroup;
        std::vector<DEPLOY> _deploy;

        bool Check(DEPLOY deploy, MARKET market, REGION buildGroup) const;
        void Describe(Fields& field);
    };

    // A call that is at another version than 1.
    struct ServerMethodSetting {
        std::string method;  // "STAGE_INFO"
        int version = 1;

        void Describe(Fields& field);
    };

    ApiSpec();
    static ApiSpec& Instance();

    // The address that the program was started with, else this build's; "" when it has none.
    static std::string SERVER_URL();
    static std::string URL_POSTFIX() { return Instance().urlPostfix; }
    static std::string DEV_STABLE_SERVER_URL();
    static int VersionOf(EServerMethod call);
    static std::string PathOf(EServerMethod call);  // "stage/info/v1"

    // For developers' tools. The address stays when no other is meant for such a build.
    static void ChangeGameServer(DEPLOY deploy, MARKET market, REGION buildGroup);
    static void SetGlobalForInGameTester();

    void Describe(Fields& field);

    std::string urlPostfix;                            // behind the version in each address
    std::string serverUrl;                             // empty until it is chosen
    std::vector<DeployServerUrl> DeployServerUrlList;  // the first that fits counts
    std::vector<ServerMethodSetting> server_methods;

private:
    static std::string Find(DEPLOY deploy, MARKET market, REGION buildGroup);
    static void ChooseForThisBuild();
};
