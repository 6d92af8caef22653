#pragma once

#include <string>

#include "engine/Single.h"
#include "engine/platform/Device.h"

// What the device can do for the game beyond the engine.
// Not built: the native plugins
class VellicorNativeExtension {
public:
    static VellicorNativeExtension& Instance() { return Single<VellicorNativeExtension>(); }

    std::string GetNetworkStatus() const { return Device::NetworkStatus(); }  // "NOT_CONNECTED", "WIFI", "MOBILE"
};
