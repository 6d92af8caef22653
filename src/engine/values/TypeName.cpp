/*
 * Makes readable names from the compiler's symbols with the demangler of the C++ ABI, and can cut
 * off the scopes.
 */
#include "engine/values/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

std::string TypeName(const std::type_info& type) { return ReadableName(type.name()); }

std::string ReadableName(const char* symbol) {
    int status = 0;
    char* name = abi::__cxa_demangle(symbol, nullptr, nullptr, &status);
    const std::unique_ptr<char, decltype(&std::free)> owner(name, &std::free);
    // The demangler gives null for what it can't read, and the symbol stands in. The returned
    // string is built before owner frees the buffer.
    return name ? name : symbol;
}

std::string ShortTypeName(const std::type_info& type) {
    const std::string name = TypeName(type);
    // Looks only before the template arguments: "a::B<c::D>" becomes "B<c::D>".
    const size_t colons = name.rfind("::", name.find('<'));
    return colons == name.npos ? name : name.substr(colons + 2);
}
