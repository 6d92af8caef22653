/*
 * Turns a template's text into a tree of nodes, with the indentation saying what belongs to what.
 * Parse cuts remarks, joins long lists into one line and keeps a stack of the lines still open;
 * TemplateLineReader then tries each line as an object, as a component and at last as mere fields.
 * The line reader throws on a mistake, and Parse reports it with the line's number and goes on
 * with the next line.
 */
#include "engine/templates/TemplateText.h"

#include <optional>
#include <stdexcept>

#include "engine/values/Text.h"

namespace {

using Entry = TemplateText::Entry;

// Reads one line from left to right.
class TemplateLineReader {
public:
    // Only views the line, so the string behind it has to outlive the reader. The number goes into
    // each entry, for later messages.
    TemplateLineReader(std::string_view line, int number) : _left(line), _number(number) {}

    // "Name:" at the start of the line; none for other lines.
    std::optional<std::string> ObjectName() {
        const std::string_view whole = _left;
        std::string name;
        if (_left.starts_with('"')) {
            name = Quoted();
        } else {
            // Stopping at "=" too keeps a colon inside a value from making an object of the line.
            // Blanks do not stop it, so "Top Bar:" is a name of two words.
            size_t end = 0;
            while (end < _left.size() && _left[end] != ':' && _left[end] != '=') ++end;
            name = _left.substr(0, end);
            _left.remove_prefix(end);
        }
        if (_left.starts_with(':') && (_left.size() == 1 || IsBlank(_left[1]))) {
            _left.remove_prefix(1);
            return name;
        }
        // The start is restored, so that the next attempt sees the whole line.
        _left = whole;
        return std::nullopt;
    }

    // "Image" at the start of the line; none when it goes on with fields.
    std::optional<std::string> ClassName() {
        const std::string_view whole = _left;
        // "sprite=button_close" stops at "=" and is handed back as fields. A bare word counts as a
        // class, so a flag such as "off" cannot come first on a line that continues the fields.
        std::string name = Take(" \t=");
        if (!_left.starts_with('=')) return name;
        _left = whole;
        return std::nullopt;
    }

    // Reads up to the end of the line, or with a closing bracket up to and past that bracket.
    std::vector<Entry> Fields(char closing = 0) {
        std::vector<Entry> fields;
        while (SkipBlanks(closing)) {
            Entry field{Take(closing ? " \t=]}" : " \t="), {}, _number};
            // Also keeps the loop from standing still: a stray "]" inside a group ends a name
            // before its first letter, and nothing would be consumed.
            if (field.name.empty()) throw std::runtime_error("a name is missing before \"" + std::string(_left) + "\"");
            if (_left.starts_with('=')) {
                _left.remove_prefix(1);
                field.value = Value(closing);
            } else {
                // A name alone is a switch: "off" is the same as "off=true".
                field.value.text = "true";
            }
            fields.push_back(std::move(field));
        }
        return fields;
    }

private:
    static bool IsBlank(char letter) { return letter == ' ' || letter == '\t' || letter == '\r'; }

    // False at the end of the line, or behind the bracket that closes.
    bool SkipBlanks(char closing) {
        while (!_left.empty() && IsBlank(_left[0])) _left.remove_prefix(1);
        // Brackets have to close within the line, which for a long list is the joined one.
        if (closing && _left.empty()) throw std::runtime_error(std::string("a \"") + closing + "\" is missing");
        if (_left.empty()) return false;
        if (!closing || _left[0] != closing) return true;
        _left.remove_prefix(1);
        return false;
    }

    TemplateText::Value Value(char closing) {
        TemplateText::Value value;
        if (_left.starts_with('"')) {
            value.text = Quoted();
        } else if (_left.starts_with('[')) {
            _left.remove_prefix(1);
            value.kind = TemplateText::Value::EKind::LIST;
            while (SkipBlanks(']')) {
                const size_t before = _left.size();
                // Entries of a list have no names and are parted by blanks, not commas: "[1,2
                // 3,4]" holds "1,2" and "3,4". Each may be a list or a group itself.
                value.entries.push_back({"", Value(']'), _number});
                // A "}" here ends a value at once with nothing taken, and without this check the
                // loop would add empty entries forever.
                if (_left.size() == before) throw std::runtime_error("\"" + std::string(_left) + "\" ends no list");
            }
        } else if (_left.starts_with('{')) {
            _left.remove_prefix(1);
            value.kind = TemplateText::Value::EKind::GROUP;
            value.entries = Fields('}');
        } else {
            value.text = Take(closing ? " \t]}" : " \t");
        }
        return value;
    }

    std::string Take(const char* ends) {
        // The ending letter stays in place for the caller to look at. If there is none,
        // find_first_of returns npos and the rest is taken.
        std::string taken(_left.substr(0, _left.find_first_of(ends)));
        _left.remove_prefix(taken.size());
        return taken;
    }

    std::string Quoted() {
        std::string text;
        for (size_t i = 1; i < _left.size(); ++i) {
            if (_left[i] == '"') {
                _left.remove_prefix(i + 1);
                return text;
            }
            // A backslash and "n" make a line break; before any other letter the backslash drops
            // out, so an escaped quote does not end the text.
            if (_left[i] == '\\' && i + 1 < _left.size()) text += _left[++i] == 'n' ? '\n' : _left[i];
            else text += _left[i];
        }
        throw std::runtime_error("a closing quote is missing");
    }

    std::string_view _left;
    int _number;
};

}  // namespace

// A "#" between blanks starts a remark.
static std::string_view WithoutRemark(std::string_view line) {
    bool isQuoted = false;
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"' && (i == 0 || line[i - 1] != '\\')) isQuoted = !isQuoted;
        // The blanks on both sides are what tell a remark from a value: "color=#ff0000" stays
        // whole, "Image # the frame" is cut before the "#".
        const bool isAlone =
            (i == 0 || line[i - 1] == ' ' || line[i - 1] == '\t') && (i + 1 == line.size() || line[i + 1] == ' ');
        if (line[i] == '#' && isAlone && !isQuoted) return line.substr(0, i);
    }
    return line;
}

std::vector<std::unique_ptr<TemplateText::Node>> TemplateText::Parse(std::string_view text, const Report& report) {
    struct Opened {  // a line that deeper ones belong to
        size_t depth;
        Node* object;
        bool isPart;  // one of its components
    };
    // Nodes lie behind unique_ptr, so the plain pointers in "opened" stay good when these vectors
    // grow.
    std::vector<std::unique_ptr<Node>> roots;
    std::vector<Opened> opened;

    const std::vector<std::string> lines = Text::Split(text, "\n");
    for (size_t next = 0; next < lines.size();) {
        const int number = int(next) + 1;
        std::string joined(Text::TrimEnd(WithoutRemark(lines[next++])));
        // The following lines keep their indentation, which is what separates their values once
        // joined: "=[", "  a", "  b", "]" become "=[  a  b]". Messages about any of them carry the
        // number of the first.
        if (joined.ends_with("=["))  // a long list goes on to the line that closes it
            while (next < lines.size() && !joined.ends_with(']')) joined += Text::TrimEnd(WithoutRemark(lines[next++]));
        const std::string_view line = joined;
        const size_t depth = line.find_first_not_of(" \t");
        if (depth == line.npos) continue;
        while (!opened.empty() && opened.back().depth >= depth) opened.pop_back();
        // Lines as deep as this one or deeper have been closed, so the last one left is the one it
        // lies in. After a line at depth 4, one at depth 2 closes it and belongs to whatever is
        // open at 0 or 1.
        Node* outer = opened.empty() ? nullptr : opened.back().object;
        const bool belongsToPart = outer && opened.back().isPart;
        try {
            TemplateLineReader reader(line.substr(depth), number);
            if (auto name = reader.ObjectName()) {
                auto node = std::make_unique<Node>();
                node->name = std::move(*name);
                node->line = number;
                // Opened before its fields are read: if they hold a mistake, the object stays and
                // the deeper lines still find it.
                opened.push_back({depth, node.get(), false});
                (outer ? outer->children : roots).push_back(std::move(node));
                // Goes through the stack because "node" has been moved from.
                opened.back().object->fields = reader.Fields();
                continue;
            }
            if (!outer) throw std::runtime_error("this belongs to no object");
            if (auto className = reader.ClassName()) {
                outer->parts.push_back({std::move(*className), {}, number});
                // Keeps the object and not the component, so an object or a component on a deeper
                // line still goes to the object.
                opened.push_back({depth, outer, true});
                outer->parts.back().fields = reader.Fields();
                continue;
            }
            auto& fields = belongsToPart ? outer->parts.back().fields : outer->fields;
            // The line is read to its end before anything is added, so a line with a mistake adds
            // none of its fields.
            for (Entry& field : reader.Fields()) fields.push_back(std::move(field));
        } catch (const std::exception& error) {
            report(number, error.what());
        }
    }
    return roots;
}
