#include "engine/Guard.h"

#include <cxxabi.h>
#include <memory>
#include <typeinfo>

#include "engine/Component.h"
#include "engine/Log.h"

void ReportError(const Object* where, std::string_view what, std::string_view message) {
    std::string origin(what);
    if (where) {
        int status = 0;
        std::unique_ptr<char, decltype(&std::free)> name(
            abi::__cxa_demangle(typeid(*where).name(), nullptr, nullptr, &status), &std::free);
        origin += " of " + std::string(name ? name.get() : "an object");
        if (auto* component = dynamic_cast<const Component*>(where)) origin += " on \"" + component->gameObject->name + "\"";
    }
    Log::Exception(origin + ": " + std::string(message));
}
