/*
 * Writes the text of its key into the label on the same object, at the start and again at each
 * CHANGE_FONTS message.
 */
#include "locale/TextLocale.h"

#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "locale/FontChanger.h"
#include "locale/ProjectExtensions.h"

COMPONENT(TextLocale);

void TextLocale::Describe(Fields& field) { field("key", _localeText); }

void TextLocale::Start() {
    ShowText();
    MessageBroker::Subscribe<std::string>(*this, [this](const std::string& message) {
        if (message == FontChanger::CHANGE_FONTS) ShowText();
    });
}

void TextLocale::ShowText() {
    const auto label = GetComponent<Label>();
    // Locale would return the key itself for an unknown one; the check leaves the designed text
    // instead.
    if (label && ProjectExtensions::HasLocale(_localeText)) label->SetText(ProjectExtensions::Locale(_localeText));
}
