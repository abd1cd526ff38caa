#pragma once

#include <string>

#include "engine/Names.h"
#include "ui/framework/Resettable.h"

namespace tarnhold {

// A title and some words beside a target, inside the screen. It takes no touches, and closes when its target is hidden.
// Its node is active while it is shown.
class UITooltip : public Component, public Resettable {
public:
    bool pick_check = false;  // the next touch closes it
    Ref<Node> tr_target;

    void SetText(const std::string& title, const std::string& description);
    void ShowText(Ref<Node> target);
    void OnClose();
    void Hide() { OnClose(); }
    bool isOpen() const { return node()->active(); }

    // From UITouchManager. The touch that has opened it only arms it.
    void OnTouchEvent(int type);

    void onCreated() override;
    void onLateFrame() override;
    void reset() override { OnClose(); }

    CALLS(UITooltip, OnTouchEvent)

private:
    void makeBoard();
    void place();

    Ref<Node> _board, _pointer;
    Ref<Text> _title, _description;
};

// Of a card or its skill. Register its node with UITouchManager to have touches close it.
class UIActorTooltip : public UITooltip {
public:
    static Ref<UIActorTooltip> instance();

    void Setup(int actor_id, Ref<Node> target, bool set_pick_check = false);
    void SetupSkill(int actor_id, Ref<Node> target, bool set_pick_check = false);
};

// The same for a card in a deck; it listens to touches by itself.
class UISkillInfo : public UITooltip {
public:
    static Ref<UISkillInfo> instance();

    // Any card, or a link to one. All set types look alike.
    template <class Card>
    void Setup(const Card& card, int set_type, Ref<Node> target) {
        if constexpr (requires { card.ref_id; })
            showCard(card.ref_id, target);
        else
            showCard(card->ref_id, target);
    }

private:
    void showCard(int actor_id, Ref<Node> target);
};

// What a touch on an icon opens.
class ITooltipData {
public:
    virtual ~ITooltipData() = default;
    virtual void OnOpenTooltip(Ref<Node> from_rect) = 0;
    virtual void CloseTooltip() = 0;
};

class CommomTooltipData : public ITooltipData {
public:
    static Shared<CommomTooltipData> Make(std::string title, std::string desc);

    void OnOpenTooltip(Ref<Node> from_rect) override;
    void CloseTooltip() override { UIActorTooltip::instance()->Hide(); }

    std::string title, desc;
};

}  // namespace tarnhold
