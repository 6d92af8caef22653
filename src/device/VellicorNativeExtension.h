#pragma once

#include <string>

#include "engine/platform/Device.h"

// What the device can do for the game beyond the engine.
class VellicorNativeExtension {
public:
    static VellicorNativeExtension& Instance() {
        static VellicorNativeExtension extension;
        return extension;
    }

    std::string GetNetworkStatus() const { return Device::NetworkStatus(); }  // "NOT_CONNECTED", "WIFI", "MOBILE"
};
