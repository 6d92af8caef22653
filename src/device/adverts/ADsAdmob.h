/*
 * Declares the ADs service that runs on the engine's Adverts. Whether something is loaded is asked
 * of Adverts each time, so no copy of that state can go stale here.
 */
#pragma once

#include <memory>

#include "device/adverts/ADs.h"
#include "engine/platform/Adverts.h"

// The device's advertising service. It must belong to a std::shared_ptr: events that come after its end are dropped.
class ADsAdmob : public ADs, public std::enable_shared_from_this<ADsAdmob> {
public:
    ADsAdmob(Events events, std::function<void(const std::string& line)> log);

    void RequestVideo() override;
    bool IsLoadedVideo() const override { return Adverts::IsLoaded(Adverts::EKind::VIDEO); }
    void ShowVideo() override;
    void RequestInterstitial() override;
    void ShowInterstitial() override;
    bool IsLoadedInterstitial() const override { return Adverts::IsLoaded(Adverts::EKind::PAGE); }
    std::string GetMediationAdapterClassName() const override { return Adverts::NetworkName(); }

private:
    static Adverts::Request CreateAdRequest(std::string unitId);
    // Argument is bool for loads and EEvent for shows. The body is in the .cpp file, so only code
    // there can use it.
    template <class Argument> std::function<void(Argument)> Bind(void (ADsAdmob::*handler)(Argument));

    void OnVideoLoad(bool isLoaded);
    void OnVideoEvent(Adverts::EEvent event);
    void OnInterstitialLoad(bool isLoaded);
    void OnInterstitialEvent(Adverts::EEvent event);

    Events _events;
    // Set by each RequestInterstitial; tells ShowInterstitial whether it must make the first
    // request itself.
    bool _hasRequestedInterstitial = false;
};
