#pragma once

#include <any>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/values/FieldsBinary.h"

// Values by type and name: one name can hold a number, a flag and a text at once.
//
//   FileMap counters;
//   counters.Set<int>("TURN_COUNT", 30);
//   counters.Get<int>("TURN_COUNT")            30
//   counters.Get<float>("TURN_COUNT")          0, nobody has set that
//
// A value is of any type that a field of a record can have. FileIOExtension keeps whole maps in files.
class FileMap {
public:
    template <class T> T Get(std::string_view key) const {  // T() when there is none
        const Values<T>* values = Find<T>();
        return values ? values->Get(key) : T();
    }
    template <class T> bool Has(std::string_view key) const {
        const Values<T>* values = Find<T>();
        return values && values->Has(key);
    }
    template <class T> void Set(std::string_view key, std::type_identity_t<T> value) {
        Make<T>().Set(key, std::move(value));
    }
    template <class T> void Remove(std::string_view key) { Make<T>().Remove(key); }
    template <class T> void Clear() { Make<T>().Clear(); }  // the values of this type
    void Clear() { _tables.clear(); }

    // All values of one type.
    template <class T> OrderedMap<std::string, T> GetDictionary() const {
        const Values<T>* values = Find<T>();
        return values ? *values : Values<T>();
    }
    template <class T> void SetDictionary(OrderedMap<std::string, T> values) { Make<T>() = std::move(values); }

    void Describe(Fields& field);

private:
    template <class T> using Values = OrderedMap<std::string, T>;

    struct Table {
        std::string type;
        std::any values;  // of a map from a file nothing, until somebody asks for this type
        std::string stored;
        std::string (*write)(const std::any& values) = nullptr;
    };

    template <class T> Values<T>* Find() const {
        for (Table& table : _tables)
            if (auto* values = std::any_cast<Values<T>>(&table.values)) return values;
        for (Table& table : _tables)
            if (!table.values.has_value() && table.type == typeid(T).name()) return &Read<T>(table);
        return nullptr;
    }
    template <class T> Values<T>& Make() {
        Values<T>* values = Find<T>();
        return values ? *values : Read<T>(_tables.emplace_back(Table{typeid(T).name(), {}, {}, nullptr}));
    }
    template <class T> static Values<T>& Read(Table& table) {
        Values<T> values;
        if (!table.stored.empty() && !FromBytes(table.stored, values)) values.Clear();
        table.write = [](const std::any& written) { return ToBytes(std::any_cast<const Values<T>&>(written)); };
        return table.values.emplace<Values<T>>(std::move(values));
    }

    mutable std::vector<Table> _tables;
};
