/*
 * Finds the caller's records of one round and moves them between places. A place is a prefix to
 * the collection's name: none for the present round, "round_7_" for round 7 once it is put aside.
 * The constructor settles `_place` and `_isThere`, and the other methods rely on both. Present
 * records are copied aside before others take their place.
 */
#include "localserver/RoundRecords.h"

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Settlement.h"

namespace Local {

// Where older versions have kept those of the last round
static constexpr const char* OLD_PLACE_OF_LAST = "last_";

// The round goes in front because Player::IsMap looks at the end of the name: a "_set" remains a
// map when put aside.
static std::string PlaceOf(std::int64_t round) { return Text::Format("round_{0}_", round); }

RoundRecords::RoundRecords(Call& call, const Rounds::Rule& rule, Names collections)
    : RoundRecords(call, rule, collections, call.Number("race_id")) {}

RoundRecords::RoundRecords(Call& call, const Rounds::Rule& rule, Names collections, std::int64_t round)
    : _call(call), _rule(rule), _collections(collections.begin(), collections.end()) {
    for (const std::string& place : {std::string(), PlaceOf(round), std::string(OLD_PLACE_OF_LAST)}) {
        const Json record = call.Caller().Record(place + _collections[0]);
        // The present place and the old one may hold any round, so the "race_id" decides and not
        // the place.
        if (!record || record["race_id"].AsLong() != round) continue;
        _place = place;
        _isThere = true;
        break;
    }
    const auto isRunning = [&](const std::optional<Round>& one) { return one && one->IsRunning(call.now); };
    // If round 8 is present but the clock is back in round 7, the records of 7 return to the
    // present place. While the present round runs too, nothing moves.
    if (_isThere && !_place.empty() && isRunning(Rounds::Named(call, rule, round)) && !isRunning(PresentRound()))
        MakePresent();
}

std::optional<Round> RoundRecords::PresentRound() const {
    const Json present = _call.Caller().Record(_collections[0]);
    return present ? Rounds::Named(_call, _rule, present["race_id"].AsLong()) : std::nullopt;
}

// The machine's clock was ahead then, and has been set right since.
bool RoundRecords::IsPresentAhead() const {
    const auto present = PresentRound();
    return present && _call.now < present->begins;
}

// Where rounds go by the players' clocks, the last one still runs somewhere when the next has begun.
bool RoundRecords::MayBegin() const {
    const auto round = Rounds::MeantBy(_call, _rule), present = PresentRound();
    if (_isThere || !round || !round->IsRunning(_call.now)) return false;
    // A round that began later may follow the present one, but not the reverse, unless the present
    // one begins only in the future.
    return !present || present->begins < round->begins || IsPresentAhead();
}

void RoundRecords::Copy(const std::string& from, const std::string& to) const {
    const Player& player = _call.Caller();
    for (const std::string& collection : _collections)
        if (Player::IsMap(collection))
            for (const auto& [key, record] : player.Collection(from + collection).Members())
                player.Write(to + collection, key, record);
        else if (const Json record = player.Record(from + collection)) player.Write(to + collection, record);
}

void RoundRecords::KeepPresent() const {
    // The place is named after the round of these records, which needn't be the one that the call
    // names.
    if (const Json present = _call.Caller().Record(_collections[0])) Copy("", PlaceOf(present["race_id"].AsLong()));
}

// The machine's clock stood in another round, and has been set right since.
void RoundRecords::MakePresent() {
    // Has to come first, since the copy after it writes over the present records.
    KeepPresent();
    Copy(_place, "");
    _place = "";
}

void RoundRecords::Begin() {
    // Afterwards the present place still holds the earlier round's records. The caller must write
    // the new first record before reading, or it gets the old one.
    KeepPresent();
    _place = "";
    _isThere = true;
    if (const auto round = Rounds::MeantBy(_call, _rule)) Settlement::Open(_call, *round);
}

Json RoundRecords::Record(std::string_view collection) const {
    // `_place` is also empty when nothing was found. Without this check, the records of another
    // round would be given out as this one's.
    return _isThere ? _call.Caller().Record(Place(collection)) : Json();
}

Json RoundRecords::Collection(std::string_view collection) const {
    return _isThere ? _call.Caller().Collection(Place(collection)) : Json::Object();
}

void RoundRecords::AnswerIfPresent() const {
    for (const std::string& collection : _collections)
        if (_isThere && _place.empty()) _call.AnswerWith(collection);
}

void RoundRecords::Write(std::string_view collection, std::string_view key, const Json& record) const {
    // Doesn't ask whether the player is in the round: if not, this writes into the present round's
    // records. Call it when the object tests true or after Begin.
    _call.Caller().Write(Place(collection), key, record);
}

}  // namespace Local
