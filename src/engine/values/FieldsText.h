#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/templates/TemplateText.h"
#include "engine/values/Fields.h"

// Sets the fields of a component from the text of a template.
class FieldsText final : public Fields {
public:
    // Puts what a name stands for into a reference; false when there is nothing fitting.
    using Bind = std::function<bool(void* reference, const FieldType& type, const std::string& name)>;

    FieldsText(std::vector<TemplateText::Entry> entries, const Bind& bind, const TemplateText::Report& report)
        : _entries(std::move(entries)), _bind(bind), _report(report) {}

    // Those that the list of fields did not name.
    const std::vector<TemplateText::Entry>& Unread() const { return _entries; }

    // "10,20", one number for all, or a colour like "#6d4320". False when it is none of these.
    static bool ReadFloats(const std::string& text, float* values, int count);

private:
    void Field(const char* name, void* value, const FieldType& type, EUse use) override;
    void Read(const TemplateText::Value& text, void* value, const FieldType& type);
    void ReadPlain(const std::string& text, void* value, const FieldType& type);
    void ReadGroup(const TemplateText::Value& text, void* record, const FieldType& type);

    std::vector<TemplateText::Entry> _entries;
    const Bind& _bind;
    const TemplateText::Report& _report;
    int _line = 0;
};
