/*
 * Fits the engine's Adverts to the ADs interface. Each load or show passes on one of the On...
 * handlers, wrapped by Bind, and the handler turns the answer into the owner's Events. Videos and
 * interstitials, here called PAGE, follow the same path side by side. Either must be loaded before
 * it can be shown.
 */
#include "device/adverts/ADsAdmob.h"

#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

// A load answers only with a bool, so this fixed text serves as the reason for a failure.
static constexpr const char* NO_ADVERT_MESSAGE = "No fill";

ADsAdmob::ADsAdmob(Events events, std::function<void(const std::string&)> log) : _events(std::move(events)) {
    onLog = std::move(log);
    Log::Info("[ADs] Initialize");
    // Bind would not work here: weak_from_this is still empty inside a constructor, so its handler
    // would not be called.
    Adverts::Initialize([](bool isReady) {
        Log::Info("Adapter: " + Adverts::NetworkName() + (isReady ? " is initialized." : " not ready."));
    });
}

static constexpr Setting ADVERTISE_CONTENT_RATING{"advertise_content_rating", "G"};  // the age that adverts must suit
// 1: all players are treated as children
static constexpr Setting ADVERTISE_CHILD_DIRECTED_TREATMENT{"advertise_child_directed_treatment", 1};

Adverts::Request ADsAdmob::CreateAdRequest(std::string unitId) {
    const std::string devices = TestDevice();
    // An empty setting is handled apart, so the list then has no entries, whatever Split makes of
    // empty text.
    return {.unitId = std::move(unitId),
            .maxContentRating = ADVERTISE_CONTENT_RATING(),
            .isChildDirected = ADVERTISE_CHILD_DIRECTED_TREATMENT() == 1,
            .testDevices = devices.empty() ? std::vector<std::string>() : Text::Split(devices, ',')};
}

template <class Argument> std::function<void(Argument)> ADsAdmob::Bind(void (ADsAdmob::*handler)(Argument)) {
    // A weak pointer, so a pending answer does not keep the object alive. While the handler runs,
    // self does, even if an event lets go of the last other owner.
    return [weak = weak_from_this(), handler](Argument argument) {
        if (const auto self = weak.lock()) (*self.*handler)(argument);
    };
}

// Videos

void ADsAdmob::RequestVideo() {
    Adverts::Load(Adverts::EKind::VIDEO, CreateAdRequest(AdUnitId_RewardVideo()), Bind(&ADsAdmob::OnVideoLoad));
    Log::Info("[ADs] RequestRewardedVideo  " + AdUnitId_RewardVideo());
}

void ADsAdmob::OnVideoLoad(bool isLoaded) {
    if (isLoaded) {
        // The events and onLog are called without a test, and an empty std::function throws, so
        // the owner must fill them in.
        _events.onLoadedVideo();
        onLog("[ADs] HandleRewardBasedVideoLoaded event received");
    } else {
        _events.onFailedToLoadVideo();
        onLog(Text::Format("[ADs] HandleRewardBasedVideoFailedToLoad event received with message: {0}",
                           NO_ADVERT_MESSAGE));
    }
}

void ADsAdmob::ShowVideo() {
    // No event tells the owner that nothing was shown. ADsWrapper notices it by its own timeout.
    if (!IsLoadedVideo()) return Log::Info("[ADs] ShowRewardVideo loading");
    Log::Info("[ADs] ShowRewardVideo show");
    Adverts::Show(Adverts::EKind::VIDEO, Bind(&ADsAdmob::OnVideoEvent));
}

void ADsAdmob::OnVideoEvent(Adverts::EEvent event) {
    using enum Adverts::EEvent;
    // Opening, reward and closing reach the owner; the other two events are only logged.
    switch (event) {
        case OPENED: _events.onOpening(); return onLog("[ADs] HandleRewardBasedVideoOpened event received");
        case STARTED: return onLog("[ADs] HandleRewardBasedVideoStarted event received");
        case REWARDED: _events.onRewarded(); return onLog("[ADs] HandleRewardBasedVideoRewarded event received");
        case LEFT_APPLICATION: return onLog("[ADs] HandleRewardBasedVideoLeftApplication event received");
        case CLOSED: _events.onClosed(); return onLog("[ADs] HandleRewardBasedVideoClosed event received");
    }
}

// Interstitials

void ADsAdmob::RequestInterstitial() {
    _hasRequestedInterstitial = true;
    // Throws away a page that is already loaded. Whoever wants to keep it must ask
    // IsLoadedInterstitial first.
    Adverts::Discard(Adverts::EKind::PAGE);
    Adverts::Load(Adverts::EKind::PAGE, CreateAdRequest(AdUnitID_Interstitial()), Bind(&ADsAdmob::OnInterstitialLoad));
    Log::Info("[ADs] RequestInterstitial  " + AdUnitID_Interstitial());
}

void ADsAdmob::OnInterstitialLoad(bool isLoaded) {
    if (isLoaded) _events.onLoadedInterstitial(AdUnitID_Interstitial());
    else _events.onFailedToLoadInterstitial(AdUnitID_Interstitial(), NO_ADVERT_MESSAGE);
}

void ADsAdmob::ShowInterstitial() {
    // The answer to a request comes later, so a first show without one normally stops at the next
    // test and only prepares a later show.
    if (!_hasRequestedInterstitial) RequestInterstitial();
    if (!IsLoadedInterstitial()) return Log::Info("[ADs] ShowInterstitial loading");
    Log::Info("[ADs] ShowInterstitial show");
    Adverts::Show(Adverts::EKind::PAGE, Bind(&ADsAdmob::OnInterstitialEvent));
}

void ADsAdmob::OnInterstitialEvent(Adverts::EEvent event) {
    // For a page, opening already counts as the end, so CLOSED is not passed on.
    if (event == Adverts::EEvent::OPENED) _events.onDissmissedInterstitial(AdUnitID_Interstitial());
    if (event == Adverts::EEvent::LEFT_APPLICATION) _events.onExpiredInterstitial(AdUnitID_Interstitial());
}
