#pragma once

#include <atomic>
#include <string>
#include <string_view>

// What a game's requests meet on their way: a good network, or one that only seems to be there.
//
//     ok          the server answers
//     silent      it takes each request, and never answers
//     late 30     it answers after so many seconds
//     busy        it answers with status 503
//     nonsense    somebody else answers, such as the page on which a train's guests sign in
//     broken      each connection breaks
//     lost        the server carries everything out, and each answer is lost
//     narrow      uploads of the offline log break off, and all that is smaller gets through
//     off         the device has no network, and knows it
class BadNetwork {
public:
    enum class EFate { ANSWERED, BREAKS, BUSY, NONSENSE, LOST };

    bool Set(const std::string& text);  // false when it can't be understood; nothing changes then

    // Of the next request, to that path. Called by the server's thread, and gives its answer when that is due.
    EFate Meet(std::string_view path = {});

    // Called ahead of each frame of a driven clock. It lets time run only while a request waits for the network.
    void AwaitAnswers() const;

private:
    enum class EKind { OK, SILENT, LATE, BUSY, NONSENSE, BROKEN, LOST, NARROW, OFF };

    bool IsWaiting() const;

    std::atomic<EKind> _kind = EKind::OK;
    std::atomic<double> _delay = 0;  // seconds
    std::atomic<bool> _holds = false;
    std::atomic<double> _since = 0;  // the date at which it began to hold a request, in seconds
};
