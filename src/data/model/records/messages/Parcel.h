#pragma once

#include <string>
#include <vector>

class Fields;
class Json;

namespace ServerDatas {

// A parcel from a character. No reply brings them.
struct Parcel {
    std::string id;
    int npc_id = 0;
    std::string status;
    double updated = 0;

    double created() const;  // the number at the end of its id

    void Describe(Fields& field);
};

struct ParcelStat {
    std::string opened_npc;
    int total_cnt = 0, unread_cnt = 0;

    std::vector<int> openedNpc;  // opened_npc, when it came as an array

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerDatas
