/*
 * Turns indented text into a tree in one pass over its lines. Read cuts off a line, OutlineWords
 * splits it into words and IndentOf measures how deep it stands; a stack of open lines then tells
 * whose child it becomes. Lines without words are skipped but still counted, so numbers match the
 * text.
 */
#include "engine/values/Outline.h"

namespace {

constexpr int TAB = 4;

std::string QuotedWord(std::string_view& rest) {
    std::string word;
    size_t i = 1;
    for (; i < rest.size() && rest[i] != '"'; ++i) {
        // A backslash makes the next character literal: \" doesn't end the word, and \n gives a
        // plain n.
        if (rest[i] == '\\' && i + 1 < rest.size()) ++i;
        word += rest[i];
    }
    // Without a closing quote i is already the size, and the word runs to the line's end.
    rest.remove_prefix(std::min(i + 1, rest.size()));
    return word;
}

std::vector<std::string> OutlineWords(std::string_view rest) {
    std::vector<std::string> words;
    while (true) {
        size_t start = rest.find_first_not_of(" \t\r");
        if (start == rest.npos) return words;
        rest.remove_prefix(start);
        if (rest[0] == '#' && (rest.size() == 1 || rest[1] == ' ')) return words;  // "#ff8000" is a colour
        if (rest[0] == '"') {
            words.push_back(QuotedWord(rest));
            continue;
        }
        size_t end = std::min(rest.find_first_of(" \t\r"), rest.size());
        words.emplace_back(rest.substr(0, end));
        rest.remove_prefix(end);
    }
}

int IndentOf(std::string_view line) {
    int indent = 0;
    for (char c : line) {
        if (c == ' ') ++indent;
        else if (c == '\t') indent += TAB;
        else break;
    }
    return indent;
}

}  // namespace

Outline Outline::Read(std::string_view text) {
    struct Open {
        Outline* line;
        int indent;
    };
    Outline root;
    // At -1 the root lies below any indent, so the stack is never emptied.
    std::vector<Open> open{{&root, -1}};  // the lines that a further indented one would belong to
    for (int number = 1; !text.empty(); ++number) {
        size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));

        auto words = OutlineWords(line);
        if (words.empty()) continue;
        int indent = IndentOf(line);
        while (open.back().indent >= indent) open.pop_back();
        auto& siblings = open.back().line->below;
        siblings.push_back({std::move(words), {}, number});
        // The pointer holds because siblings grows again only after this entry and those above it
        // on the stack are popped.
        open.push_back({&siblings.back(), indent});
    }
    return root;
}

const std::string& Outline::Word(size_t index) const {
    static const std::string none;
    return index < words.size() ? words[index] : none;
}
