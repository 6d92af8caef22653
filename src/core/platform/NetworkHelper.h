#pragma once

#include "device/VellicorNativeExtension.h"

namespace NetworkHelper {

// The device has a network, and the game server isn't known to be silent (server/ServerReach.h). What needs the network
// alone, such as a page in the browser, asks Device::NetworkStatus.
inline bool IsOnline() { return VellicorNativeExtension::Instance().GetNetworkStatus() != "NOT_CONNECTED"; }

}  // namespace NetworkHelper
