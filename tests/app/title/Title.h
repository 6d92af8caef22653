#pragma once

#include "FromTitle.h"
#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/objects/MessageBroker.h"
#include "locale/ProjectExtensions.h"
#include "server/Screens.h"

// The game from its title on, whose popups a test reads and presses.
class Title : public WithScreens<FromTitle> {
protected:
    using Hub = QorVXP::MessageEvent::EMessageType;

    static ServerModel& Model() { return ServerModel::Instance(); }
    static std::string Says(const char* key) { return ProjectExtensions::Locale(key); }
    static void Tell(Hub message) { MessageBroker::Publish(QorVXP::MessageEvent{message}); }
    static bool ComesTo(const std::string& count) {
        return WaitUntil([&] { return Text::Contains(TitleStatus(), count); });
    }
    static std::string NextPopup() {
        WaitUntil([] { return Top() && !GameObject::Find("SplashLogos"); }, 60);
        return Shown();
    }
    int Calls(const std::string& path) const { return int(std::ranges::count(Paths(), path)); }

    // The device has a network, but nobody answers.
    void StopServer() { gameServer.reset(); }

    // No frame runs meanwhile. The server has its own thread.
    void WaitForRequest(size_t before) const {
        for (int i = 0; i < 5000 && Paths().size() == before; ++i) Http::Poll(0.001);
        ASSERT_GT(Paths().size(), before);
    }
    static void RemoveTexts() {
        ServerModel::FinishSaving();  // whose unfinished file would vanish in between
        for (const std::string& name : Files::List(Files::SaveFolder()))
            if (const std::string path = Files::SaveFolder() + "/" + name; Text::Contains(*Files::Read(path), "BT_YES"))
                Files::Remove(path);
    }
};
