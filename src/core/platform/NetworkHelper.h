#pragma once

#include "device/VellicorNativeExtension.h"

namespace NetworkHelper {

inline bool IsOnline() { return VellicorNativeExtension::Instance().GetNetworkStatus() != "NOT_CONNECTED"; }

}  // namespace NetworkHelper
