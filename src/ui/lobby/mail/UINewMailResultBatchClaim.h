/*
 * Declares the screen that sums up a batch claim of mails, together with its row types for cards,
 * runes and currencies. SetupResult takes the rewards and the claimed mails, Totals holds the
 * sums, and the pooled rows hold what is on display. StartShow and Show both take a callback for
 * the end, and is_wait_for_closable tells from a timer whether closing still has to wait.
 */
#pragma once

#include <array>
#include <functional>
#include <map>
#include <vector>

#include "core/base/OrderedMap.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

// A declaration is enough for the references and handles below. A source file that reads into
// these types has to include their headers itself.
class UIItem;
struct RefActor;
struct RewardDataSetForClient;
struct UserMail;
struct UserRuneInventory;

class UINewMailResultCard : public Component {
public:
    Ref<Image> icon;
    Ref<Text> txt_amount;
    Ref<Node> new_notiy_root, ef_legend_outline;

    void Setup(int card_id, int amount, bool is_new);
    const Row<RefActor>& ref_actor() const { return _ref_actor; }
    int ref_actor_id() const;
    int amount() const { return _amount; }

    FIELDS(UINewMailResultCard, icon, txt_amount, new_notiy_root, ef_legend_outline)

private:
    Row<RefActor> _ref_actor;
    int _amount = 0;
};

class UINewMailResultRune : public Component {
public:
    Ref<Image> icon, simbole;
    std::vector<Ref<Node>> rarity_effect;  // from rarity 2 on
    Ref<Text> txt_rune_name;

    void Setup(const UserRuneInventory& rune);

    FIELDS(UINewMailResultRune, icon, simbole, rarity_effect, txt_rune_name)
};

// The total of one currency.
class UIReward : public Component {
public:
    Ref<Image> icon;
    Ref<Text> amount;

    void SetValue(std::int64_t value);
    void SetActive(bool shown) { node()->setActive(shown); }

    FIELDS(UIReward, icon, amount)
};

// All that the mails have given which were claimed at once.
class UINewMailResultBatchClaim : public Component {
public:
    // The three values cover the slots 0 to 2 of received_ecomomies, so a fourth currency needs a
    // longer array as well.
    static constexpr int economy_index_cash = 0, economy_index_gold = 1, economy_index_event = 2;

    Ref<Node> part_cards, part_cards_empty, part_economies, part_economies_empty;
    Ref<ScrollView> scroll_card;
    Ref<UINewMailResultCard> result_card_source;
    Ref<UINewMailResultRune> result_rune_source;
    Ref<UIItem> result_item_source;
    std::array<Ref<UIReward>, 3> received_ecomomies;
    float min_show_delay_time = 1;

    void InitUI();
    void SetupResult(const RewardDataSetForClient& rewards, const std::vector<Shared<UserMail>>& claimed);
    void BuildResultUI();
    bool is_rewarde_exist() const;

    // The new cards are introduced first.
    Routine StartShow(std::function<void()> end_callback);
    void Show(std::function<void()> end_callback);
    // Reads the timer at the moment of the call, so the answer turns from true to false without
    // any signal; a caller has to ask again.
    bool is_wait_for_closable() const { return !_closable.isDue(); }
    void OnBtnClose();

    void onDisabled() override;

    FIELDS(UINewMailResultBatchClaim, part_cards, part_cards_empty, part_economies, part_economies_empty, scroll_card,
           result_card_source, result_rune_source, result_item_source, received_ecomomies, min_show_delay_time)
    BUTTONS(UINewMailResultBatchClaim, OnBtnClose)

private:
    struct Totals {
        // 64 bits wide, since sums over many mails can outgrow the int that a single card amount
        // uses.
        std::int64_t gold = 0, cash = 0, event_tokens = 0;
        OrderedMap<int, int> cards;
        std::vector<int> new_cards;
        std::vector<Shared<UserRuneInventory>> runes;
        // The type is part of the key because ids may repeat between types: (1, 7) and (2, 7) stay
        // two entries.
        std::map<std::pair<int, int>, int> others;  // by type and id

        void addCards(const RewardDataSetForClient& rewards);
        void addCurrencies(const RewardDataSetForClient& rewards);
        void addRunes(const RewardDataSetForClient& rewards);
    };

    void BuildCardReward();
    void BuildEconomies();

    Totals _total;
    // One pool for each kind of row, as the three kinds are copied from different source objects.
    PooledRows<UINewMailResultCard> build_card_items;
    PooledRows<UINewMailResultRune> build_rune_items;
    PooledRows<UIItem> build_other_items;
    std::function<void()> _end_callback;
    ScreenTimer _closable;
};

}  // namespace tarnhold
