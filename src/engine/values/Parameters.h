#pragma once

#include <any>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

// The key of a parameter: a text or a member of an enumeration. Members of two enumerations differ, also when
// their numbers are equal.
class ParameterKey {
public:
    ParameterKey(const char* text) : _text(text) {}
    ParameterKey(std::string text) : _text(std::move(text)) {}
    ParameterKey(std::string_view text) : _text(text) {}
    template <class E>
        requires std::is_enum_v<E>
    ParameterKey(E member) : _enumeration(&typeid(E)), _member(static_cast<std::int64_t>(member)) {}

    const std::string& Text() const { return _text; }  // "" for a member
    bool operator==(const ParameterKey& other) const;
    std::size_t Hash() const;

private:
    std::string _text;
    const std::type_info* _enumeration = nullptr;
    std::int64_t _member = 0;
};

// Named values of any kind that travel with a popup, an event or a message.
//
//   Parameters parameters = {{"stage", 12}, {EPopupKey::TITLE, "Hello"}};
//   parameters.Get<int>("stage")
//
// Copies share one table, so a receiver can answer in it. A default one is none until something is set.
class Parameters {
public:
    Parameters() = default;
    Parameters(std::nullptr_t) {}
    Parameters(std::initializer_list<std::pair<ParameterKey, std::any>> values);

    explicit operator bool() const { return _table != nullptr; }
    int Count() const;
    bool Has(const ParameterKey& key) const { return Find(key) != nullptr; }

    // T() when there is no such value or it has another type. Texts are std::string, whichever way they were set.
    template <class T> T Get(const ParameterKey& key, T otherwise = T()) const {
        const T* value = std::any_cast<T>(Find(key));
        return value ? *value : std::move(otherwise);
    }
    const std::any* Find(const ParameterKey& key) const;  // null when there is none

    void Set(const ParameterKey& key, std::any value);
    bool Remove(const ParameterKey& key);
    void Clear();

    bool operator==(const Parameters&) const = default;  // the same table

private:
    struct Table;

    std::shared_ptr<Table> _table;
};
