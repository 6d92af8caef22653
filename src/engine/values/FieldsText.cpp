#include "engine/values/FieldsText.h"

#include <algorithm>
#include <stdexcept>

#include "engine/values/ColorCode.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

using EKind = FieldType::EKind;
using EForm = TemplateText::Value::EKind;

bool FieldsText::ReadFloats(const std::string& text, float* values, int count) {
    if (const auto color = ReadColorCode(text); color && count == 4) {
        values[0] = color->r, values[1] = color->g, values[2] = color->b, values[3] = color->a;
        return true;
    }
    const auto parts = Text::Split(text, ",");
    if (int(parts.size()) > count) return false;
    for (size_t i = 0; i < parts.size(); ++i) {
        const auto number = Text::ParseFloat(parts[i]);
        if (!number) return false;
        values[i] = *number;
    }
    if (parts.size() == 1) std::fill(values + 1, values + count, values[0]);
    return true;
}

void FieldsText::Field(const char* name, void* value, const FieldType& type, EUse) {
    const auto entry = std::find_if(_entries.begin(), _entries.end(),
                                    [&](auto& entry) { return Text::EqualsIgnoringCase(entry.name, name); });
    if (entry == _entries.end()) return;
    const TemplateText::Entry taken = std::move(*entry);
    _entries.erase(entry);
    _line = taken.line;
    try {
        Read(taken.value, value, type);
    } catch (const std::exception& error) {
        _report(_line, taken.name + ": " + error.what());
    }
}

void FieldsText::Read(const TemplateText::Value& text, void* value, const FieldType& type) {
    switch (type.kind) {
        case EKind::RECORD: return ReadGroup(text, value, type);
        case EKind::OPTIONAL:
        case EKind::SHARED: return Read(text, type.renew(value), *type.item);
        case EKind::LIST:
            type.clear(value);
            if (text.kind != EForm::LIST) return Read(text, type.add(value, nullptr), *type.item);
            for (const auto& item : text.entries) Read(item.value, type.add(value, nullptr), *type.item);
            return;
        case EKind::MAP:
            for (const auto& item : text.entries) {
                std::int64_t number = 0;  // keys are texts or numbers
                if (type.key->kind != EKind::TEXT) ReadPlain(item.name, &number, *type.key);
                const void* key = type.key->kind == EKind::TEXT ? static_cast<const void*>(&item.name) : &number;
                Read(item.value, type.add(value, key), *type.item);
            }
            return;
        default:
            if (text.kind != EForm::TEXT) throw std::runtime_error("takes no list");
            return ReadPlain(text.text, value, type);
    }
}

void FieldsText::ReadPlain(const std::string& text, void* value, const FieldType& type) {
    const auto need = [&](bool isRight, const std::string& what) {
        if (!isRight) throw std::runtime_error("\"" + text + "\" is no " + what);
    };
    switch (type.kind) {
        case EKind::FLAG: need(Text::ParseBool(text).has_value(), "flag (true or false)"); break;
        case EKind::INT:
        case EKind::UNSIGNED:
        case EKind::LONG: need(Text::ParseLong(text).has_value(), "whole number"); break;
        case EKind::FLOAT:
        case EKind::DOUBLE: need(Text::ParseDouble(text).has_value(), "number"); break;
        case EKind::FLOATS:
            return need(ReadFloats(text, static_cast<float*>(value), int(type.size / sizeof(float))),
                        "such group of numbers");
        case EKind::ENUMERATION: {
            const auto names = type.names();
            std::string known;
            if (names)
                for (const EnumName& name : *names)
                    if (!name.name.empty()) known += " " + std::string(name.name);
            need(Text::ParseLong(text) || (names && names->FindLoosely(text)), "choice; there are" + known);
            break;
        }
        case EKind::REFERENCE: return need(_bind(value, type, text), "thing that fits here");
        case EKind::JSON: *static_cast<Json*>(value) = Json::Parse(text); return;
        default: break;
    }
    ReadJson(Json(text), value, type);
}

void FieldsText::ReadGroup(const TemplateText::Value& text, void* record, const FieldType& type) {
    if (text.kind != EForm::GROUP) throw std::runtime_error("needs its fields between { and }");
    FieldsText fields(text.entries, _bind, _report);
    type.describe(record, fields);
    for (const auto& entry : fields.Unread()) throw std::runtime_error("there is no field " + entry.name);
}
