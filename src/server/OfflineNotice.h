#pragma once

#include <functional>
#include <string>

// Tells the player that what they have asked for needs the network. OK tries it again, or only closes where nothing can
// be tried again. A server that was silent is first asked for a sign of life, and with an answer nobody reads anything.
//
//   if (!NetworkHelper::IsOnline()) return OfflineNotice::Tell(WhileThere(*this, [this] { OnClickButton(); }));
namespace OfflineNotice {

void Tell(std::function<void()> again, const std::string& text = {}, std::function<void()> onLeft = {});

}  // namespace OfflineNotice
