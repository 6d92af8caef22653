#pragma once

#include <functional>
#include <optional>
#include <string>

namespace ServerDatas {
enum class EMessageType : int;
}

// Notes at the server when one friend got a heart or was asked for one, for hearts that go through the provider of the
// player's account. The friend's record changes with the answer.
class HeartInteractionHelper {
public:
    using SuccessCallback = std::function<void()>;
    using ErrorCallback = std::function<void(int code, const std::string& message)>;

    // Without inUpdateTime it only asks whether the server answers.
    static void Interact(const std::string& inTargetUserID, ServerDatas::EMessageType inMessageType, bool inUpdateTime,
                         SuccessCallback onSuccess, ErrorCallback onError);
    static void Wakeup(const std::string& inTargetUserID, SuccessCallback onSuccess, ErrorCallback onError);
    static std::optional<std::string> GetKakaoServiceID(const std::string& inUserID);  // of a friend
};
