#pragma once

#include "engine/loop/Routine.h"
#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
class UICard;
struct RefActor;

// The player builds the deck of a challenge, one card of three at a time. The server keeps the run; clips lead the steps.
class UISelectCardDeck : public UIWindow<UISelectCardDeck> {
public:
    enum class State : int { idle, open, close, change, match_start };

    Ref<UIBlurredBackground> background;
    std::array<Ref<UICard>, 3> selectable_cards;
    std::array<Ref<Button>, 3> btns_select;
    std::vector<Ref<Image>> selected_cards;  // the hero first
    std::vector<Ref<Node>> selected_cards_deco;
    Shared<Sprite> sprite_empty_slot;
    Ref<UICardHeroEdge> ui_hero_edge;
    Ref<Node> tr_effect_hexagon, tr_effect_square, tr_select_effect_slot, tr_arrow_root;
    Ref<Node> tr_effect_normal_select, tr_effect_legend_select, tr_effect_legend_select_kelmora;
    std::array<Ref<Node>, 2> tr_effect_slot;  // the second for a legend
    Ref<Image> move_card;
    Ref<Node> tr_tooltip_root, rt_tooltip_base, rt_bound;
    Ref<Button> btn_close;
    Ref<Animator> animator;

    Rows<RefActor> list_selected_deck;  // the hero first

    void InitSingleton() override;
    // Begins a run, or goes on with it.
    void Show() override;
    void Hide() override;

    State select_state() const { return _state; }
    const Rows<RefActor>& GetSelectedDeck() const { return list_selected_deck; }
    void SetupHero(int id) { hero_id = id; }
    // Another season may have begun since the first choice.
    void showSeasonsHero();
    int getHeroID() const { return hero_id; }
    // For a match that begins while the list is empty. Answers how many rows it has taken.
    int RefreshSlot();
    void NextStep() { doCurrentStep(); }
    void StartChallengeMatch();
    void LegendEffectOff();

    void OnBtnSelecetdCard(int index);  // from 1
    void OnBtnClose();
    void OnMoveCardComplete();
    void OnAnimationProcess(int index);
    void ActiveToolTip_MaxCount(Ref<UICard> card);
    void InActiveToolTip_MaxCount() { ActiveToolTip_MaxCount({}); }
    void onFrame() override;

    FIELDS(UISelectCardDeck, background, selectable_cards, btns_select, selected_cards, selected_cards_deco,
           sprite_empty_slot, ui_hero_edge, tr_effect_hexagon, tr_effect_square, tr_select_effect_slot, tr_arrow_root,
           tr_effect_normal_select, tr_effect_legend_select, tr_effect_legend_select_kelmora, tr_effect_slot, move_card,
           tr_tooltip_root, rt_tooltip_base, rt_bound, btn_close, animator)
    BUTTONS(UISelectCardDeck, OnBtnSelecetdCard, OnBtnClose)
    CALLS(UISelectCardDeck, OnMoveCardComplete, OnAnimationProcess, Hide)
    CUES("cardready: 1; cardin: 2; cardout: 5 3; disappear: 6")

private:
    static constexpr int last_step = 6;

    void Setup();
    void RestoreDeckUI();
    void beginChoosing();
    void doCurrentStep();
    void enableOffers(bool enabled);
    void putIntoSlot(int slot, const std::string& icon);
    void pointAtSlot(int slot);
    void onChosen(Ref<UICard> card);
    void onRefused(const MsgPackMessage& answer);
    void onNewSeason(const MsgPackMessage& answer);
    Routine MoveSelectCard_(Ref<Node> target);

    State _state = State::idle;
    int cur_step = 0;  // the slot that the next choice fills
    int hero_id = 0;
    Ref<UICard> cur_selected_card;
    std::string str_selectedicon;
    int selected_card_rarity = 0;
};

}  // namespace tarnhold
