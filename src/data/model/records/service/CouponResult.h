#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How redeeming a coupon can end.
namespace CouponResultID {
inline constexpr int SUCCESS = 200, ERROR_NOT_FOUND = 400;
inline constexpr int ERROR_WRONG_NO = 501;
inline constexpr int ERROR_USED = 502;
inline constexpr int ERROR_EXPIRED = 503;
inline constexpr int ERROR_PARAM = 504;
inline constexpr int ERROR_ABUSING = 505;
}  // namespace CouponResultID

// The game server's answer to a coupon. No feature reads it: coupons are redeemed at the publishing platform.
struct CouponResult {
    std::string result, msg, reward, count, event_id;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
