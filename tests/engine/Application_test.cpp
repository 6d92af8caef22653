#include "engine/Application.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "Headless.h"
#include "engine/Time.h"
#include "engine/network/HttpRequest.h"
#include "engine/objects/GameObject.h"

namespace {

std::string told;  // what the components were told, in order

class Hearer : public Component {
    void OnApplicationFocus(bool focused) override {
        told += gameObject->name + (focused ? " focused " : " unfocused ");
    }
    void OnApplicationPause(bool paused) override { told += gameObject->name + (paused ? " paused " : " resumed "); }
    void OnApplicationQuit() override { told += gameObject->name + " quit "; }
};

class ApplicationTest : public Headless {
protected:
    ApplicationTest() { told.clear(); }
};

Ref<Hearer> MakeHearer(const char* name) { return GameObject::Create(name)->AddComponent<Hearer>(); }

TEST_F(ApplicationTest, ComponentsHearOfEachChangeOnce) {
    MakeHearer("a");
    MakeHearer("off")->gameObject->SetActive(false);
    Application::SetFocused(true);
    Application::SetFocused(false);
    Application::SetFocused(false);
    Application::SetPaused(true);
    Application::SetPaused(false);
    EXPECT_EQ(told, "a unfocused a paused a resumed ");
}

TEST_F(ApplicationTest, TheGameEndsWithTheFrameThatQuits) {
    class Quitter : public Component {
        void Update() override {
            if (Time::frame == 3) Application::Quit(7);
        }
        void LateUpdate() override { told += std::to_string(Time::frame) + " "; }
    };
    GameObject::Create()->AddComponent<Quitter>();
    MakeHearer("a");
    EXPECT_EQ(Engine::Run(10, true), 7);
    EXPECT_EQ(told, "1 2 3 a quit ");
}

TEST_F(ApplicationTest, RunsSixtyFramesASecond) {
    EXPECT_EQ(Engine::Run(13), 0);
    EXPECT_EQ(Time::frame, 13);
    EXPECT_GE(Time::real, 13 * Engine::FRAME - 0.001);
}

TEST_F(ApplicationTest, RunsAtALowerFrameRate) {
    Application::SetFrameRate(20);
    Engine::Run(4);
    EXPECT_GE(Time::real, 0.199);
}

TEST_F(ApplicationTest, ADrivenClockWaitsForAnswers) {
    const int listening = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(listening, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(listening, 1), 0);
    getsockname(listening, reinterpret_cast<sockaddr*>(&address), &size);
    std::thread server([&] {
        const int guest = accept(listening, nullptr, nullptr);
        char question[4096];
        const std::string answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\nConnection: close\r\n\r\nhi";
        if (read(guest, question, sizeof question) > 0)
            EXPECT_EQ(write(guest, answer.data(), answer.size()), long(answer.size()));
        close(guest);
    });

    HttpRequest request("http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/");
    request.Send();
    Frames(1);
    EXPECT_TRUE(request.IsDone());
    EXPECT_EQ(request.Text(), "hi");
    server.join();
    close(listening);
}

}  // namespace
