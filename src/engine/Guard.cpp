#include "engine/Guard.h"

#include "engine/Log.h"
#include "engine/objects/Component.h"
#include "engine/values/TypeName.h"

void ReportError(const Object* where, std::string_view what, std::string_view message) {
    std::string origin(what);
    if (where) {
        origin += " of " + TypeName(typeid(*where));
        if (auto* component = dynamic_cast<const Component*>(where))
            origin += " on \"" + component->gameObject->name + "\"";
    }
    Log::Exception(origin + ": " + std::string(message));
}
