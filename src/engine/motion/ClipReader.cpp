/*
 * Turns written lines into the tracks and calls of a clip. Inherit, if used, comes first, then a
 * Read for each line, then Finish, which settles the length and puts the calls in order. Read
 * splits a row into timed keys and gives each single number, such as position.x, a curve and a
 * track of its own. Until Finish has run, calls at the end carry the mark END instead of a time.
 */
#include "engine/motion/ClipReader.h"

#include <algorithm>
#include <stdexcept>

#include "engine/values/ColorCode.h"
#include "engine/values/Text.h"

void ClipReader::Inherit(const AnimationClip& other) {
    _clip.tracks = other.tracks;
    _clip.calls = other.calls;
    _clip.length = other.length;
    // Calls at the other clip's end become END again, so they move with the new length: "at end"
    // in a clip of 0.4 seconds fires at 0.6 if this one lasts 0.6. The exact comparison works
    // because Finish copied the length into them.
    for (auto& call : _clip.calls)
        if (call.time == other.length) call.time = END;
}

void ClipReader::Read(const Outline& line) {
    if (line.Word(0) == "at") return ReadCall(line);

    // The words before the first key are an optional path and the value, so the first key must be
    // the second or third word.
    size_t first = 0;  // key
    while (first < line.words.size() && line.words[first].find(':') == std::string::npos) ++first;
    if (first == 0 || first > 2 || first == line.words.size())
        throw std::runtime_error("is neither a call nor a row of keys");
    const std::string path = first == 2 ? line.words[0] : "", value = line.words[first - 1];
    const bool isSprite = value == "sprite";
    auto keys = KeysOf(line, first, isSprite || value == "active");

    if (isSprite) {
        auto& track = NewTrack(path, value);
        std::vector<Curve::Key> frames;
        // A curve holds numbers, so a sprite key stores the index of its name in track.names; the
        // names stay in the order of the keys.
        for (auto& [key, name] : keys) {
            key.value = float(frames.size());
            frames.push_back(key);
            track.names.push_back(name);
        }
        track.curve = Curve(std::move(frames));
        return;
    }

    // The last key decides how many parts there are, because the first may be "now", which has no
    // numbers to count.
    const auto parts = PartsOf(value, NumbersOf(keys.back().value).size());
    std::vector<std::vector<Curve::Key>> curves(parts.size());
    for (auto& [key, text] : keys) {
        // "now" counts at time 0 and with a later key to move to; elsewhere it is read like any
        // other value.
        const bool isNow = text == "now" && key.time == 0 && keys.size() > 1;
        auto numbers = isNow ? std::vector(1, FROM_NOW) : NumbersOf(text);
        // A single number serves all parts: after "0:1,1", a key "0.2:2" means 2,2.
        if (numbers.size() == 1) numbers.resize(parts.size(), numbers[0]);
        if (numbers.size() != parts.size()) throw std::runtime_error("has keys of different sizes");
        for (size_t i = 0; i < parts.size(); ++i) {
            key.value = numbers[i];
            curves[i].push_back(key);
        }
    }
    for (size_t i = 0; i < parts.size(); ++i) NewTrack(path, parts[i]).curve = Curve(std::move(curves[i]));
}

void ClipReader::ReadCall(const Outline& line) {
    auto time = line.Word(1) == "end" ? END : Text::ParseFloat(line.Word(1));
    if (!time || line.words.size() < 3) throw std::runtime_error("needs a time and an operation");
    const std::string& operation = line.words[2];
    // The first call of an operation in this clip drops the inherited ones of that operation;
    // further ones add to it, so a clip can call the same operation at several times.
    if (std::find(_ownCalls.begin(), _ownCalls.end(), operation) == _ownCalls.end()) {
        std::erase_if(_clip.calls, [&](auto& call) { return call.operation == operation; });
        _ownCalls.push_back(operation);
    }
    _clip.calls.push_back({*time, operation, line.Word(3)});
}

std::vector<ClipReader::WrittenKey> ClipReader::KeysOf(const Outline& line, size_t first, bool jumps) {
    std::vector<WrittenKey> keys;
    for (size_t i = first; i < line.words.size(); ++i) {
        const std::string& word = line.words[i];
        size_t colon = word.find(':');
        if (colon == word.npos) {
            // Read passes the index of a word with a colon as first, so a key exists before any
            // word for its way.
            SetWay(keys.back().key, word);
            continue;
        }
        auto time = Text::ParseFloat(word.substr(0, colon));
        // Times must rise strictly, because Curve divides by the distance between neighbouring
        // keys.
        if (!time || (!keys.empty() && *time <= keys.back().key.time))
            throw std::runtime_error("has no later time in \"" + word + "\"");
        keys.push_back({{*time, 0}, word.substr(colon + 1)});
        SetWay(keys.back().key, jumps ? "jump" : "linear");
    }
    return keys;
}

void ClipReader::SetWay(Curve::Key& key, const std::string& way) {
    // Sets all three marks anew, so that a written word fully replaces the default KeysOf gave the
    // key.
    key.ease = FindEnumLoosely<EEase>(way);
    key.isSmooth = way == "smooth";
    key.in = way == "jump" ? Curve::JUMP : 0;
    if (!key.ease && !key.isSmooth && key.in == 0) throw std::runtime_error("knows no easing \"" + way + "\"");
}

std::vector<float> ClipReader::NumbersOf(const std::string& text) {
    std::vector<float> numbers;
    if (const auto color = ReadColorCode(text)) {
        numbers = {color->r, color->g, color->b};
        // Alpha joins in when it was written; "#rrggbb" gives three parts and leaves the alpha to
        // other tracks.
        if (text.size() == std::string_view("#rrggbbaa").size()) numbers.push_back(color->a);
    } else {
        for (auto& part : Text::Split(text, ",")) {
            auto number = Text::ParseFloat(part);
            if (!number) throw std::runtime_error("has no value in \"" + text + "\"");
            numbers.push_back(*number);
        }
    }
    if (numbers.empty() || numbers.size() > 4) throw std::runtime_error("has no value in \"" + text + "\"");
    return numbers;
}

// The single values that a written one stands for.
std::vector<std::string> ClipReader::PartsOf(const std::string& value, size_t count) {
    if (value == "rotation" && count == 1) return {"rotation.z"};
    if (value == "scale" && count == 1) return {"scale.x", "scale.y"};
    if (count == 1) return {value};
    std::vector<std::string> parts;
    // The count picks the letters: "position" with two numbers becomes position.x and position.y,
    // "color" with three becomes color.r, color.g and color.b.
    for (char part : std::string_view(value == "color" ? "rgba" : "xyzw").substr(0, count))
        parts.push_back(value + "." + part);
    return parts;
}

AnimationClip::Track& ClipReader::NewTrack(const std::string& path, const std::string& value) {
    // A path and value have one track at most, and the last one read wins. The returned reference
    // holds until the next call, since the vector may move its tracks.
    std::erase_if(_clip.tracks, [&](auto& track) { return track.path == path && track.value == value; });
    _clip.tracks.push_back({path, value, {}, {}, {}});
    return _clip.tracks.back();
}

void ClipReader::Finish(float seconds) {
    // Starts from the inherited length, so without given seconds a clip never gets shorter than
    // the one it follows. END is negative and cannot lengthen it.
    float last = _clip.length;
    for (auto& track : _clip.tracks) last = std::max(last, track.curve.Length());
    for (auto& call : _clip.calls) last = std::max(last, call.time);
    _clip.length = seconds > 0 ? seconds : last;
    for (auto& call : _clip.calls)
        if (call.time == END) call.time = _clip.length;
    // ClipClock stops at the first call that is not yet due, so they must lie in order of time;
    // the stable sort keeps the written order of those at the same moment.
    std::stable_sort(_clip.calls.begin(), _clip.calls.end(), [](auto& a, auto& b) { return a.time < b.time; });
}
