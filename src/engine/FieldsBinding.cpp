#include "engine/FieldsBinding.h"

#include <cxxabi.h>

#include <cstdlib>

namespace {

std::string TypeName(const std::type_info& type) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = readable ? readable : type.name();
    std::free(readable);
    return name;
}

class ReferenceCollector final : public Fields {
public:
    std::vector<ReferenceField> found;

private:
    void Field(const char* name, void* value, const FieldType& type, EUse) override {
        if (type.kind != FieldType::EKind::REFERENCE) return;
        found.push_back({name, &type.target(), TypeName(type.target()), value, &type});
    }
};

}  // namespace

std::vector<ReferenceField> ListReferences(void* record, const FieldType& type) {
    ReferenceCollector collector;
    type.describe(record, collector);
    return std::move(collector.found);
}
