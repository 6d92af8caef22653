#pragma once

class Fields;

namespace ServerDatas {

// How many messages wait in the inbox.
struct MessageStat {
    int total_cnt = 0, unread_cnt = 0;

    void SetTotalCount(int count) { total_cnt = count; }

    void Describe(Fields& field);
};

}  // namespace ServerDatas
