#pragma once

#include <functional>
#include <string>
#include <string_view>

class HttpRequest;

// Runs all HttpRequests on the main thread.
//
// Certificates are always verified, and a redirect is followed only to the same host. Addresses are "https://",
// "http://" of this machine itself, and "file://" below the content folder, which gives built-in content.
namespace Http {

// Sends a request that nobody keeps: it goes on by itself, and its callback still comes.
void Send(HttpRequest request);

// The frame loop calls this first in each frame. With nothing to do yet it waits up to so many seconds for bytes.
void Poll(double waitSeconds = 0);

// Requests whose answer is not there yet. A driven clock stands still while there are any.
int OpenRequests();

// Called with the address of each request that leaves the game, for tools that count them. It may hold secrets.
inline std::function<void(const std::string& address)> onSend;

// Abandons every request, and trusts all connections again.
void Reset();

// Development builds also talk to "http://" addresses of other machines.
void AllowPlainAddresses(bool allow);

// Whether nobody on the way can read or change what comes from there: "https://", or this machine.
bool IsSecure(const std::string& address);

// A text as it stands in an address or a form: a blank becomes "+", what has a meaning there "%2f".
std::string Escape(std::string_view text);

}  // namespace Http
