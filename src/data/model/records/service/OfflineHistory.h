#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What the server has of the offline log.
struct OfflineHistory {
    std::string timestamp, status;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
