/*
 * Turns a Json tree into tagged bytes and back. AppendTree goes depth first, and BinaryJsonReader
 * has to take each part in the order and size in which it was written. A failure is noted in
 * problem while reading winds down, so FromBinary checks it before handing out the tree.
 */
#include <algorithm>
#include <cstring>

#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

// The root has depth 0, so an array or object at depth 256 is still read and one at 257 fails.
// This bounds the recursion.
constexpr int MAX_BINARY_DEPTH = 256;

// These numbers stand in the written bytes, so a new tag goes at the end; otherwise existing data
// changes its meaning.
enum EJsonTag : char { ARRAY_TAG = 1, OBJECT_TAG, TEXT_TAG, INT_TAG, DOUBLE_TAG, FLAG_TAG, FLOAT_TAG };

template <class Number> void AppendRaw(std::string& bytes, Number value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

void AppendText(std::string& bytes, std::string_view text) {
    // The length goes seven bits to a byte, lowest first, with the top bit set while more follow:
    // 300 becomes 0xAC 0x02.
    std::size_t left = text.size();
    for (; left >= 0x80; left >>= 7) bytes += static_cast<char>(left | 0x80);
    bytes += static_cast<char>(left);
    bytes += text;
}

// A plain value takes the shortest form that gives back exactly its text.
void AppendPlain(std::string& bytes, std::string_view text) {
    const auto append = [&](EJsonTag tag, auto value) {
        if (!value || Text::From(*value) != text) return false;
        bytes += tag;
        AppendRaw(bytes, *value);
        return true;
    };
    // Float comes before double because it takes fewer bytes. 007 gets no INT_TAG, as 7 isn't
    // written that way.
    if (append(INT_TAG, Text::ParseInt(text)) || append(FLOAT_TAG, Text::ParseFloat(text)) ||
        append(DOUBLE_TAG, Text::ParseDouble(text)) || append(FLAG_TAG, Text::ParseBool(text)))
        return;
    bytes += TEXT_TAG;
    AppendText(bytes, text);
}

void AppendTree(std::string& bytes, const Json& json) {
    if (!json.IsObject() && !json.IsArray()) return AppendPlain(bytes, json.View());
    bytes += json.IsObject() ? OBJECT_TAG : ARRAY_TAG;
    AppendRaw(bytes, json.Count());
    for (int i = 0; i < json.Count(); ++i) {
        if (json.IsObject()) AppendText(bytes, json.KeyAt(i));
        AppendTree(bytes, json[i]);
    }
}

class BinaryJsonReader {
public:
    explicit BinaryJsonReader(std::string_view bytes) : _left(bytes) {}

    std::string problem;

    Json Tree(int depth = 0) {
        const char tag = Raw<char>();
        switch (tag) {
            case ARRAY_TAG:
            case OBJECT_TAG: return Entries(tag == OBJECT_TAG, depth);
            case TEXT_TAG: return Json(TakeText());
            case INT_TAG: return Json(Raw<int>());
            case DOUBLE_TAG: return Json(Raw<double>());
            // Taken as a char, because a bool made from a byte other than 0 or 1 is undefined.
            case FLAG_TAG: return Json(Raw<char>() != 0);
            case FLOAT_TAG: return Json(Raw<float>());
        }
        return Fail("Unknown tag: " + std::to_string(static_cast<unsigned char>(tag)));
    }

private:
    Json Fail(const std::string& reason) {
        // The first reason stays; later ones may only follow from it.
        if (problem.empty()) problem = reason;
        return {};
    }

    template <class Number> Number Raw() {
        Number value{};
        if (_left.size() < sizeof value) Fail("It ends too early");
        else std::memcpy(&value, _left.data(), sizeof value);
        // A short read drops the rest, so later reads fail too instead of starting at a wrong
        // place.
        _left.remove_prefix(std::min(_left.size(), sizeof value));
        return value;
    }

    std::string_view TakeText() {
        std::uint64_t size = 0;
        unsigned char part = 0x80;
        // Past the end Raw gives 0, whose clear top bit ends the loop.
        for (int shift = 0; part & 0x80 && shift < 35; shift += 7) {
            part = Raw<unsigned char>();
            size |= std::uint64_t(part & 0x7F) << shift;
        }
        if (size > _left.size()) Fail("It ends too early");
        const std::string_view text = _left.substr(0, size);
        _left.remove_prefix(text.size());
        return text;
    }

    Json Entries(bool object, int depth) {
        const int count = Raw<int>();
        if (depth > MAX_BINARY_DEPTH) return Fail("Nested too deeply");
        // Each entry takes at least its tag byte, so a count above the bytes left is damage, found
        // before the loop.
        if (count < 0 || static_cast<std::size_t>(count) > _left.size()) return Fail("It ends too early");
        Json json = object ? Json::Object() : Json::Array();
        for (int i = 0; i < count && problem.empty(); ++i) {
            const std::string_view key = object ? TakeText() : std::string_view();
            Json value = Tree(depth + 1);
            if (object) json.Set(key, std::move(value));
            else json.Add(std::move(value));
        }
        return json;
    }

    std::string_view _left;
};

}  // namespace

std::string Json::ToBinary() const {
    std::string bytes;
    AppendTree(bytes, *this);
    return bytes;
}

Json Json::FromBinary(std::string_view bytes) {
    BinaryJsonReader reader(bytes);
    Json json = reader.Tree();
    if (reader.problem.empty()) return json;
    Log::Error("Error deserializing JSON. " + reader.problem);
    return {};
}
