#pragma once

#include <algorithm>

#include "WireClient.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/UserData.h"
#include "engine/interface/Button.h"
#include "events/EventRows.h"
#include "social/PopupHeartBox.h"
#include "social/inbox/MessageBoxCell.h"

// A player at their letter box, and a friend who writes to them.
class LetterBox : public EventRows {
protected:
    void Befriend() {
        ben.LogIn();
        ben.Call("friend/list/set", {{"friend_list", QorVXP::SERVER_PID()}});
        Answers([&](auto done) { Calls().friend_list_set(done, std::vector{ben.playerId}, false); });
        Answers([&](auto done) { Calls().friend_list(done, false); });
    }
    void SendHeart(const std::string& kind = "1") {
        ben.Call("message/send", {{"receiver_id", Model().user_id()}, {"m_type", kind}, {"data_set", ""}});
    }
    static void OpenBox() {
        PopupManager::Instance().Show<PopupHeartBox>();
        ASSERT_TRUE(Opens<PopupHeartBox>());
        Drain();
        Frames(3);
    }
    static void CloseAlerts() {  // over the box
        while (!Cast<PopupHeartBox>(Top())) Top()->Exit(), Wait(1);
    }
    static void Reopen() {
        Top()->Exit();
        ASSERT_TRUE(WaitUntil([] { return !Top(); }, 2));
        OpenBox();
    }

    // The rows from top to bottom, as "Welcome to the quay! (Collect)"; without a button it is done.
    static std::vector<Ref<MessageBoxCell>> Cells() {
        std::vector<Ref<MessageBoxCell>> cells;
        for (const auto& cell : Top()->gameObject->GetComponentsInChildren<MessageBoxCell>(false))
            cells.push_back(cell);
        std::ranges::sort(cells, std::greater(), [](const auto& cell) { return cell->transform->Position().y; });
        return cells;
    }
    static Ref<RectTransform> In(const Ref<MessageBoxCell>& cell, const std::string& name) {
        for (const auto& part : cell->gameObject->GetComponentsInChildren<RectTransform>(false))
            if (part->gameObject->name == name) return part;
        return nullptr;
    }
    static std::string Rows() {
        std::string all;
        for (const auto& cell : Cells()) {
            all += In(cell, "TXT_msgTitle")->GetComponent<Label>()->GetText();
            if (In(cell, "OBJ_complete")) all += " (done)";
            if (const auto badge = In(cell, "TXT_msgCnt")) all += " x" + badge->GetComponent<Label>()->GetText();
            all += "; ";
        }
        return all;
    }
    // Only a touch tells the game that the player wants something of a silent server again.
    static void Touch(const Ref<RectTransform>& control) {
        const Vector3 place = control->transform->Position();
        Tap(Top()->viewCamera() ? WindowPoint(place) : Vector2(place.x, place.y));
    }
    static void Take(size_t row) {
        ASSERT_LT(row, Cells().size());
        Cells()[row]->OnButtonEvent(*In(Cells()[row], "BTN_confirm")->GetComponent<Button>());
        Drain();
        Frames(3);
    }

    WireClient ben{"ben"};
};
