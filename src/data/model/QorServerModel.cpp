/*
 * Keeps one table from reply key to a function that shows the matching field to a visitor, and
 * runs clearing, reading and describing through it. ReplyKey objects fill the table during static
 * initialization. Clear walks it with a resetter, Apply looks up one key and runs a reader on that
 * field alone, and Describe walks it with the caller's visitor.
 */
#include "data/model/QorServerModel.h"

#include <map>

#include "data/model/ReplyKey.h"
#include "data/model/records/Error.h"
#include "data/model/records/Friend.h"
#include "engine/values/FieldsJson.h"
#include "storage/FileMap.h"

using EKind = FieldType::EKind;
using DescribeReplyKey = std::function<void(QorServerModel& model, Fields& field)>;

// In the order of their names, so that the cache doesn't depend on how the game was built.
static std::map<std::string_view, DescribeReplyKey>& ReplyKeys() {
    // Built on first use, because ReplyKey objects in several source files fill it and the order
    // of their initialization isn't fixed.
    static std::map<std::string_view, DescribeReplyKey> keys;
    return keys;
}

// The table keeps only a view of the key, so the text must live as long as the program. Of two
// entries with one key the first stays.
ReplyKey::ReplyKey(const char* key, Describe describe) { ReplyKeys().emplace(key, std::move(describe)); }

static const ReplyKey ANSWERS[] = {
    {"album_reward", &QorServerModel::album_reward},
    {"attend_checkin", &QorServerModel::attend_checkin},
    {"can_use", &QorServerModel::can_use},
    {"device_id_updated", &QorServerModel::device_id_updated},
    {"fail_reason", &QorServerModel::fail_reason},
    {"left", &QorServerModel::left},
    {"new_count", &QorServerModel::new_count},
    {"notice", &QorServerModel::notice},
    {"otp", &QorServerModel::otp},
    {"payment_enc", &QorServerModel::payment_enc},
    {"payment_ticket", &QorServerModel::payment_ticket},
    {"registered", &QorServerModel::registered},
    {"reward_destroyed", &QorServerModel::reward_destroyed},
    {"success", &QorServerModel::success},
    {"team_chat_force_clear", &QorServerModel::team_chat_force_clear},
    {"team_last_ask_tm", &QorServerModel::team_last_ask_tm},
    {"wendel_game_id", &QorServerModel::wendel_game_id},
};

namespace {

// Puts a field back to its empty state by its kind: an optional text becomes none, while a record
// is renewed.
class FieldResetter final : public Fields {
    void Field(const char*, void* value, const FieldType& type, EUse) override {
        switch (type.kind) {
            case EKind::SHARED: type.renew(value); break;
            case EKind::OPTIONAL: type.reset(value); break;
            case EKind::FLAG: *static_cast<bool*>(value) = false; break;
            default: type.clear(value); break;
        }
    }
};

class ReplyFieldReader final : public Fields {
public:
    // Holds a reference, so the value must outlive the reader.
    explicit ReplyFieldReader(const Json& value) : _value(value) {}

private:
    void Field(const char*, void* value, const FieldType& type, EUse) override { Read(_value, value, type); }

    // Sets and lists skip what is no record; so do the sets inside a set.
    static void Read(const Json& json, void* value, const FieldType& type) {
        // A list is emptied first, whereas a set isn't: one with "1" and "2" that is sent "2" and
        // "3" ends with all three.
        if (type.kind == EKind::LIST) {
            type.clear(value);
            for (const Json item : json.Items())
                if (item.IsObject()) ReadJson(item, type.add(value, nullptr), *type.item);
        } else if (type.kind == EKind::MAP) {
            // Calls itself for each entry, which is how a set inside a set gets filled.
            for (const auto& [name, member] : json.Members()) {
                const std::string key(name);
                if (member.IsObject()) Read(member, type.add(value, &key), *type.item);
            }
        } else {
            ReadJson(json, value, type);
        }
    }

    const Json& _value;
};

}  // namespace

QorServerModel::QorServerModel() { Clear(); }
QorServerModel::~QorServerModel() = default;
QorServerModel::QorServerModel(QorServerModel&& other) noexcept = default;
QorServerModel& QorServerModel::operator=(QorServerModel&& other) noexcept = default;

void QorServerModel::Clear() {
    // Fields that only Describe names, such as _stm and AutoSave, keep their values.
    FieldResetter resetter;
    for (const auto& [key, describe] : ReplyKeys()) describe(*this, resetter);
    pulledWorld = 0;
}

bool QorServerModel::Apply(std::string_view key, const Json& value) {
    const auto found = ReplyKeys().find(key);
    if (found == ReplyKeys().end()) return false;
    ReplyFieldReader reader(value);
    found->second(*this, reader);
    return true;
}

void QorServerModel::Describe(Fields& field) {
    field("_stm", _stm);
    FIELDS(field, error, AutoSave);
    for (const auto& [key, describe] : ReplyKeys()) describe(*this, field);
    FIELDS(field, quitInitFlow, pulledWorld, offlineSaveNumber, friend_set_by_user_id);
    field("_cachedFriendSet", _cachedFriendSet);
    field("_dirtyFriendSet", _dirtyFriendSet);
}
