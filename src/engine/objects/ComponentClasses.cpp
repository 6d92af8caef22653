#include "engine/objects/ComponentClasses.h"

#include <algorithm>
#include <cctype>
#include <unordered_map>

namespace {

struct EnteredClass {
    const std::type_info* type;
    std::unique_ptr<Component> (*make)();
};

// Filled while the program starts, before anything else is sure to exist.
std::unordered_map<std::string, EnteredClass>& ClassesByName() {
    static auto* classes = new std::unordered_map<std::string, EnteredClass>;
    return *classes;
}

std::unordered_map<std::type_index, std::string>& NamesByType() {
    static auto* names = new std::unordered_map<std::type_index, std::string>;
    return *names;
}

std::string Folded(std::string_view name) {
    std::string folded(name);
    std::transform(folded.begin(), folded.end(), folded.begin(), [](unsigned char c) { return std::tolower(c); });
    return folded;
}

}  // namespace

void ComponentClasses::Enter(std::string_view name, const std::type_info& type, Make make) {
    ClassesByName()[Folded(name)] = {&type, make};
    NamesByType()[type] = name;
}

ComponentClasses::Make ComponentClasses::Find(std::string_view name) {
    auto found = ClassesByName().find(Folded(name));
    return found == ClassesByName().end() ? nullptr : found->second.make;
}

bool ComponentClasses::Has(std::string_view name) { return Find(name) != nullptr; }

const std::type_info* ComponentClasses::TypeOf(std::string_view name) {
    auto found = ClassesByName().find(Folded(name));
    return found == ClassesByName().end() ? nullptr : found->second.type;
}

std::string_view ComponentClasses::NameOf(const std::type_info& type) {
    auto found = NamesByType().find(type);
    return found == NamesByType().end() ? std::string_view() : found->second;
}
