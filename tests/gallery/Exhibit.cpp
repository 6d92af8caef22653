#include "gallery/Exhibit.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <regex>

#include "account/QorVXP.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/Attempt.h"
#include "team/TeamSystemHelper.h"
#include "tools/journey/Sight.h"
#include "tools/journey/Standing.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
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

Exhibit Exhibit::WithoutPicture() && {
    hasPicture = false;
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
    if (type) InGameItemManager::it().ClearEquippedPassiiveItem();

    Append(faults, Inspection::OfLog(log.Lines()));
    return faults;
}

// Whatever an answer could take. Hearts grow by themselves.
struct Belongings {
    std::string things;
    int hearts;

    static Belongings Now() {
        Standing standing = Standing::Now();
        const int hearts = std::exchange(standing.hearts, 0);
        std::string things = Text::Format("{0}, account {1}, team {2}, boosters", standing.ToText(),
                                          QorVXP::SERVER_PID(), TeamSystemHelper::TeamID());
        for (const auto& booster : InGameItemManager::it().EquippedPassiveItems())
            things += " " + std::to_string(booster.itemId);
        if (Attempt::IsOn()) things += ", an attempt";
        if (Application::IsQuitting()) things += ", and quits";
        return {things, hearts};
    }
    bool HasAll(const Belongings& before) const { return things == before.things && hearts >= before.hearts; }
    std::string ToText() const { return Text::Format("{0}, {1} hearts", things, hearts); }
};

static std::vector<Vector2> FinalButtonsOf(const Component& popup, Inspection::Faults& faults) {
    std::vector<Vector2> places;
    for (const auto& button : popup.gameObject->GetComponentsInChildren<FinalButton>()) {
        const auto image = button->GetComponent<Image>();
        if (image && image->sprite && Text::Contains(image->sprite->name, "green"))
            faults.push_back(button->gameObject->name + " can't be taken back, and is green");
        const Rect area = button->GetComponent<RectTransform>()->WorldRect();
        places.push_back(button->gameObject->GetComponentInParent<Canvas>()->Root().WorldToScreen(area.Center()));
    }
    return places;
}

// In long steps, since nobody looks.
static void LetPass(double seconds) {
    constexpr double STEP = 0.1;
    Visitor::Frames(int(seconds / STEP + 0.5), STEP);
}

Inspection::Faults Exhibit::PassOver() const {
    constexpr double HASTE = 0.6, BETWEEN_TAPS = 0.1;  // seconds
    Inspection::Faults faults;
    const auto compare = [&](const std::string& way, const Belongings& before) {
        LetPass(2);  // what it leads to
        const auto now = Belongings::Now();
        if (!now.HasAll(before)) faults.push_back(way + ": " + before.ToText() + " -> " + now.ToText());
        PopupManager::Instance().CloseAll();  // whoever has asked may ask again
        LetPass(0.5);
        PopupManager::Instance().Clear();
        InGameItemManager::it().ClearEquippedPassiiveItem();
        LetPass(0.2);
    };

    open();
    const auto shown = Cast<QorPopup>(find());
    if (!shown) return {"it is not open in " + Sight::Describe()};
    Visitor::Wait(0.5);  // some buttons come a little later
    const std::vector<Vector2> places = FinalButtonsOf(*shown, faults);
    Belongings before = Belongings::Now();
    for (int keys = 0; keys < 3; ++keys) {  // it may ask whether they are sure
        Input::PressKey(EKey::BACK);
        LetPass(0.7);
    }
    compare("the back key", before);

    open();
    if (!find()) return {"it doesn't open again"};
    before = Belongings::Now();
    PopupManager::Instance().CloseAll();
    compare("CloseAll", before);

    for (const Vector2 place : places) {
        open();
        before = Belongings::Now();
        {
            const auto deaf = SimpleLoading::Show();  // the tap that opens it
            Visitor::TapAtOnce(place);
            deaf.Release();
        }
        if (Visitor::Top()) Visitor::Top()->TurnPage();
        for (double passed = 0; passed < HASTE; passed += BETWEEN_TAPS) {
            Visitor::TapAtOnce(place);
            Visitor::Wait(BETWEEN_TAPS);
        }
        compare(Text::Format("hasty taps at {0}, {1}", int(place.x), int(place.y)), before);
    }
    return faults;
}
