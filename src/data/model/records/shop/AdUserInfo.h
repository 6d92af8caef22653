#pragma once

#include <memory>
#include <string>

#include "data/Clocks.h"

class Fields;

namespace ServerStatics {
struct AdvertiseReward;
}

namespace ServerDatas {

// The player's views of the adverts of one AdvertiseReward.
struct AdUserInfo {
    std::string id;     // of that row
    std::string count;  // on the day of the last one
    std::string date;   // of the last one, ms since 1970

    static std::shared_ptr<AdUserInfo> GetHistoryByPlacement(
        int placement);  // none unless they have watched one there today
    // The row that they have watched today, else the first for a player who spends as much as they do; or null.
    static std::shared_ptr<ServerStatics::AdvertiseReward> GetAdsByPlacement(int placement);
    int GetTodayAdsViewCount() const;
    ServerTime LastView() const;

    void Describe(Fields& field);

private:
    static constexpr int SPENDING_DAYS = 30;
};

}  // namespace ServerDatas
