/*
 * Declares the controls that a bench is put together from: buttons, group buttons, parameter
 * fields and the output area. Each wraps an engine label or input field behind plain string calls,
 * so that TestBase can deal in strings.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Label;

// The parts of a test bench. Its scene has one of each, from which TestBase makes copies.

class ButtonBlock : public QORBehaviour {
public:
    std::string text() const;
    void SetText(const std::string& text);
    void AddListener(std::function<void()> call);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Ref<Label> _textUI;
    // Run in the order they were added.
    std::vector<std::function<void()>> _listeners;
};

class GroupButtonBlock : public ButtonBlock {
public:
    using OnClickButtonDelegate = std::function<void(const std::string& label)>;
    // Gets the label as it reads at the moment of the press.
    OnClickButtonDelegate _delegate;

    void OnClick();
    // Replaces the base handling, so calls given to AddListener do not run for a group button.
    void OnButtonEvent(Button&) override { OnClick(); }
};

class InputFieldBlock : public QORBehaviour {
public:
    std::string text() const;
    void SetText(const std::string& text);
    std::string placeText() const;  // stands there while nothing is written
    void SetPlaceText(const std::string& text);

    void Describe(Fields& field) override;

private:
    Ref<InputField> _text;
    Ref<Label> _placeText;
};

class OutputText : public QORBehaviour {
public:
    void SetText(const std::string& text);
    void Clear() { SetText(""); }

    void Describe(Fields& field) override;

private:
    Ref<Label> _text;
};
