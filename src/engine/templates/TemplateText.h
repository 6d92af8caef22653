#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The lines of a template as a tree, before anybody asks what the names in it mean. Template.h describes the form.
struct TemplateText {
    struct Entry;
    struct Value {
        enum class EKind { TEXT, LIST, GROUP } kind = EKind::TEXT;
        std::string text;
        std::vector<Entry> entries;  // of [...] and {...}
    };
    struct Entry {
        std::string name;  // "" in a list
        Value value;
        int line = 0;
    };
    struct Part {  // a component
        std::string className;
        std::vector<Entry> fields;
        int line = 0;
    };
    struct Node {  // an object
        std::string name;
        std::vector<Entry> fields;
        std::vector<Part> parts;
        std::vector<std::unique_ptr<Node>> children;
        int line = 0;
    };

    using Report = std::function<void(int line, const std::string& error)>;

    // What can't be read is reported and left out.
    static std::vector<std::unique_ptr<Node>> Parse(std::string_view text, const Report& report);
};
