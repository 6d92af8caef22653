#pragma once

#include <string>
#include <vector>

#include "account/platform/Response.h"
#include "account/platform/Result.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/Analytics.h"
#include "engine/platform/ParloSDK.h"
#include "tools/scenes/TestBase.h"

// The bench for the outside services: the publishing platform and its server, game services, adverts, analytics and
// push messages. Start it with ./play --scene SdkBench
//
// Addresses, ids and secrets are the developer's own. They stand in the file sdk_bench.json of the save folder:
//
//   {"api_url": "https://...", "client_id": "...", "client_secret": "...", "adx_app_id": "...",
//    "adx_video_unit": "...", "adx_page_unit": "...", "test_devices": ["...", "...", "..."]}
class Main : public TestBase {
protected:
    void Start() override;  // the lists are ready then

private:
    struct Settings {
        std::string api_url, client_id, client_secret, adx_app_id, adx_video_unit, adx_page_unit;
        std::vector<std::string> test_devices;  // the last one also tries rewarded videos
        void Describe(Fields& field);
    };

    void CreateGroups();
    bool Has(std::initializer_list<const char*> settings);  // says what is missing

    void WriteResult(const QorParlo::Model::Result& result);
    std::function<void(const QorParlo::Model::Result&)> ResultWriter();  // does that as long as the bench is there
    void WriteResult_REST(bool isSuccess, const QorParlo::Model::Response& response);
    void WriteAndLog(const std::string& text);

    // The platform
    void Invoke(ParloSDK::ParloAPI api, const std::string& parameters = "");
    void InitializeParlo();
    void SetCharacter();
    void AutoLoginWithCheck();

    void GameCenterInit();
    void GameCenterLogin();

    // Adverts
    void InitializeAdx();
    void RequestRewardedVideo();
    void ShowRewardVideo();
    void OnVideoEvent(Adverts::EEvent event);
    void RequestInterstitial();
    void ShowInterstitial();
    void OnInterstitialEvent(Adverts::EEvent event);
    void WriteInterstitial(const char* event);

    // Analytics and push messages
    void OnInitFirebaseAnalytics();
    void Report(const char* event, const Analytics::Details& details = {});
    void ReportLevelUp();
    void ListenToPush();

    Settings _settings;
    int level = 1;
    bool _hasVideos = false;        // INITIALIZE has been pressed
    bool _hasInterstitial = false;  // one has been requested
};
