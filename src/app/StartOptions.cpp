#include "app/StartOptions.h"

#include <algorithm>
#include <charconv>

namespace {

template <typename Number> bool ReadNumber(const std::string& text, Number& value) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

bool ReadSize(const std::string& text, int& width, int& height) {
    const auto cross = text.find('x');
    return cross != std::string::npos && ReadNumber(text.substr(0, cross), width) &&
           ReadNumber(text.substr(cross + 1), height) && width > 0 && height > 0;
}

template <auto text> bool Take(StartOptions& options, const std::string& value) {
    options.*text = value;
    return true;
}

template <auto flag> bool SwitchOn(StartOptions& options, const std::string&) { return options.*flag = true; }

enum class EFor { PLAYERS, DEVELOPERS };

struct Option {
    EFor whom;
    const char* name;
    const char* value;  // empty: the option stands alone
    const char* help;
    bool (*set)(StartOptions& options, const std::string& value);

    bool IsKnown() const { return whom == EFor::PLAYERS || !StartOptions::isForPlayers; }
};

const Option OPTIONS[] = {
    {EFor::PLAYERS, "--size", "WxH", "size of the window in pixels",
     [](auto& options, auto& value) { return ReadSize(value, options.width, options.height); }},
    {EFor::DEVELOPERS, "--scene", "NAME", "start with this scene", Take<&StartOptions::scene>},
    {EFor::DEVELOPERS, "--stage", "STAGE_7", "start with this stage, as a new player; no progress is changed or kept",
     Take<&StartOptions::stage>},
    {EFor::DEVELOPERS, "--auto", "",
     "the stage plays itself; without --stage the whole game does, for a new player unless --saves is given",
     SwitchOn<&StartOptions::automatic>},
    {EFor::DEVELOPERS, "--until", "N", "with --auto: end when stage N is reached",
     [](auto& options, auto& value) { return ReadNumber(value, options.until) && options.until > 0; }},
    {EFor::DEVELOPERS, "--days", "N", "with --auto: go on for so many days, take part in all events, and report",
     [](auto& options, auto& value) { return ReadNumber(value, options.days) && options.days > 0; }},
    {EFor::DEVELOPERS, "--stages", "N", "with --days: play so many stages at each visit",
     [](auto& options, auto& value) { return ReadNumber(value, options.stages) && options.stages > 0; }},
    {EFor::DEVELOPERS, "--errands", "POPUP=BUTTONS;...", "with --days: press these buttons too",
     Take<&StartOptions::errands>},
    {EFor::DEVELOPERS, "--fail", "FAILURE", "with --auto: let a request fail, and keep a book; see tools/failures",
     Take<&StartOptions::failure>},
    {EFor::DEVELOPERS, "--monkey", "", "with --auto: add random gestures and a server that fails",
     SwitchOn<&StartOptions::monkey>},
    {EFor::DEVELOPERS, "--crawl", "1/1", "with --saves: press every control, and tell of faults; see tools/crawl",
     Take<&StartOptions::crawl>},
    {EFor::DEVELOPERS, "--way", "A > B",
     "with --saves: go there on a copy, and tell what is to be seen; with --crawl: begin there",
     Take<&StartOptions::way>},
    {EFor::DEVELOPERS, "--script", "FILE",
     "with --saves: play by it on a copy, through a bad network, and tell how long a player waits; see tools/patience",
     Take<&StartOptions::script>},
    {EFor::PLAYERS, "--log", "", "say on the terminal all that the game does, as a journey always does",
     SwitchOn<&StartOptions::log>},
    {EFor::DEVELOPERS, "--developer", "", "stages and the map show the developers' tools",
     SwitchOn<&StartOptions::developer>},
    {EFor::DEVELOPERS, "--seed", "S", "the same number gives the same game",
     [](auto& options, auto& value) { return ReadNumber(value, options.seed.emplace()); }},
    {EFor::DEVELOPERS, "--frames", "N", "leave after N frames",
     [](auto& options, auto& value) { return ReadNumber(value, options.frames) && options.frames > 0; }},
    {EFor::DEVELOPERS, "--headless", "", "no window, no sound, and as fast as it goes",
     SwitchOn<&StartOptions::headless>},
    {EFor::DEVELOPERS, "--fast", "", "in the window, as fast as it goes", SwitchOn<&StartOptions::fast>},
    {EFor::DEVELOPERS, "--shot", "FILE.png", "save a picture of the last frame", Take<&StartOptions::shot>},
    {EFor::DEVELOPERS, "--player", "NAME", "play on another device, with a save folder of its own",
     Take<&StartOptions::player>},
    {EFor::DEVELOPERS, "--saves", "FOLDER", "keep all progress there, also with --auto or without a window",
     Take<&StartOptions::saves>},
    {EFor::DEVELOPERS, "--date", "2027-01-17", "play on that day; with --saves, since hearts would stay in the future",
     [](auto& options, auto& value) {
         options.date = DateTime::Parse(value);
         if (options.date && options.date->Date() == *options.date) options.date = options.date->AddHours(12);
         return options.date.has_value();
     }},
    {EFor::DEVELOPERS, "--server", "URL", "use this game server, and start no local one",
     [](auto& options, auto& value) {
         options.server = value.ends_with('/') ? value : value + "/";
         return value.starts_with("http://") || value.starts_with("https://");
     }},
    {EFor::PLAYERS, "--help", "", "show this list", SwitchOn<&StartOptions::help>},
};

}  // namespace

bool StartOptions::isForPlayers = SERVICE_BUILD;

StartOptions& StartOptions::Given() {
    static StartOptions given;
    return given;
}

std::optional<StartOptions> StartOptions::Read(const std::vector<std::string>& arguments, std::string& error) {
    StartOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        const auto* option = std::find_if(std::begin(OPTIONS), std::end(OPTIONS),
                                          [&](const Option& known) { return known.IsKnown() && known.name == name; });
        if (option == std::end(OPTIONS)) {
            error = "unknown option " + name;
            return std::nullopt;
        }
        const bool takesValue = *option->value;
        const std::string value = takesValue && i + 1 < arguments.size() ? arguments[++i] : "";
        if ((takesValue && value.empty()) || !option->set(options, value)) {
            error = name + " needs " + option->value;
            return std::nullopt;
        }
    }
    if (options.date && options.saves.empty() && !options.headless && !options.fast) {
        error = "--date needs --saves FOLDER";
        return std::nullopt;
    }
    return options;
}

std::string StartOptions::Help() {
    const auto usage = [](const Option& option) { return std::string("  ") + option.name + " " + option.value; };
    std::size_t column = 0;
    for (const Option& option : OPTIONS)
        if (option.IsKnown()) column = std::max(column, usage(option).size() + 2);

    std::string text = "./play [options]\n";
    for (const Option& option : OPTIONS) {
        if (!option.IsKnown()) continue;
        std::string line = usage(option);
        line.resize(column, ' ');
        text += line + option.help + "\n";
    }
    return text;
}
