/*
 * Creates the page component on a new object once Pretend has allowed it, and hands the page's
 * messages to the game's handler.
 */
#include "engine/platform/MessagePage.h"

#include "engine/Guard.h"
#include "engine/Single.h"

namespace {

struct MessagePages {
    bool canBeShown = false;
};

}  // namespace

Ref<MessagePage> MessagePage::Create(const std::string& objectName) {
    if (!Single<MessagePages>().canBeShown) return nullptr;
    return GameObject::Create(objectName)->AddComponent<MessagePage>();
}

void MessagePage::Pretend() { Single<MessagePages>().canBeShown = true; }

void MessagePage::Send(const std::string& message) {
    // Calls a copy, so a handler may replace or clear onMessage while it runs.
    if (const auto call = onMessage) Guarded(*this, "a page's message", [&] { call(message); });
}
