#pragma once

#include <functional>
#include <string>

#include "engine/values/Parameters.h"

// Tells the player that what they have asked for needs the network. OK tries it again, or only closes where nothing can
// be tried again. A server that was silent is first asked for a sign of life, and with an answer nobody reads anything.
//
//   if (!NetworkHelper::IsOnline()) return OfflineNotice::Tell(WhileThere(*this, [this] { OnClickButton(); }));
namespace OfflineNotice {

void Tell(std::function<void()> again, const std::string& text = {}, std::function<void()> onLeft = {});

// The notice itself, with the parameters of PopupNetworkUnavailable. Each press closes it, and only then does OK look
// for a silent server: a call that has failed meanwhile may have a question of its own, which opens once no other
// notice is there. Whoever asks while one is open shares its answer.
void Ask(const Parameters& shown, std::function<void(bool isRetry)> onAnswered);

}  // namespace OfflineNotice
