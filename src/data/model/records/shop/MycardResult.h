#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// Whether the market without a store allows a purchase.
struct MycardResult {
    std::string result;  // JSON with "ReturnCode", "ReturnMsg" and "AuthCode"
    std::string success;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
