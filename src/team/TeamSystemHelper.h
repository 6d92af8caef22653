#pragma once

#include <string>
#include <string_view>

// The player's team.
// Not built: teams
class TeamSystemHelper {
public:
    static bool IsValidMember() { return false; }
    // A setting of the table "team".
    template <class Table> static int Get(const Table&, std::string_view /*key*/, int otherwise) { return otherwise; }
    static int TeamID() { return 0; }  // 0 without a team
    static bool CheckNewIcon(std::string_view /*kind*/) { return false; }
    static std::string BundleUrl() { return ""; }
};
