#pragma once

#include <string>
#include <string_view>

namespace Secrets {

// A text as it may stand in a log: the values of keys such as "access_token" become ***. It finds them in JSON, also in
// JSON that is cut off or quoted inside other JSON, and in the query of an address.
std::string Mask(std::string_view text);

}  // namespace Secrets
