#pragma once

#include <string>

#include "engine/values/EnumNames.h"

// What kind of build this is, from content/settings/BuildSettings.json.
class QorBuildSettings {
public:
    enum class DEPLOY { DEV, DEV_STABLE, STAGE, SERVICE };

    static DEPLOY Deploy();
    static std::string DEPLOY_LEVEL();          // its name
    static std::string REFINED_DEPLOY_LEVEL();  // the same, but "DEV" for DEV_STABLE: as tables name it
    static bool IsDev();                        // DEV or DEV_STABLE
    static bool IsStage();
    static bool IsService();                     // what players get
    static bool IsIosReveiw() { return false; }  // a build for the reviewers of a store; this system has none

    static std::string CLIENT_VERSION();  // "1.4.0"
    static int MARKET_VERSION();          // the number of this version in the stores
    static void ChangeClientVersionAndMarketVersion(const std::string& clientVersion, int marketVersion);
    static std::string BUILD_TIME();  // when and on which machine it was built, "" when nobody noted it
    static std::string BUILD_MACHINE();

    // The review mode of the publishing platform.
    static bool PARLO_INSPECTION_MODE();
    static void SetPARLO_INSPECTION_MODE(bool on);

    // The stage tester plays against other servers; nobody else can.
    static void SetDeployForInGameTester(DEPLOY deploy);

    // Where the errors of developers' builds are posted, from the variable GAME_ERROR_CHANNEL; "" for none.
    static std::string SLACK_CHANNEL_URL();
    static constexpr const char* XPROMO_APP_ID = "1018";  // this game's id at the maker's services
};

constexpr EnumNames NamesOf(QorBuildSettings::DEPLOY) { return MembersOf<QorBuildSettings::DEPLOY>(); }
