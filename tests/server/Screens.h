#pragma once

#include <cstdlib>

#include "Headless.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Scene.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

// Lets a test read and press the popup on top, as the player does.
template <class Game> class WithScreens : public Game {
protected:
    WithScreens() {
        Game::UseTexts("en");
        Game::OpenWindow();
        Scene::Load("Controls");  // something to lie above
        Game::Frames(2);
    }

    static Ref<QorPopup> Top() { return PopupManager::Instance().topPopup(); }

    // The text of the popup that has opened; "" when none comes.
    static std::string Shown() {
        if (!Game::WaitUntil([] { return Top() && Top()->IsOpened() && !Top()->IsAnimating(); }, 2)) return "";
        const auto text = Control("TXT_desc") ? Control("TXT_desc") : Control("TXT_content");
        return text->template GetComponent<Label>()->GetText();
    }

    static void Press(const std::string& name) {
        ASSERT_NE(Shown(), "");
        const auto popup = Top();
        const auto button = Control(name);
        ASSERT_TRUE(button) << name;
        const Vector3 place = button->transform->Position();
        Game::Tap(popup->viewCamera() ? Game::WindowPoint(place) : Vector2(place.x, place.y));
        ASSERT_TRUE(Game::WaitUntil([&] { return !popup; }, 2)) << name;
        Game::Frames(1);
    }

    // "" when none shows. The game makes its only one with IndicatorUI::CreateInstance.
    static std::string Toast() {
        const auto toast = GameObject::FindComponents<IndicatorUI>().at(0);
        const auto text = toast->gameObject->IsActive() ? toast->gameObject->GetComponentInChildren<Label>() : nullptr;
        return text ? text->GetText() : "";
    }

    static Ref<RectTransform> Control(const std::string& name) {
        for (const auto& control : Top()->gameObject->template GetComponentsInChildren<RectTransform>(false))
            if (control->gameObject->name == name) return control;
        return nullptr;
    }
};
