/*
 * Loads the server settings into one shared instance, from which the static functions answer. An
 * address is looked up by the build's deploy, market and region, and the one chosen is kept in
 * serverUrl for later calls. Paths are made of a call's wire path and its version.
 */
#include "server/ApiSpec.h"

#include <algorithm>

#include "app/StartOptions.h"
#include "core/GameConfig.h"
#include "engine/Single.h"
#include "engine/files/Resources.h"
#include "engine/values/FieldsJson.h"

// All three must be listed, so an entry with an empty list fits no build.
bool ApiSpec::DeployServerUrl::Check(DEPLOY deploy, MARKET market, REGION buildGroup) const {
    return std::ranges::count(_deploy, deploy) && std::ranges::count(_market, market) &&
           std::ranges::count(_buildGroup, buildGroup);
}

void ApiSpec::DeployServerUrl::Describe(Fields& field) {
    field("_url", _url);
    field("_market", _market);
    field("_buildGroup", _buildGroup);
    field("_deploy", _deploy);
}

void ApiSpec::ServerMethodSetting::Describe(Fields& field) { FIELDS(field, method, version); }

void ApiSpec::Describe(Fields& field) {
    FIELDS(field, urlPostfix, serverUrl);
    field("_deployServerUrlList", DeployServerUrlList);
    FIELDS(field, server_methods);
}

ApiSpec::ApiSpec() { FromJson(Json::Parse(Resources::Text("settings/ApiSpec")), *this); }
ApiSpec& ApiSpec::Instance() { return Single<ApiSpec>(); }

std::string ApiSpec::SERVER_URL() {
    // An address given at the start goes before serverUrl without being stored there, so
    // ChangeGameServer has no effect on this result while one is given.
    if (const std::string& given = StartOptions::Given().server; !given.empty()) return given;
    // When no entry fits, serverUrl stays empty and the search is made again at the next call.
    if (Instance().serverUrl.empty()) ChooseForThisBuild();
    return Instance().serverUrl;
}

std::string ApiSpec::DEV_STABLE_SERVER_URL() { return Find(DEPLOY::DEV_STABLE, MARKET::GOOGLE, REGION::GLOBAL); }

int ApiSpec::VersionOf(EServerMethod call) {
    for (const auto& setting : Instance().server_methods)
        if (setting.method == NameOf(call)) return setting.version;
    // The settings need to list only calls at another version.
    return 1;
}

std::string ApiSpec::PathOf(EServerMethod call) { return WirePath(call) + "/v" + std::to_string(VersionOf(call)); }

void ApiSpec::ChangeGameServer(DEPLOY deploy, MARKET market, REGION buildGroup) {
    if (std::string url = Find(deploy, market, buildGroup); !url.empty()) Instance().serverUrl = std::move(url);
}

void ApiSpec::SetGlobalForInGameTester() {
    if (GameConfig::IsTester()) ChooseForThisBuild();
}

std::string ApiSpec::Find(DEPLOY deploy, MARKET market, REGION buildGroup) {
    // Entries without an address are skipped, so a later one that fits can still be found.
    for (const auto& candidate : Instance().DeployServerUrlList)
        if (!candidate._url.empty() && candidate.Check(deploy, market, buildGroup)) return candidate._url;
    return "";
}

void ApiSpec::ChooseForThisBuild() {
    ChangeGameServer(QorBuildSettings::Deploy(), QorPaymentSettings::Market(), QorPaymentSettings::BuildGroup());
}
