#pragma once

#include <functional>

// Asks the player to rate the game: from a certain stage on, a few times, with a pause in between, and never again
// once they have agreed. The server's settings give the numbers; while one is missing, nobody is asked.
class AppReview {
public:
    using Callback = std::function<void(bool isSuccess)>;

    static void ShowPopupReview(const std::function<void()>& onDone);  // calls back at once when it is not due
    static bool CheckAvailable();
    static int GetCurrentCount();  // how often they were asked, counted from appreviewer_begin_count

    static void SendToServer(Callback callback, int count);
    static void SendToServerWithEnd(Callback callback);
    static void OpenMarket();
};
