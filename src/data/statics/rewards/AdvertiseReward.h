#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A place where the player can watch an advert, how often, and what they get for it.
struct AdvertiseReward {
    int id = 0;
    int enabled = 0;          // 1, or it is off
    int form = 0;             // 1: a rewarded video; 2: a rewarded interstitial; 3: an interstitial
    int type = 0;             // the placement
    int tier = 0;             // for the log
    int minimum_payment = 0;  // despite its name: for players who paid at most this in the last 30 days
    int daily_limit = 0;
    int cool_time = 0;  // minutes between two views
    std::string item_ids;
    std::string market, min_version, max_version, inc_country, dec_country;

    bool CheckEnabled() const;
    double GetRemainedCoolTime() const;  // seconds; below 0 when there is nothing to wait for

    int GetKey() const { return id; }
    void Describe(Fields& field);

private:
    static constexpr int INTERSTITIAL = 3;
};

}  // namespace ServerStatics
