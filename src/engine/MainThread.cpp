#include "engine/MainThread.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/Guard.h"

namespace {
std::mutex postedLock;
std::vector<std::function<void()>> posted;
}  // namespace

void MainThread::Post(std::function<void()> call) {
    const std::lock_guard lock(postedLock);
    posted.push_back(std::move(call));
}

void MainThread::Deliver() {
    std::vector<std::function<void()>> calls;
    {
        const std::lock_guard lock(postedLock);
        calls.swap(posted);
    }
    for (const auto& call : calls) Guarded("MainThread", call);
}
