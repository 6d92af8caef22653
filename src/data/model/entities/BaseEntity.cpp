/*
 * Fills entities from JSON by letting them describe their own fields. Parse clears the entity,
 * wraps the JSON object in an EntityReader and passes that to DescribeFields, which calls back
 * once per described field. The reader picks a way to read by the kind of the field; for a nested
 * entity it runs an EntitySearch to get from an untyped pointer to the BaseEntity, then calls
 * Parse on it, so the descent is recursive.
 */
#include "data/model/entities/BaseEntity.h"

#include "engine/values/FieldsJson.h"
#include "engine/values/Numbers.h"

namespace GameService {

namespace {

// A list of fields doesn't tell an entity from any other record. An entity that is described to this names itself.
class EntitySearch final : public Fields {
public:
    BaseEntity* found = nullptr;

private:
    void Field(const char*, void*, const FieldType&, EUse) override {}
};

class EntityReader final : public Fields {
public:
    explicit EntityReader(const Json& data) : _data(data) {}

private:
    using enum FieldType::EKind;

    // Kinds without a case of their own count as plain values, and those are touched only when the
    // object has the member. The other branches also run for an absent member and deal with that
    // themselves.
    void Field(const char* name, void* value, const FieldType& type, EUse) override {
        const Json member = _data[name];
        switch (type.kind) {
            case OPTIONAL: return ReadArray(member, value, type);
            case LIST: return AddToList(member, value, type);
            case MAP:
                if (type.key->kind == TEXT && IsTextOrWhole(*type.item)) ReadJson(member, value, type);
                return;
            case RECORD: return ReadEntity(member, value, type);
            case SHARED: return ReadEntity(member, type.get(value), *type.item);
            default:
                if (member) ReadPlain(member, value, type);
        }
    }

    static bool IsTextOrWhole(const FieldType& type) {
        return type.kind == TEXT || type.kind == INT || type.kind == LONG;
    }

    static void ReadPlain(const Json& member, void* value, const FieldType& type) {
        switch (type.kind) {
            case TEXT:
            case FLAG:
            case INT:
            case FLOAT: ReadJson(member, value, type); break;
            case UNSIGNED: *static_cast<unsigned*>(value) = static_cast<unsigned>(member.AsInt()); break;
            // The number passes through a double, so whole numbers beyond 2^53 may lose their last
            // digits.
            case LONG: *static_cast<std::int64_t*>(value) = Numbers::ToLong(member.AsDouble()); break;
            default: break;
        }
    }

    static void ReadArray(const Json& member, void* value, const FieldType& type) {
        const FieldType& array = *type.item;
        if (array.kind != LIST) return;
        // Only a member that is present and no array resets the optional; an absent one goes on to
        // the next branch.
        if (member && !member.IsArray()) type.reset(value);
        else if (array.item->kind == TEXT || array.item->kind == INT) ReadJson(member, type.renew(value), array);
    }

    static void AddToList(const Json& member, void* list, const FieldType& type) {
        if (!IsTextOrWhole(*type.item)) return;
        // Items go behind those already in the list, so an entity that should start afresh must
        // empty its lists in Clear.
        for (const Json item : member.Items()) ReadJson(item, type.add(list, nullptr), *type.item);
    }

    static void ReadEntity(const Json& member, void* value, const FieldType& type) {
        if (!value || type.kind != RECORD) return;
        EntitySearch search;
        type.describe(value, search);
        // An absent member is parsed as an empty object, because Parse returns at once for none
        // and the nested entity would then keep its old values instead of being cleared.
        if (search.found) search.found->Parse(member ? member : Json::Object());
    }

    const Json& _data;
};

}  // namespace

void BaseEntity::Parse(const Json& inData) {
    if (!inData) return;
    // Must come before reading, as lists and maps are added to and would otherwise lose what was
    // just read.
    Clear();
    EntityReader reader(inData);
    DescribeFields(reader);
}

void BaseEntity::Describe(Fields& field) {
    // A search receives the entity itself and none of its fields; any other visitor gets the
    // fields.
    if (const auto search = dynamic_cast<EntitySearch*>(&field)) search->found = this;
    else DescribeFields(field);
}

}  // namespace GameService
