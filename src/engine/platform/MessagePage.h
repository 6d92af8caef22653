#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

// A page of the web that lies over the game and can send it messages; it goes with its object. This machine can't show
// one, so there is none unless a test pretends, and then plays the page's part through Load and Send.
class MessagePage : public Component {
public:
    struct Margins {
        int left = 0, top = 0, right = 0, bottom = 0;  // pixels of the window around it
    };

    static Ref<MessagePage> Create(const std::string& objectName);  // null where pages can't be shown
    static void Pretend();                                          // until the engine is reset

    Margins margins;
    bool isVisible = false;
    std::function<void(const std::string& message)> onMessage;

    void Load(std::string address) { _address = std::move(address); }
    const std::string& Address() const { return _address; }  // of what is shown now, after links and redirections
    void Send(const std::string& message);                   // from the page

private:
    std::string _address;
};
