#pragma once

#include <string_view>

#include "engine/scripts/Script.h"
#include "engine/values/EnumNames.h"

// A question that scripts may ask about the game, as a function of their table `statics`. It changes nothing. Whoever
// knows the answer enters it in their source file:
//
//   static const ScriptQuery STAGE_ID("StageId", [](const ScriptArguments&) -> ScriptValue { return ...; });
class ScriptQuery {
public:
    using Answer = ScriptValue (*)(const ScriptArguments& arguments);

    ScriptQuery(std::string_view name, Answer answer);
    template <Answer answer> static ScriptQuery Named() { return {NameOfMember<answer>(), answer}; }  // as the function

    static void RegisterAll(Script& script);
    static Answer Find(std::string_view name);  // null when there is no such query

    // A condition from the server's tables: one expression that knows the queries and nothing else, such as
    // "statics.StageId() > 5". It holds when it is true or a number other than 0. One that fails or doesn't come to an
    // end doesn't hold, and the log hears of it once.
    static bool Holds(std::string_view condition);
};
