#pragma once

#include <string>

// Tells which advert led to an install. Here there is no such service: its events end in the log.
namespace Attribution {

enum class ELogLevel { NONE, ERROR, WARN, INFO, DEBUG };

struct Settings {
    std::string appId, partnerName;
    ELogLevel logLevel = ELogLevel::DEBUG;
    bool retrievesAttribution = false;
    bool limitsAdTracking = false;
};

inline void Start(const Settings&) {}
void SendEvent(const std::string& name, const std::string& data = "");
inline void LinkIdentity(const std::string& /*kind*/, const std::string& /*id*/) {}
inline std::string DeviceId() { return ""; }  // the id under which the service knows this device

}  // namespace Attribution
