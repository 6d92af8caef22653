#pragma once

#include <cstdint>

// The publishing platform's SDK.
// Not built: signing in
class QorParloSDK {
public:
    static std::int64_t MEMBER_NO() { return 0; }  // of the account that has signed in; 0 for none
};
