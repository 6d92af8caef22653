#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "server/EServerRequestParameter.h"

class Json;

// How a call's parameters become the body of its post:
//
//   dummy=TICKS&device_id=ID&user_id=7&stage=12   ->   _data=SCRAMBLED&_t=v1_KEY&_c=CHECK&_ca=MARKET
//
// The scrambling is the form that the server reads, and protects nothing: that is left to HTTPS. Neither parameters
// nor bodies ever go into the log.
namespace RequestForm {

using Parameter = std::pair<EServerRequestParameter, std::string>;
using ParameterList = std::vector<Parameter>;

// No two bodies are alike, since the server takes equal ones for the same request sent again.
std::string Encode(const ParameterList& parameters);

// The three values that stand for a text, none of them escaped.
struct Scrambled {
    std::string data, key, check;
};
Scrambled Scramble(std::string_view plain);

// The changed records of an upload: as JSON, or packed when the server's settings ask for it.
Parameter UploadData(const Json& records);

const std::vector<std::string>& KeyTable();  // 100 keys of 40 digits, from content/settings/RequestKeys.json
std::string Xor(std::string_view key, std::string_view input);

}  // namespace RequestForm
