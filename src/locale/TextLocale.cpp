#include "locale/TextLocale.h"

#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "engine/Label.h"
#include "engine/MessageBroker.h"
#include "locale/FontChanger.h"
#include "locale/ProjectExtensions.h"

[[maybe_unused]] static const bool isTextLocaleKnown = ComponentClasses::Add<TextLocale>("TextLocale");

void TextLocale::Describe(Fields& field) { field("key", _localeText); }

void TextLocale::Start() {
    ShowText();
    MessageBroker::Subscribe<std::string>(*this, [this](const std::string& message) {
        if (message == FontChanger::CHANGE_FONTS) ShowText();
    });
}

void TextLocale::ShowText() {
    const auto label = GetComponent<Label>();
    if (label && ProjectExtensions::HasLocale(_localeText)) label->SetText(ProjectExtensions::Locale(_localeText));
}
