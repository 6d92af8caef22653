#pragma once

#include <memory>
#include <string>

#include "data/statics/Statics.h"
#include "data/statics/Systems.h"

// A setting of the server. It stays until the tables are read anew.
inline void UseSetting(const std::string& key, const std::string& value) {
    Statics::Instance().systems.Set(key, std::make_shared<ServerStatics::Systems>(key, value));
}
