#include "gallery/Exhibit.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <regex>

#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/TypeName.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupSimple.h"
#include "ui/popup/SimplePopup.h"

static std::map<ERoom, std::vector<Exhibit>>& Rooms() {
    static std::map<ERoom, std::vector<Exhibit>> rooms;
    return rooms;
}

template <class T> static void Append(std::vector<T>& list, const std::vector<T>& more) {
    list.insert(list.end(), more.begin(), more.end());
}

std::string Exhibit::NameOf(const std::type_info& type, const std::string& variant) {
    return ShortTypeName(type) + (variant.empty() ? "" : "_" + variant);
}

Exhibit Exhibit::After(double seconds) && {
    secondsToRest = seconds;
    return std::move(*this);
}

Exhibit Exhibit::WithIds() && {
    showsIds = true;
    return std::move(*this);
}

bool Exhibit::Add(ERoom room, std::vector<Exhibit> exhibits) {
    Append(Rooms()[room], exhibits);
    return true;
}

std::vector<Exhibit> Exhibit::In(ERoom room) {
    std::vector<Exhibit> exhibits = Rooms()[room];
    std::ranges::stable_partition(exhibits, [](const Exhibit& exhibit) { return exhibit.type != nullptr; });
    return exhibits;
}

std::vector<Exhibit> Exhibit::All() {
    std::vector<Exhibit> all;
    for (const auto& [room, exhibits] : Rooms()) Append(all, exhibits);
    return all;
}

// A class has a header of its name.
std::vector<std::string> Exhibit::BuiltPopupsNotAmong(const std::vector<Exhibit>& exhibits) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        const std::string name = file.path().stem();
        const std::type_info* type = file.path().extension() == ".h" ? ComponentClasses::TypeOf(name) : nullptr;
        if (!type || !PopupAttribute::Of(*type)) continue;
        const auto showsIt = [&](const Exhibit& exhibit) { return exhibit.type && *exhibit.type == *type; };
        if (std::ranges::none_of(exhibits, showsIt)) names.push_back(name);
    }
    return names;
}

// Whatever opens over a popup has to be seen.
static Inspection::Faults OpenAnAlertOver(const Ref<Component>& shown) {
    if (!Cast<QorPopup>(shown) || Cast<PopupSimple>(shown)) return {};
    SimplePopup::Alert("BT_OK");
    const auto alert = Visitor::AwaitPopup(typeid(PopupSimple));
    if (!alert) return {"no alert opens over it"};
    // While something moves in the popup, the loading layer may keep all touches.
    const bool isCovered =
        !Visitor::WaitUntil([] { return Sight::Find(Sight::Buttons(), "BTN_confirm").has_value(); }, 15);
    alert->Close(false, false);
    Visitor::Wait(0.1);
    return isCovered ? Inspection::Faults{"an alert opens below it"} : Inspection::Faults();
}

Inspection::Faults Exhibit::Visit(const std::string& picturePath) const {
    const Log::Recorder log;
    open();
    const Ref<Component> shown = type ? find() : nullptr;
    Visitor::Wait(secondsToRest);

    Inspection::Faults faults;
    if (!picturePath.empty() && !Screen::SavePicture(picturePath)) faults.push_back("its picture can't be saved");
    if (!type) {
        Append(faults, Inspection::OfScreen());
    } else if (!shown) {
        faults.push_back("it is not open in " + Sight::Describe());
    } else {
        Append(faults, Inspection::Of(*shown));
        Append(faults, OpenAnAlertOver(shown));
        if (!Visitor::Leave(shown)) faults.push_back("it can't be left by a control or the back key");
    }
    if (showsIds)
        std::erase_if(faults, [](const std::string& fault) { return fault.ends_with(Inspection::SHOWS_KEY); });

    if (type) Visitor::LeaveAll(0.2);  // what it was opened from, and what follows it

    Append(faults, Inspection::OfLog(log.Lines()));
    return faults;
}
