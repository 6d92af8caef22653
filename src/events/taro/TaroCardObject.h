#pragma once

#include <string_view>

#include "core/QORBehaviour.h"

class Animator;
class Button;
class Canvas;
class Image;
class Label;
class Skeleton;
class TaroCardShadow;

// A card on Tamsin's table. It has two faces and turns over, and it lies at a depth: what is nearer to the eye is drawn
// larger, farther from the middle, and above the others.
class TaroCardObject : public QORBehaviour {
public:
    enum class CardStatus { Enable, Disable };  // Disable: drawn on an earlier day
    enum class CardDirection { Front, Back };

    void SetID(int cardID, CardStatus status);
    void SetDirection(CardDirection direction);
    void SetForceAnimation(std::string_view animationName);  // "Front", "Select"; at once
    void SetSortOrder(int sortOffset);
    void SetLivingCard();
    void SetTouchable(bool isTouchable);
    void FadeIn();
    void FadeOut();

    CardStatus Status() const { return _status; }
    CardDirection CurrentDirection() const { return _currentDirection; }
    int CardID() const { return _cardID; }  // an EventHelper::Taro::CardID
    bool Has(const Button& touched) const { return button == &touched; }
    Transform& RootTransform() const { return *cardRoot; }  // for labels that turn with the card

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    void PlaceInView();
    void ShowSide();

    Ref<Button> button;
    Ref<Transform> cameraTransform;  // the eye, beside the cards
    Ref<Transform> view;             // what the eye sees of the card
    Ref<Transform> cardRoot;
    Ref<Image> backFx, back, body, characterBack, frame, dimmed, foreGlow, foreFx;
    Ref<Skeleton> character;
    Ref<Label> text;
    Ref<Animator> animator;
    Ref<TaroCardShadow> shadow;  // may be missing

    CardStatus _status = CardStatus::Enable;
    CardDirection _currentDirection = CardDirection::Back;
    int _cardID = 0;
    bool _prevIsFront = true;
};
