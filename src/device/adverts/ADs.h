#pragma once

#include <functional>
#include <string>

// What ADsWrapper needs of an advertising service. A request is answered later, by one of two events.
class ADs {
public:
    struct Events {
        std::function<void()> onLoadedVideo, onFailedToLoadVideo;
        std::function<void()> onOpening, onRewarded, onClosed;  // of a video, in this order
        std::function<void(const std::string& text)> onLoadedInterstitial;
        std::function<void(const std::string& text, const std::string& message)> onFailedToLoadInterstitial;
        std::function<void(const std::string& text)> onExpiredInterstitial;     // the player has followed its link
        std::function<void(const std::string& text)> onDissmissedInterstitial;  // as soon as it opens
    };

    virtual ~ADs() = default;

    std::function<void(const std::string& line)> onLog;

    virtual void RequestVideo() = 0;
    virtual bool IsLoadedVideo() const = 0;
    virtual void ShowVideo() = 0;
    virtual void RequestInterstitial() = 0;
    virtual void ShowInterstitial() = 0;
    virtual bool IsLoadedInterstitial() const = 0;
    virtual std::string GetMediationAdapterClassName() const = 0;  // who supplied the last video; may be empty

    // The game's account with the service in this build's market, from the server's settings.
    static std::string AppId();
    static std::string AdUnitId_RewardVideo();
    static std::string AdUnitID_Interstitial();
    static std::string TestDevice();  // ids with commas between
};
