#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/GameObject.h"
#include "engine/templates/TemplateText.h"
#include "engine/values/Fields.h"

// Makes the objects that a template's text describes. They belong to no scene and never wake; copies are made of them.
class TemplateReader {
public:
    // The name is for messages about what the text gets wrong.
    std::vector<std::unique_ptr<GameObject>> Read(const std::string& name, std::string_view text);

private:
    using Node = TemplateText::Node;
    struct Filled {  // a component with the fields that the text gives it
        Component* component;
        const TemplateText::Part* part;
    };

    void Fill(GameObject& object, const Node& node);
    void Include(GameObject& object, const Node& node);
    void AddParts(GameObject& object, const Node& node);
    void AddChildren(GameObject& object, const Node& node);
    bool SetPlace(GameObject& object, const std::string& field, const std::string& text);
    template <class T> T* Take(T* existing);
    void SetFields(const Filled& filled);
    bool Bind(Component& component, void* reference, const FieldType& type, const std::string& name);

    TemplateText::Report _report;
    std::vector<std::unique_ptr<GameObject>> _roots;
    std::vector<Filled> _filled;
    std::vector<const Object*> _taken;  // parts of an included template that the text has changed already
};
