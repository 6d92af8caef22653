#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The failure that one request of a journey meets, and what the player does about it:
//
//   lost:punch/addscore:2:12:close
//
// The second request that brings this call is carried out, but its answer is lost. The next twelve requests never
// arrive. To the question about the network the player answers with the cross.
//
//   failed:punch/addscore:1:0:close
//
// From the first request with this call on, the server fails at each that has it, and at no other.
//
//   closed:paid:3:0
//
// The game is closed as soon as the third reward is the player's. With "shown" it is closed so many seconds after the
// third one has come onto the screen, before the player's tap or while it flies.
class Outage {
public:
    enum class EFailure { NONE, NEVER_ARRIVES, LOST, REFUSED, SERVER_FAILS };
    enum class EAnswer { CLOSE, RETRY, QUIT };  // whoever quits does so soon after the failure, asked or not

    explicit Outage(const std::string& text);  // "none" lets all requests through
    bool IsReadable() const { return _isReadable; }

    // Of the next request, with the calls that it brings. Called by the server's thread.
    EFailure Next(const std::vector<std::string>& calls);

    void OnReward(std::string_view moment);  // "paid" or "shown"

    bool HasBegun() const { return _hasBegun; }
    bool IsAtReward() const { return !_moment.empty(); }
    double SecondsToQuit() const { return _secondsToQuit; }  // after that
    EAnswer Answer() const { return _answer; }

private:
    bool _isReadable = false;
    EFailure _failure = EFailure::NONE;
    EAnswer _answer = EAnswer::CLOSE;
    std::string _call;
    int _turn = 1, _more = 0;  // counted down
    std::string _moment;       // of a reward; "" when a request fails
    double _secondsToQuit = 10;
    std::atomic<bool> _hasBegun = false;
};
