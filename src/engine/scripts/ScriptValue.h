#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

// A value that goes into a script or comes out of it. Reading it as another kind never fails: numbers and their
// texts are converted, everything else reads as 0 or empty.
class ScriptValue {
public:
    enum class EKind { NONE, FLAG, NUMBER, TEXT, TABLE };
    struct Entry;

    ScriptValue();
    ScriptValue(const char* text);
    ScriptValue(std::string_view text);
    ScriptValue(std::string text);
    template <class Number>
        requires std::is_arithmetic_v<Number>  // flags too
    ScriptValue(Number number) {
        if constexpr (std::is_same_v<Number, bool>) SetFlag(number);
        else if constexpr (std::is_integral_v<Number>) SetWhole(static_cast<std::int64_t>(number));
        else SetReal(static_cast<double>(number));
    }

    static ScriptValue Table(std::vector<Entry> entries);
    static ScriptValue Table();                                // an empty one
    static ScriptValue List(std::vector<ScriptValue> values);  // under the keys 1, 2, 3 and so on

    EKind Kind() const;
    bool IsNone() const { return Kind() == EKind::NONE; }
    bool IsTable() const { return Kind() == EKind::TABLE; }

    bool Flag() const;  // as scripts test it: all but none and false is true
    double Number() const;
    std::int64_t Whole() const;  // cut toward zero
    std::string Text() const;
    bool IsWhole() const;           // a number that scripts write without a point
    std::string_view View() const;  // the text without a copy; empty for another kind

    // Tables. Entries stand in the order in which they were put in. A script's ordinary table has forgotten it: then
    // numbers come first, in their order, and texts follow in alphabetic order.
    const std::vector<Entry>& Entries() const;
    int Length() const;                             // the length of the sequence under the keys 1, 2, 3 and so on
    const ScriptValue& At(std::int64_t key) const;  // the first one is 1
    const ScriptValue& operator[](std::string_view key) const;  // none when it is not there
    bool Has(std::string_view key) const;
    void Set(ScriptValue key, ScriptValue value);  // replacing a value keeps its place

    bool operator==(const ScriptValue& other) const;

    ScriptValue(const ScriptValue&);
    ScriptValue(ScriptValue&&) noexcept;
    ScriptValue& operator=(const ScriptValue&);
    ScriptValue& operator=(ScriptValue&&) noexcept;
    ~ScriptValue();

private:
    void SetFlag(bool flag);
    void SetWhole(std::int64_t number);
    void SetReal(double number);

    std::variant<std::monostate, bool, std::int64_t, double, std::string, std::vector<Entry>> _value;
};

struct ScriptValue::Entry {
    ScriptValue key;
    ScriptValue value;

    bool operator==(const Entry&) const = default;
};
