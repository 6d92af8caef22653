#pragma once

#include <functional>
#include <string>
#include <typeinfo>
#include <vector>

#include "gallery/Visitor.h"
#include "tools/journey/Inspection.h"

// One picture of the gallery. Each feature enters its own in a file of exhibits/:
//
//   const bool hasShops = Exhibit::Add(ERoom::MAP, {
//       Exhibit::Popup<PopupHeartShop>(),
//       Exhibit::Popup<PopupHeartShop>("empty", [] { SpendAllHearts(); Visitor::Press("Lives"); }).After(3),
//   });
struct Exhibit {
    // Each is one start of the game. Its popups and panels come first, then its views, those of a file in
    // its order.
    enum class ERoom {
        TITLE,  // a new player, as the game starts; for views only
        MAP,    // a player in the first chapter, with stars, coins and a building site
        WORLD,  // the same player, whom the views take to the end of the world
        STAGE,  // the same player in the middle of a stage
    };
    using Step = std::function<void()>;

    template <class T> static Exhibit Popup(Step open = [] { Visitor::Show<T>(); }) { return Popup<T>("", open); }
    template <class T> static Exhibit Popup(const std::string& variant, Step open) {
        return {NameOf(typeid(T), variant), &typeid(T), std::move(open), [] { return Visitor::AwaitPopup(typeid(T)); }};
    }
    // What comes and goes like a popup without being one.
    template <class T> static Exhibit Panel(const std::string& variant, Step open) {
        return {NameOf(typeid(T), variant), &typeid(T), std::move(open), [] { return GameObject::FindComponent<T>(); }};
    }
    // A scene with all that lies over it. It stays as it is for the next one.
    static Exhibit View(std::string name, Step open) { return {std::move(name), nullptr, std::move(open), {}}; }
    Exhibit After(double seconds) &&;  // from its opening to its picture
    Exhibit WithIds() &&;              // a screen for developers, whose texts may look like keys
    Exhibit WithoutPicture() &&;       // a question whose answer would end the visit; it is only passed over

    static bool Add(ERoom room, std::vector<Exhibit> exhibits);
    static std::vector<Exhibit> In(ERoom room);
    static std::vector<Exhibit> All();
    static std::vector<std::string> BuiltPopupsNotAmong(const std::vector<Exhibit>& exhibits);

    // Opens it, saves the window unless the path is empty, inspects it, and leaves a popup again.
    Inspection::Faults Visit(const std::string& picturePath) const;
    // Leaves a popup without an answer: by the back key, with CloseAll, and with taps on each of its final buttons that
    // were meant for what was there before. All that the player has must still be theirs.
    Inspection::Faults PassOver() const;

    std::string name;
    const std::type_info* type;  // null for a view
    Step open;
    std::function<Ref<Component>()> find;
    double secondsToRest = 1.2;
    bool showsIds = false, hasPicture = true;

private:
    static std::string NameOf(const std::type_info& type, const std::string& variant);
};

using ERoom = Exhibit::ERoom;
