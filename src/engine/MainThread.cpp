/*
 * Collects calls under a lock and runs them in Deliver, which first takes the whole queue and
 * releases the lock, so a running call can post again without a deadlock.
 */
#include "engine/MainThread.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/Guard.h"

namespace {

std::mutex postedLock;
std::vector<std::function<void()>> posted;

std::vector<std::function<void()>> TakePosted() {
    const std::lock_guard lock(postedLock);
    return std::exchange(posted, {});
}

}  // namespace

void MainThread::Post(std::function<void()> call) {
    const std::lock_guard lock(postedLock);
    posted.push_back(std::move(call));
}

void MainThread::Deliver() {
    for (const auto& call : TakePosted()) Guarded("MainThread", call);
}

void MainThread::Reset() { TakePosted(); }
