#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

// Adverts that reward the player. Of each kind one is loaded ahead, and showing uses it up. Every answer and event
// comes in a later frame.
namespace Adverts {

enum class EKind { VIDEO, PAGE };

// OPENED comes first and CLOSED last. One that can't be shown is only CLOSED.
enum class EEvent { OPENED, STARTED, REWARDED, LEFT_APPLICATION, CLOSED };
using Listener = std::function<void(EEvent event)>;

struct Request {
    std::string unitId;
    std::string maxContentRating;
    bool isChildDirected = true;
    std::vector<std::string> testDevices;
};

// Whoever supplies the adverts on this device. This base is the lack of one; developers' builds install a pretend one.
class Network {
public:
    virtual ~Network() = default;

    virtual std::string Name() const { return ""; }
    virtual bool Fetch(EKind, const Request&) { return false; }  // whether it has an advert
    virtual void Play(EKind, Listener report) { report(EEvent::CLOSED); }
};
void Install(std::unique_ptr<Network> network);  // until the engine is reset
std::string NetworkName();

void Initialize(std::function<void(bool isReady)> done);
void Load(EKind kind, const Request& request, std::function<void(bool loaded)> done);
bool IsLoaded(EKind kind);
void Discard(EKind kind);
void Show(EKind kind, Listener listener);

}  // namespace Adverts
