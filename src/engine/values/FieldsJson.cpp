#include "engine/values/FieldsJson.h"

#include <cstring>

#include "engine/values/Numbers.h"
#include "engine/values/Text.h"

using EKind = FieldType::EKind;

namespace {

void SetMember(void* value, std::size_t size, std::int64_t member) { std::memcpy(value, &member, size); }

std::int64_t MemberOf(const void* value, std::size_t size) {
    std::int64_t member = 0;
    std::memcpy(&member, value, size);
    const int unused = 64 - static_cast<int>(size) * 8;
    return member << unused >> unused;
}

// Tables name a member or give its number.
std::int64_t ReadMember(const Json& json, const FieldType& type) {
    if (const auto names = type.names())
        if (const EnumName* named = names->FindLoosely(json.View())) return named->value;
    return json.AsLong();
}

// [10, 20]
void ReadFloats(const Json& json, void* value, const FieldType& type) {
    for (std::size_t i = 0; i < type.size / sizeof(float); ++i) static_cast<float*>(value)[i] = json[int(i)].AsFloat();
}

Json WriteFloats(const void* value, const FieldType& type) {
    Json json = Json::Array();
    for (std::size_t i = 0; i < type.size / sizeof(float); ++i) json.Add(static_cast<const float*>(value)[i]);
    return json;
}

class JsonFieldReader final : public Fields {
public:
    explicit JsonFieldReader(const Json& json) : _json(json) {}

private:
    void Field(const char* name, void* value, const FieldType& type, EUse use) override {
        if (use == ONLY_CACHED) return;
        if (const Json member = _json[name]) ReadJson(member, value, type);
    }

    const Json& _json;
};

class JsonFieldWriter final : public Fields {
public:
    JsonFieldWriter(Json& json, EEmptyTexts emptyTexts) : _json(json), _emptyTexts(emptyTexts) {}

private:
    void Field(const char* name, void* value, const FieldType& type, EUse use) override {
        if (use == ONLY_CACHED || type.kind == EKind::REFERENCE) return;
        const Json written = WriteJson(value, type, _emptyTexts);
        if (written && !IsLeftOut(written, type, use)) _json.Set(name, written);
    }

    bool IsLeftOut(const Json& written, const FieldType& type, EUse use) const {
        const bool isEmpty =
            type.kind == EKind::FLAG ? !written.AsBool() : written.Count() == 0 && written.View().empty();
        if (use == UNLESS_EMPTY && isEmpty) return true;
        if (_emptyTexts == EEmptyTexts::WRITTEN || type.kind != EKind::TEXT) return false;
        const std::string_view text = written.View();
        return text.empty() || Text::EqualsIgnoringCase(text, "null") || Text::EqualsIgnoringCase(text, "none");
    }

    Json& _json;
    EEmptyTexts _emptyTexts;
};

void ReadKey(std::string_view text, void* map, const FieldType& type, const Json& value) {
    const auto add = [&](const void* key) { ReadJson(value, type.add(map, key), *type.item); };
    const Json json(text);
    if (type.key->kind == EKind::TEXT) {
        const std::string key(text);
        add(&key);
    } else {
        std::int64_t key = 0;  // all other kinds of keys are numbers
        ReadJson(json, &key, *type.key);
        add(&key);
    }
}

}  // namespace

void ReadJson(const Json& json, void* value, const FieldType& type) {
    switch (type.kind) {
        case EKind::FLAG: *static_cast<bool*>(value) = json.AsBool(); break;
        case EKind::INT: *static_cast<int*>(value) = json.AsInt(); break;
        case EKind::UNSIGNED: *static_cast<unsigned*>(value) = static_cast<unsigned>(json.AsLong()); break;
        case EKind::LONG: *static_cast<std::int64_t*>(value) = json.AsLong(); break;
        case EKind::FLOAT: *static_cast<float*>(value) = json.AsFloat(); break;
        case EKind::DOUBLE: *static_cast<double*>(value) = json.AsDouble(); break;
        case EKind::FLOATS: ReadFloats(json, value, type); break;
        case EKind::TEXT: *static_cast<std::string*>(value) = json.View(); break;
        case EKind::DATE: *static_cast<DateTime*>(value) = DateTime::Parse(json.View()).value_or(DateTime()); break;
        case EKind::SPAN: *static_cast<TimeSpan*>(value) = TimeSpan(json.AsLong()); break;
        case EKind::ENUMERATION: SetMember(value, type.size, ReadMember(json, type)); break;
        case EKind::JSON: *static_cast<Json*>(value) = json; break;
        case EKind::REFERENCE: break;
        case EKind::RECORD: {
            if (!json.IsObject()) break;
            JsonFieldReader reader(json);
            type.describe(value, reader);
            type.decoded(value, json);
            break;
        }
        case EKind::OPTIONAL: ReadJson(json, type.renew(value), *type.item); break;
        case EKind::SHARED: {
            const bool isRecord = type.item->kind == EKind::RECORD;
            if (isRecord && !json.IsObject()) return type.reset(value);
            void* held = isRecord ? nullptr : type.get(value);
            ReadJson(json, held ? held : type.renew(value), *type.item);
            break;
        }
        case EKind::LIST:
            type.clear(value);
            for (const Json item : json.Items()) ReadJson(item, type.add(value, nullptr), *type.item);
            break;
        case EKind::MAP:
            for (const auto& [key, member] : json.Members()) ReadKey(key, value, type, member);
            break;
    }
}

Json WriteJson(void* value, const FieldType& type, EEmptyTexts emptyTexts) {
    switch (type.kind) {
        case EKind::FLAG: return *static_cast<bool*>(value);
        case EKind::INT: return *static_cast<int*>(value);
        case EKind::UNSIGNED: return *static_cast<unsigned*>(value);
        case EKind::LONG: return *static_cast<std::int64_t*>(value);
        case EKind::FLOAT: return *static_cast<float*>(value);
        case EKind::DOUBLE: return *static_cast<double*>(value);
        case EKind::FLOATS: return WriteFloats(value, type);
        case EKind::TEXT: return *static_cast<std::string*>(value);
        case EKind::DATE: return static_cast<DateTime*>(value)->ToText();
        case EKind::SPAN: return static_cast<TimeSpan*>(value)->Ticks();
        case EKind::ENUMERATION: return MemberOf(value, type.size);
        case EKind::JSON: return *static_cast<Json*>(value);
        case EKind::REFERENCE: return {};
        case EKind::RECORD: {
            Json json = Json::Object();
            JsonFieldWriter writer(json, emptyTexts);
            type.describe(value, writer);
            type.encoded(value, json);
            return json;
        }
        case EKind::OPTIONAL:
        case EKind::SHARED: {
            void* held = type.get(value);
            return held ? WriteJson(held, *type.item, emptyTexts) : Json();
        }
        case EKind::LIST:
        case EKind::MAP: {
            struct Walk {
                const FieldType& type;
                EEmptyTexts emptyTexts;
                Json json;
            } walk{type, emptyTexts, type.kind == EKind::LIST ? Json::Array() : Json::Object()};
            type.walk(value, &walk, [](void* context, const void* key, void* item) {
                auto& [type, emptyTexts, json] = *static_cast<Walk*>(context);
                const Json written = WriteJson(item, *type.item, emptyTexts);
                if (!key) json.Add(written);
                else json.Set(WriteJson(const_cast<void*>(key), *type.key, emptyTexts).View(), written);
            });
            return walk.json;
        }
    }
    return {};
}
