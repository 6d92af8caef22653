#include "device/push/PushCondition.h"

#include <cctype>
#include <cmath>
#include <compare>
#include <optional>
#include <stdexcept>
#include <utility>

#include "data/model/ScriptQuery.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

namespace {

// Works a condition out while it reads it, one operation for each rank of operators, the loosest first. Throws
// std::runtime_error.
class ConditionReader {
public:
    explicit ConditionReader(std::string_view text) : _rest(text) {}

    ScriptValue Whole() {
        ScriptValue value = Either();
        if (!Text::Trim(_rest).empty()) Refuse("an operator");
        return value;
    }

private:
    using enum ScriptValue::EKind;
    static constexpr int DEEPEST = 50;

    ScriptValue Either() {
        ScriptValue value = Both();
        while (Take("or")) value = UnlessDecided(value.Flag(), value, &ConditionReader::Both);
        return value;
    }

    ScriptValue Both() {
        ScriptValue value = Comparison();
        while (Take("and")) value = UnlessDecided(!value.Flag(), value, &ConditionReader::Comparison);
        return value;
    }

    // A right side that doesn't count must still be well written, but nothing in it is asked or can go wrong.
    ScriptValue UnlessDecided(bool isDecided, const ScriptValue& left, ScriptValue (ConditionReader::*readRight)()) {
        const bool wasSkipping = std::exchange(_isSkipping, _isSkipping || isDecided);
        const ScriptValue right = (this->*readRight)();
        _isSkipping = wasSkipping;
        return isDecided ? left : right;
    }

    ScriptValue Comparison() {
        for (ScriptValue value = Sum();;) {
            if (Take("==")) value = AreEqual(value, Sum());
            else if (Take("~=")) value = !AreEqual(value, Sum());
            else if (Take("<=")) value = Order(value, Sum()) <= 0;
            else if (Take(">=")) value = Order(value, Sum()) >= 0;
            else if (Take("<")) value = Order(value, Sum()) < 0;
            else if (Take(">")) value = Order(value, Sum()) > 0;
            else return value;
        }
    }

    ScriptValue Sum() {
        for (ScriptValue value = Product();;) {
            if (Take("+")) value = NumberOf(value) + NumberOf(Product());
            else if (Take("-")) value = NumberOf(value) - NumberOf(Product());
            else return value;
        }
    }

    ScriptValue Product() {
        for (ScriptValue value = Signed();;) {
            if (Take("*")) value = NumberOf(value) * NumberOf(Signed());
            else if (Take("/")) value = NumberOf(value) / NumberOf(Signed());
            else if (Take("%")) value = Remainder(NumberOf(value), NumberOf(Signed()));
            else return value;
        }
    }

    // Every nesting comes through here.
    ScriptValue Signed() {
        if (++_depth > DEEPEST) Refuse("less nesting");
        ScriptValue value = Take("not") ? ScriptValue(!Signed().Flag())
                            : Take("-") ? ScriptValue(-NumberOf(Signed()))
                                        : Power();
        --_depth;
        return value;
    }

    ScriptValue Power() {
        const ScriptValue base = Operand();
        return Take("^") ? ScriptValue(std::pow(NumberOf(base), NumberOf(Signed()))) : base;
    }

    ScriptValue Operand() {
        if (Take("statics")) return Query();
        if (!Take("(")) return Literal();
        ScriptValue value = Either();
        Expect(")");
        return value;
    }

    ScriptValue Query() {
        Expect(".");
        const ScriptQuery::Answer answer = ScriptQuery::Find(NextWord());
        if (!answer) Refuse("the name of a query");
        Take(NextWord());
        Expect("(");
        ScriptArguments arguments;
        while (!Take(")")) {
            if (!arguments.empty()) Expect(",");
            arguments.push_back(Take("-") ? ScriptValue(-NumberOf(Literal())) : Literal());
        }
        return _isSkipping ? ScriptValue() : answer(arguments);
    }

    ScriptValue Literal() {
        if (Take("nil")) return {};
        if (Take("true")) return true;
        if (Take("false")) return false;
        if (Take("\"")) return QuotedUntil('"');
        if (Take("'")) return QuotedUntil('\'');

        const std::string_view digits = _rest.substr(0, _rest.find_first_not_of("0123456789."));
        const auto number = Text::ParseDouble(digits);
        if (!number) Refuse("a value");
        _rest.remove_prefix(digits.size());
        if (const auto whole = Text::ParseLong(digits)) return *whole;
        return *number;
    }

    ScriptValue QuotedUntil(char quote) {
        const size_t end = _rest.find(quote);
        if (end == _rest.npos) Refuse("a closing quote");
        return std::exchange(_rest, _rest.substr(end + 1)).substr(0, end);
    }

    // Values

    static bool AreEqual(const ScriptValue& a, const ScriptValue& b) {
        return a.Kind() == b.Kind() && (a.Kind() == NUMBER ? a.Number() == b.Number() : a == b);
    }

    std::partial_ordering Order(const ScriptValue& a, const ScriptValue& b) const {
        if (a.Kind() == TEXT && b.Kind() == TEXT) return a.View() <=> b.View();
        return NumberOf(a) <=> NumberOf(b);
    }

    double NumberOf(const ScriptValue& value) const {
        if (value.Kind() != NUMBER && !_isSkipping) Refuse("a number");
        return value.Number();
    }

    static double Remainder(double a, double b) { return a - std::floor(a / b) * b; }

    // The text

    static bool IsOfWord(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

    std::string_view NextWord() {
        _rest = Text::TrimStart(_rest);
        size_t length = 0;
        while (length < _rest.size() && IsOfWord(_rest[length])) ++length;
        return _rest.substr(0, length);
    }

    bool Take(std::string_view token) {
        const std::string_view word = NextWord();
        if (IsOfWord(token.front()) ? word != token : !_rest.starts_with(token)) return false;
        _rest.remove_prefix(token.size());
        return true;
    }

    void Expect(std::string_view token) {
        if (!Take(token)) Refuse(token);
    }

    [[noreturn]] void Refuse(std::string_view wanted) const {
        throw std::runtime_error(Text::Format("wants {0} before \"{1}\"", wanted, _rest));
    }

    std::string_view _rest;
    int _depth = 0;
    bool _isSkipping = false;
};

}  // namespace

bool PushCondition::Holds(std::string_view condition) {
    try {
        return ConditionReader(condition).Whole().Flag();
    } catch (const std::exception& error) {
        Log::Warning(Text::Format("The condition \"{0}\" counts as false: {1}", condition, error.what()));
        return false;
    }
}
