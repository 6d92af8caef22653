#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// An error that a client has reported, and how often.
struct Monitor {
    std::string user_id, c_ver, day, hashed_msg, message, count, created;

    void Describe(Fields& field);
};

struct Mreport {
    std::string dev_name, log_name, message;

    void Describe(Fields& field);
};

struct ReportResult {
    std::string result, success;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
