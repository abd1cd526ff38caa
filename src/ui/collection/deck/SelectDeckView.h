#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct CardItem;

// How many of the card may stand at once; nothing where there is no limit.
std::string deployLimit(const CardItem& card);

class SelectCardSlot : public Component {
public:
    enum class State : int { Normal, Selected, Disable };

    Ref<Image> icon, icon_type, img_name_board, rarity_frame;
    Ref<Text> txt_mana_cost, txt_card_name, txt_level, txt_available;
    Ref<Node> selected;

    Shared<CardItem> card_item;

    void Setup(const Shared<CardItem>& card);
    State state() const { return _state; }
    void set_state(State state) {
        if (state != _state) ForceState(state);
    }
    void SetSelect(bool select) { set_state(select ? State::Selected : State::Normal); }
    void ForceState(State state);

    Shared<Sprite> Icon() const;
    Shared<Sprite> IconType() const;
    std::string CardName() const;
    int level() const;
    // How often it can be deployed.
    std::string deployCount() const { return deployLimit(*card_item); }

    void OnBtnSelect();

    FIELDS(SelectCardSlot, icon, icon_type, img_name_board, rarity_frame, txt_mana_cost, txt_card_name, txt_level,
           txt_available, selected)
    BUTTONS(SelectCardSlot, OnBtnSelect)

private:
    State _state = State::Normal;
};

// Picks a card for a deck from those that the player owns. Its template is "select_deck_view".
class SelectDeckView : public Component {
public:
    struct TierTab {
        Ref<Button> tab_button;
        Ref<Text> tab_title;
        Ref<Image> active_bg, icon_arrow;

        bool IsSelect = false;

        void select(bool chosen);

        FIELDS(TierTab, tab_button, tab_title, active_bg, icon_arrow)
    };
    using Deck = std::vector<Shared<CardItem>>;

    std::vector<TierTab> tabs;
    Ref<ScrollView> content_scroll;
    Ref<SelectCardSlot> card_source;
    bool use_opt_deploy_count = false;  // leaves out the cards that have no limit
    Ref<Node> root_level;
    Ref<Text> txt_selected_level, txt_selected_name, txt_selectable_count;
    Ref<Image> img_selected_type;

    int selected_tier = -1;
    PooledRows<SelectCardSlot> ui_selectables;

    void InitUI();
    // The deck stays the caller's, and must last as long as this view is used. Its cards are left out.
    void Setup(const Deck& deck, std::function<void(const Shared<CardItem>&)> handler);
    void RebuildSelectableDeckIcon();

    Ref<SelectCardSlot> current_selected_slot() const { return _picked; }
    void set_current_selected_slot(Ref<SelectCardSlot> slot);
    void OnSelect(Ref<SelectCardSlot> slot);
    void OnBtnSelectTier(int tier);

    FIELDS(SelectDeckView, tabs, content_scroll, card_source, use_opt_deploy_count, root_level, txt_selected_level,
           txt_selected_name, txt_selectable_count, img_selected_type)
    BUTTONS(SelectDeckView, OnBtnSelectTier)

private:
    bool IsFilteredOut(const CardItem& card) const;

    Ptr<const Deck> preview_deck;
    std::function<void(const Shared<CardItem>&)> on_select_handler;
    Ref<SelectCardSlot> _picked;
};

}  // namespace tarnhold
