#include <algorithm>
#include <deque>

#include "engine/values/Text.h"
#include "server/EServerMethod.h"
#include "server/EServerRequestParameter.h"

namespace {

// The members of an enumeration, and behind them what features have entered. A name stays where it is.
class WireList {
public:
    explicit WireList(std::string_view members) {
        for (std::string& name : Text::Split(members, ", ")) _names.push_back(std::move(name));
    }
    std::string_view At(size_t value) const { return _names.at(value); }
    std::optional<int> Find(std::string_view name) const {
        const auto place = std::ranges::find(_names, name);
        return place == _names.end() ? std::nullopt : std::optional(int(place - _names.begin()));
    }
    int FindOrEnter(std::string_view name) {
        if (const auto known = Find(name)) return *known;
        _names.emplace_back(name);
        return int(_names.size()) - 1;
    }

private:
    std::deque<std::string> _names;
};

// Rows are entered before main begins, so these have to be there earlier.
WireList& MethodNames() {
    static WireList list(EServerMethod_MEMBERS);
    return list;
}
WireList& ParameterNames() {
    static WireList list(EServerRequestParameter_MEMBERS);
    return list;
}

}  // namespace

std::string_view NameOf(EServerMethod call) { return MethodNames().At(size_t(call)); }
std::string WirePath(EServerMethod call) { return Text::Replace(Text::ToLower(NameOf(call)), "_", "/"); }
std::optional<EServerMethod> FindMethod(std::string_view name) {
    const auto found = MethodNames().Find(name);
    return found ? std::optional(EServerMethod(*found)) : std::nullopt;
}
EServerMethod MethodNamed(std::string_view name) { return EServerMethod(MethodNames().FindOrEnter(name)); }

std::string WireName(EServerRequestParameter parameter) {
    return Text::ToLower(ParameterNames().At(size_t(parameter)));
}
EServerRequestParameter ParameterNamed(std::string_view name) {
    return EServerRequestParameter(ParameterNames().FindOrEnter(name));
}
