#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "engine/Fields.h"

// A Ref field, for the template loader: it looks for a child object of this name and puts the component it finds
// there in the field.
struct ReferenceField {
    std::string name;               // "BTN_close"
    const std::type_info* type;
    std::string typeName;           // "Button"

    // False, and the field is none, when the object is of another type.
    bool Set(Object* object) const { return fieldType->bind(field, object); }

    void* field;
    const FieldType* fieldType;
};

std::vector<ReferenceField> ListReferences(void* record, const FieldType& type);

// In the order of the field list. The list holds while the record stays in its place.
template <class T> std::vector<ReferenceField> ListReferences(T& record) {
    return ListReferences(&record, FieldTypeOf<T>::TYPE);
}
