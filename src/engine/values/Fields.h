#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/EnumNames.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

class Asset;
class Object;
struct Color;
struct Rect;
struct Vector2;
struct Vector3;
template <class T> class Ref;
struct FieldType;

// One list of the fields of a type, for every reader and writer:
//
//   struct StageRow {
//       int number = 0;
//       std::string name;
//       std::vector<Goal> goals;
//
//       void Describe(Fields& field) { FIELDS(field, number, name, goals); }
//   };
//
// FIELDS gives each field its own name; the underscore of a private one is no part of it. A field that goes by another
// name, or with a use of its own, is listed in a line: field("board_data", _boards, Fields::UNLESS_EMPTY).
//
// FieldsJson.h fills records from JSON and writes them, FieldsBinary.h keeps them in caches, and templates bind
// their controls to Ref fields of the same names (FieldsBinding.h). A field can be a flag, a number, a text, a
// DateTime, a TimeSpan, an enumeration, a vector, a colour or a rectangle, Json, a Ref, anything that has a Describe
// itself, and std::optional, std::shared_ptr, std::vector or OrderedMap of these. The list is always the same,
// whatever the record holds.
class Fields {
public:
    enum EUse : std::uint8_t {
        EVERYWHERE,
        NOT_CACHED,    // found anew after a cache was read
        ONLY_CACHED,   // derived from other fields, and not part of the JSON
        UNLESS_EMPTY,  // left out of the JSON while it is an empty list, map or text, or a false flag
    };

    template <class T> void operator()(const char* name, T& value, EUse use = EVERYWHERE);

    struct Item {
        template <class T> Item(T& value);

        void* value;
        const FieldType& type;
    };
    void Each(const char* names, std::initializer_list<Item> items);  // for FIELDS

protected:
    ~Fields() = default;

private:
    virtual void Field(const char* name, void* value, const FieldType& type, EUse use) = 0;
};

// What a reader or writer knows of a field's type. Game code has no need of it.
struct FieldType {
    enum class EKind : std::uint8_t {
        FLAG,
        INT,
        UNSIGNED,
        LONG,
        FLOAT,
        DOUBLE,
        FLOATS,
        TEXT,
        DATE,
        SPAN,
        ENUMERATION,
        JSON,
        REFERENCE,
        RECORD,
        OPTIONAL,
        SHARED,
        LIST,
        MAP
    };

    EKind kind;
    std::uint8_t size = 0;            // in bytes, for an enumeration or FLOATS
    const FieldType* item = nullptr;  // the type of a container's elements
    const FieldType* key = nullptr;   // the type of a map's keys
    std::optional<EnumNames> (*names)() = nullptr;

    // Records: the list of fields, and the record's own steps after reading and writing JSON.
    void (*describe)(void* record, Fields& fields) = nullptr;
    void (*decoded)(void* record, const Json& json) = nullptr;
    void (*encoded)(void* record, Json& json) = nullptr;

    // Optional and shared values: what is there, or nullptr; and a new one in its place, or none.
    void* (*get)(void* holder) = nullptr;
    void* (*renew)(void* holder) = nullptr;
    void (*reset)(void* holder) = nullptr;
    std::shared_ptr<void> (*keep)(const void* holder) = nullptr;  // shared values only
    void (*share)(void* holder, const std::shared_ptr<void>& kept) = nullptr;

    // Lists and maps. Walking gives each entry in order; keys are nullptr in a list.
    int (*count)(const void* container) = nullptr;
    void (*clear)(void* container) = nullptr;
    void* (*add)(void* container, const void* key) = nullptr;  // a new value, or that of the key
    void (*walk)(void* container, void* context, void (*visit)(void* context, const void* key, void* value)) = nullptr;

    // References: true when the object is of the right type. None is always right.
    bool (*bind)(void* reference, Object* object) = nullptr;
    Object* (*bound)(const void* reference) = nullptr;
    const std::type_info& (*target)() = nullptr;
    bool (*isAsset)() = nullptr;  // content, not a part of the scene
};

template <class T> struct FieldTypeOf;

template <class T> void Fields::operator()(const char* name, T& value, EUse use) {
    Field(name, &value, FieldTypeOf<T>::TYPE, use);
}

template <class T> Fields::Item::Item(T& value) : value(&value), type(FieldTypeOf<T>::TYPE) {}

template <FieldType::EKind kind> struct PlainField {
    static constexpr FieldType TYPE{kind};
};
template <> struct FieldTypeOf<bool> : PlainField<FieldType::EKind::FLAG> {};
template <> struct FieldTypeOf<int> : PlainField<FieldType::EKind::INT> {};
template <> struct FieldTypeOf<unsigned> : PlainField<FieldType::EKind::UNSIGNED> {};
template <> struct FieldTypeOf<std::int64_t> : PlainField<FieldType::EKind::LONG> {};
template <> struct FieldTypeOf<float> : PlainField<FieldType::EKind::FLOAT> {};
template <> struct FieldTypeOf<double> : PlainField<FieldType::EKind::DOUBLE> {};
template <> struct FieldTypeOf<std::string> : PlainField<FieldType::EKind::TEXT> {};
template <> struct FieldTypeOf<DateTime> : PlainField<FieldType::EKind::DATE> {};
template <> struct FieldTypeOf<TimeSpan> : PlainField<FieldType::EKind::SPAN> {};
template <> struct FieldTypeOf<Json> : PlainField<FieldType::EKind::JSON> {};

template <int count> struct FloatsField {
    static constexpr FieldType TYPE{FieldType::EKind::FLOATS, count * sizeof(float)};
};
template <> struct FieldTypeOf<Vector2> : FloatsField<2> {};
template <> struct FieldTypeOf<Vector3> : FloatsField<3> {};
template <> struct FieldTypeOf<Color> : FloatsField<4> {};
template <> struct FieldTypeOf<Rect> : FloatsField<4> {};

template <class E>
    requires std::is_enum_v<E>
struct FieldTypeOf<E> {
    static std::optional<EnumNames> Names() {
        if constexpr (NamedEnum<E>) return NamesOf(E());
        else return std::nullopt;
    }
    static constexpr FieldType TYPE{.kind = FieldType::EKind::ENUMERATION, .size = sizeof(E), .names = Names};
};

template <class T>
    requires requires(T& record, Fields& fields) { record.Describe(fields); }
struct FieldTypeOf<T> {
    static void Describe(void* record, Fields& fields) { static_cast<T*>(record)->Describe(fields); }
    static void Decoded([[maybe_unused]] void* record, [[maybe_unused]] const Json& json) {
        if constexpr (requires(T& own) { own.DecodeFromCustomData(json); })
            static_cast<T*>(record)->DecodeFromCustomData(json);
    }
    static void Encoded([[maybe_unused]] void* record, [[maybe_unused]] Json& json) {
        if constexpr (requires(T& own) { own.EncodeToCustomData(json); })
            static_cast<T*>(record)->EncodeToCustomData(json);
    }
    static constexpr FieldType TYPE{
        .kind = FieldType::EKind::RECORD, .describe = Describe, .decoded = Decoded, .encoded = Encoded};
};

template <class T> struct FieldTypeOf<std::optional<T>> {
    using Holder = std::optional<T>;
    static void* Get(void* holder) {
        auto& value = *static_cast<Holder*>(holder);
        return value ? &*value : nullptr;
    }
    static void* Renew(void* holder) { return &static_cast<Holder*>(holder)->emplace(); }
    static void Reset(void* holder) { static_cast<Holder*>(holder)->reset(); }
    static constexpr FieldType TYPE{
        .kind = FieldType::EKind::OPTIONAL, .item = &FieldTypeOf<T>::TYPE, .get = Get, .renew = Renew, .reset = Reset};
};

template <class T> struct FieldTypeOf<std::shared_ptr<T>> {
    using Holder = std::shared_ptr<T>;
    static void* Get(void* holder) { return static_cast<Holder*>(holder)->get(); }
    static void* Renew(void* holder) { return (*static_cast<Holder*>(holder) = std::make_shared<T>()).get(); }
    static void Reset(void* holder) { static_cast<Holder*>(holder)->reset(); }
    static std::shared_ptr<void> Keep(const void* holder) { return *static_cast<const Holder*>(holder); }
    static void Share(void* holder, const std::shared_ptr<void>& kept) {
        *static_cast<Holder*>(holder) = std::static_pointer_cast<T>(kept);
    }
    static constexpr FieldType TYPE{.kind = FieldType::EKind::SHARED,
                                    .item = &FieldTypeOf<T>::TYPE,
                                    .get = Get,
                                    .renew = Renew,
                                    .reset = Reset,
                                    .keep = Keep,
                                    .share = Share};
};

template <class T> struct FieldTypeOf<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a list of flags is a std::vector<int> here");
    using List = std::vector<T>;
    static int Count(const void* list) { return static_cast<int>(static_cast<const List*>(list)->size()); }
    static void Clear(void* list) { static_cast<List*>(list)->clear(); }
    static void* Add(void* list, const void*) { return &static_cast<List*>(list)->emplace_back(); }
    static void Walk(void* list, void* context, void (*visit)(void*, const void*, void*)) {
        for (T& value : *static_cast<List*>(list)) visit(context, nullptr, &value);
    }
    static constexpr FieldType TYPE{.kind = FieldType::EKind::LIST,
                                    .item = &FieldTypeOf<T>::TYPE,
                                    .count = Count,
                                    .clear = Clear,
                                    .add = Add,
                                    .walk = Walk};
};

template <class K, class V> struct FieldTypeOf<OrderedMap<K, V>> {
    using Map = OrderedMap<K, V>;
    static int Count(const void* map) { return static_cast<const Map*>(map)->Count(); }
    static void Clear(void* map) { static_cast<Map*>(map)->Clear(); }
    static void* Add(void* map, const void* key) { return &(*static_cast<Map*>(map))[*static_cast<const K*>(key)]; }
    static void Walk(void* map, void* context, void (*visit)(void*, const void*, void*)) {
        for (auto& [key, value] : *static_cast<Map*>(map)) visit(context, &key, &value);
    }
    static constexpr FieldType TYPE{.kind = FieldType::EKind::MAP,
                                    .item = &FieldTypeOf<V>::TYPE,
                                    .key = &FieldTypeOf<K>::TYPE,
                                    .count = Count,
                                    .clear = Clear,
                                    .add = Add,
                                    .walk = Walk};
};

template <class T> struct FieldTypeOf<Ref<T>> {
    static bool Bind(void* reference, Object* object) {
        T* target = dynamic_cast<T*>(object);
        *static_cast<Ref<T>*>(reference) = Ref<T>(target);
        return target || !object;
    }
    static Object* Bound(const void* reference) { return static_cast<const Ref<T>*>(reference)->GetObject(); }
    static const std::type_info& Target() { return typeid(T); }
    static bool IsAsset() { return std::is_base_of_v<Asset, T>; }
    static constexpr FieldType TYPE{
        .kind = FieldType::EKind::REFERENCE, .bind = Bind, .bound = Bound, .target = Target, .isAsset = IsAsset};
};

#define FIELDS(field, ...)                                                                                           \
    do {                                                                                                             \
        static_assert(FieldNames<sizeof #__VA_ARGS__>::ArePlain(#__VA_ARGS__),                                       \
                      "FIELDS takes fields by their plain names; list any other by itself: field(\"name\", value)"); \
        static constexpr FieldNames fieldNamesHere(#__VA_ARGS__);                                                    \
        (field).Each(fieldNamesHere.text, {__VA_ARGS__});                                                            \
    } while (false)

// The list "number, _goals" as single names that follow each other: "number\0goals\0". The compiler does it.
template <std::size_t size> struct FieldNames {
    consteval explicit FieldNames(const char (&list)[size]) {
        std::size_t end = 0;
        for (std::size_t i = 0; i < size; ++i) {
            const bool isFirst = i == 0 || list[i - 1] == ' ';
            if (list[i] == ' ' || (isFirst && list[i] == '_')) continue;
            text[end++] = list[i] == ',' ? '\0' : list[i];
        }
    }

    static consteval bool ArePlain(const char (&list)[size]) {
        for (std::size_t i = 0; i + 1 < size; ++i) {
            const char c = list[i];
            const bool isOfName =
                (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
            if (!isOfName && c != ',' && c != ' ') return false;
        }
        return size > 1;
    }

    char text[size] = {};
};
