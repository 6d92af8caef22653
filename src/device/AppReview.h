#pragma once

#include <functional>

// Asks the player to rate the game: from a certain stage on, a few times, with a pause in between, and never again
// once they have agreed. The server's settings give the numbers; while one is missing, nobody is asked.
class AppReview {
public:
    using Callback = std::function<void(bool isSuccess)>;

    static void ShowPopupReview(const std::function<void()>& onDone);  // calls back at once when it is not due
    static bool CheckAvailable();
    static int GetCurrentCount();  // how often they were asked, counted from BEGIN_COUNT

    static void SendToServer(Callback callback, int count);
    static void SendToServerWithEnd(Callback callback);
    static void OpenMarket();

private:
    static constexpr const char* STAGE_ID = "appreviewer_stage_until_prompt";
    static constexpr const char* TIME_SPACE = "appreviewer_time_before_reminding";  // hours
    static constexpr const char* BEGIN_COUNT = "appreviewer_begin_count";
    static constexpr const char* END_COUNT = "appreviewer_end_count";
};
