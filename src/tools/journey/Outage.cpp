#include "tools/journey/Outage.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "tools/journey/DeviceBook.h"

static constexpr const char* FAILURE_NAMES[] = {"none", "dropped", "lost", "refused", "failed"};
static constexpr const char* ANSWER_NAMES[] = {"close", "retry", "quit"};

template <class E, size_t COUNT>
static bool ReadName(const std::string& text, const char* const (&names)[COUNT], E& value) {
    const auto found = std::ranges::find(names, text);
    value = E(found - names);
    return found != std::end(names);
}

Outage::Outage(const std::string& text) {
    const auto parts = Text::Split(text, ':');
    if (parts[0] == "closed" && parts.size() == 4) {
        _moment = parts[1];
        _turn = int(Text::ParseLong(parts[2]).value_or(0));
        _secondsToQuit = Text::ParseDouble(parts[3]).value_or(-1);
        _answer = EAnswer::QUIT;
        _isReadable = _turn > 0 && _secondsToQuit >= 0 && (_moment == "paid" || _moment == "shown");
        return;
    }
    if (!ReadName(parts[0], FAILURE_NAMES, _failure)) return;
    _isReadable = _failure == EFailure::NONE && parts.size() == 1;
    if (_failure == EFailure::NONE || parts.size() != 5) return;
    _call = parts[1];
    _turn = int(Text::ParseLong(parts[2]).value_or(0));
    _more = int(Text::ParseLong(parts[3]).value_or(-1));
    _isReadable = _turn > 0 && _more >= 0 && ReadName(parts[4], ANSWER_NAMES, _answer);
}

void Outage::OnReward(std::string_view moment) {
    if (moment == _moment && --_turn == 0) _hasBegun = true;
}

Outage::EFailure Outage::Next(const std::vector<std::string>& calls) {
    EFailure failure = EFailure::NONE;
    const bool isNamed = std::ranges::count(calls, _call) > 0;
    if (_hasBegun && _failure == EFailure::SERVER_FAILS && isNamed) {
        failure = _failure;
    } else if (_hasBegun && _more > 0) {
        --_more;
        failure = EFailure::NEVER_ARRIVES;
    } else if (!_hasBegun && _failure != EFailure::NONE && isNamed && --_turn == 0) {
        _hasBegun = true;
        failure = _failure;
    }
    DeviceBook::Note("request", std::string(FAILURE_NAMES[int(failure)]) + "|" + Text::Join(calls, " "));
    return failure;
}
