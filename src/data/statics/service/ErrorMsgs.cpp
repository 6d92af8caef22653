/*
 * Registers the table "error_msgs" and lets a row be filled by hand.
 */
#include "data/statics/service/ErrorMsgs.h"

#include "data/statics/TableReader.h"

static const bool readsErrorMsgs = TableReader::Add("error_msgs", &StaticTables::error_msgs);

namespace ServerStatics {

void ErrorMsgs::Describe(Fields& field) { FIELDS(field, code, msg, type); }

ErrorMsgs& ErrorMsgs::Set(int newCode, std::string_view newMsg, int newType) {
    // Replaces the whole row, so nothing of its former content stays.
    return *this = {newCode, std::string(newMsg), newType};
}

}  // namespace ServerStatics
