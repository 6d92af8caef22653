#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "TownBook.h"
#include "account/OnOwnMap.h"

// The whole game on a phone and a tablet in turns, played by people who read and answer what it asks about accounts,
// and who blame it for what they would call a fault.
//
//   Open(TwoGuests(), "phone");
//   Walk({"btnGMail", "Robin", "btnAgreeAll"});      to the end, whatever else is asked
//   const World linked = Close();                    the saves, to begin from as often as one likes
//
// A choice is a button's name, or one of those below.
class TwoDevices : public OnOwnMap {
protected:
    using Road = std::vector<std::string>;
    static constexpr const char *BACK = "(back)", *BESIDE = "(beside)", *KILL = "(kill)", *CLOSE = "(close)";
    static constexpr const char *ADULT = "adult", *CHILD = "child";  // at the age gate
    static constexpr const char* LATER = " later";                   // after a device
    static constexpr const char* TABLET_AGREES = "(tablet agrees)";  // to the same terms, and is faster
    static constexpr std::string_view TWICE = " twice";              // after a button: at the same place, at once

    struct Folder {  // is gone when nobody begins from it any more
        const std::string path;
        ~Folder();
    };
    struct World {
        std::shared_ptr<const Folder> saves;
        DateTime date;
        TownBook book;
    };

    TwoDevices();
    World TwoGuests();                                         // each with a town. Made once for all tests
    void Open(const World& world, const std::string& device);  // "phone later": after more than a week
    static bool IsDevice(std::string_view name);
    void OpenAgain();
    World Close();

    // What goes wrong with the requests that settle who plays here, and whose town it is. It is asked at each of them,
    // on the server's thread.
    enum class EMishap { NONE, REFUSAL, LOST_ANSWER, KILL };
    using Mishaps = std::function<EMishap(int request, bool isFirstOfItsKind)>;
    void LetFail(Mishaps mishaps);
    int Requests() const { return _requests; }  // since then

    // Until there is something to choose. Whoever begins a new town plays on there until it has a gear.
    enum class EStop { QUESTION, REST, CLOSED, KILLED, STUCK };
    EStop GoOn();
    // From here on a start doesn't wait for the platform to sign the player in: that comes when they play already.
    void SetSignsInLate(bool isLate) { _isLate = isLate; }
    bool SignInAtLast();  // false when nobody waits for it

    static std::string Question();  // what the top popup asks: a text's key, a popup, or "" on the map
    static bool IsInSettings();
    static bool IsAgeAsked();
    bool Take(const std::string& choice);  // false when it can't be done
    bool Press(const std::string& names);
    void Arrive();
    void CheckNotice();

    // They choose these in turn, read all else that is asked, and begin anew when something has come between. False
    // when they have given up.
    bool Walk(
        const Road& choices, const std::function<bool()>& hasArrived = [] { return true; });

    virtual void Blame(const std::string& fault);
    void BlameAll(const TownBook::Faults& faults);
    TownBook& Book() { return _book; }
    const std::string& Device() const { return _device; }

private:
    std::optional<Fault> Meet(const Local::GameServer::Visit& visit);
    bool IsKilled();
    static bool IsBusy();
    static bool IsAboutAccounts();
    void PlayOn();
    void OpenSettings();
    void LetTabletAgree();
    bool TapTwice(const std::string& name);
    void Read(const std::string& question, bool refusesTerms);
    static bool IsOffered(const std::string& choice);

    TownBook _book;
    std::shared_ptr<const Folder> _saves;
    std::string _device;
    int _copies = 0;
    bool _isLate = false, _isAwaited = false;

    std::mutex _turn;  // of the server's thread, which asks for mishaps
    Mishaps _mishaps;
    std::set<std::string> _kinds;  // of requests that were met
    std::atomic<int> _requests = 0;
    std::atomic<bool> _hasStruck = false, _isHeld = false;
};
