#pragma once

#include <initializer_list>
#include <string_view>

#include "server/Batch.h"
#include "server/CallArguments.h"
#include "server/EServerMethod.h"
#include "server/EServerRequestParameter.h"

// What all rows of the catalogue are, whatever their arguments.
class CallRow {
protected:
    static constexpr int MOST_PARAMETERS = 17;

    consteval CallRow(EServerMethod method, std::initializer_list<EServerRequestParameter> parameters, int arguments)
        : _method(method) {
        for (const auto parameter : parameters) {
            _parameters[_count++] = parameter;
            if (parameter != EServerRequestParameter::USER_ID) --arguments;
        }
        if (arguments != 0) throw "a row has one argument for each parameter but USER_ID";
    }
    CallRow(std::string_view method, std::initializer_list<std::string_view> parameters, int arguments);

    ServerDatas::Batch Send(ServerCallback callback, std::initializer_list<CallArguments::MaybeText> arguments,
                            bool isBatch) const;

private:
    EServerMethod _method;
    EServerRequestParameter _parameters[MOST_PARAMETERS] = {};
    int _count = 0;
};

// One call of the game server: the kinds of its arguments, and its parameters in the order in which they are sent.
// USER_ID is the signed-in player; the arguments fill the others from left to right. The row
//
//   static constexpr Call<Number, Flag> stage_episode_set{Method::STAGE_EPISODE_SET, {USER_ID, EPISODE, FORCE}};
//
// is called like an operation, with the callback first and isBatch last:
//
//   Server::Instance().stage_episode_set(onAnswered, 3, false, false);
//
// A new feature has its rows in its own files, with names that no list needs to know:
//
//   using CallArguments::Number;
//   static const Call<Number, Number> regatta_row{"REGATTA_ROW", {"USER_ID", "RACE_ID", "STROKES"}};
//   regatta_row(onAnswered, 7, 120, false);  // posts race_id=7 and strokes=120 to regatta/row
template <class... Arguments> class Call : CallRow {
public:
    consteval Call(EServerMethod method, std::initializer_list<EServerRequestParameter> parameters)
        : CallRow(method, parameters, sizeof...(Arguments)) {}
    Call(std::string_view method, std::initializer_list<std::string_view> parameters)
        : CallRow(method, parameters, sizeof...(Arguments)) {}

    ServerDatas::Batch operator()(ServerCallback callback, Arguments... arguments, CallArguments::Flag isBatch) const {
        return Send(std::move(callback), {CallArguments::MaybeText(std::move(arguments))...}, isBatch.value);
    }
};

// The words in which the rows are written.
struct CallFamily {
    using Method = EServerMethod;
    using enum EServerRequestParameter;
    using Number = CallArguments::Number;
    using Flag = CallArguments::Flag;
    using MaybeText = CallArguments::MaybeText;
    using TextList = CallArguments::TextList;
    using JsonValue = CallArguments::JsonValue;
};
