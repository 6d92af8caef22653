#include "engine/FieldsBinding.h"

#include "engine/TypeName.h"

namespace {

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
