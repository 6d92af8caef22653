#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"
#include "localserver/Rounds.h"

namespace Local {

class Call;

// What the caller has in the round that the call names, for events that keep it in records (Player.h) and not in
// Scores. The records of earlier rounds stay beside the present one's: they may still owe the player something, and a
// clock that is set right may lead back to them. The game has room for one round, so it gets those of another only when
// it asks for nothing else.
class RoundRecords {
public:
    // The first one is a single record, and has the "race_id".
    using Names = std::initializer_list<const char*>;
    RoundRecords(Call& call, const Rounds::Rule& rule, Names collections);
    RoundRecords(Call& call, const Rounds::Rule& rule, Names collections, std::int64_t round);

    explicit operator bool() const { return _isThere; }  // the player is in that round
    bool MayBegin() const;                               // it runs, and the player is neither in it nor in a later one
    void Begin();                                        // the caller writes the first record, with its "race_id"

    Json Record(std::string_view collection) const;      // none when they aren't in it
    Json Collection(std::string_view collection) const;  // the same
    void Write(std::string_view collection, std::string_view key, const Json& record) const;
    void Write(std::string_view collection, const Json& record) const { Write(collection, "", record); }
    void AnswerIfPresent() const;  // with all of them, unless a later round has begun for the player

private:
    std::optional<Round> PresentRound() const;  // that the records are of, if the schedule has it
    bool IsPresentAhead() const;
    void Copy(const std::string& from, const std::string& to) const;  // from place to place
    void KeepPresent() const;
    void MakePresent();
    std::string Place(std::string_view collection) const { return _place + std::string(collection); }

    Call& _call;
    const Rounds::Rule _rule;
    std::vector<std::string> _collections;
    std::string _place;  // before the collection's name
    bool _isThere = false;
};

}  // namespace Local
