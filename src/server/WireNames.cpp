#include "engine/values/Text.h"
#include "server/EServerMethod.h"
#include "server/EServerRequestParameter.h"

std::string_view NameOf(EServerMethod call) {
    static const auto names = Text::Split(EServerMethod_MEMBERS, ", ");
    return names.at(size_t(call));
}

std::string WirePath(EServerMethod call) { return Text::Replace(Text::ToLower(NameOf(call)), "_", "/"); }

std::string WireName(EServerRequestParameter parameter) {
    static const auto names = Text::Split(Text::ToLower(EServerRequestParameter_MEMBERS), ", ");
    return names.at(size_t(parameter));
}
