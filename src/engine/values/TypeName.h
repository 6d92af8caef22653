#pragma once

#include <string>
#include <typeinfo>

// The name of a class as it stands in the code, for messages and for lookups by class name.
std::string TypeName(const std::type_info& type);

// The same for the compiler's name of a class or function.
std::string ReadableName(const char* symbol);

// Without the namespaces and classes around it.
std::string ShortTypeName(const std::type_info& type);
