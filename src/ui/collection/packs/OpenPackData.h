#pragma once

#include <deque>
#include <map>

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct RewardDataSetForClient;

// One thing that comes out of a pack.
struct PackContainData {
    int reward_type = 0;
    int id = 0;  // of a rune: its slot
    std::int64_t amount = 0;
    std::int64_t rep_gold_amount = 0;  // in place of copies that can't be kept

    bool is_replaced_gold() const { return rep_gold_amount != 0; }
};

// A pack, ticket or rune box that waits to be opened.
class OpenPackData {
public:
    OpenPackData(int type, int id) : _reward_type(type), _ref_id(id) {}

    // The cards of a set, or the runes for a rune box; then its gold, rubies and first kind of event tokens.
    static OpenPackData of(int type, int id, const Shared<RewardDataSetForClient>& contents);
    // Returns none unless all cards of the set have one rarity.
    static std::optional<OpenPackData> ofOneRarity(const RewardDataSetForClient& rewards);

    void AddExtra(const PackContainData& item);
    // The cards and runes that lay beside the pack.
    void addExtras(const RewardDataSetForClient& rewards);

    int reward_type() const { return _reward_type; }
    int ref_id() const { return _ref_id; }
    std::int64_t replaced_gold_amount() const;
    int extra_count() const { return _extra_count; }
    const std::vector<PackContainData>& contain_all() const { return pack_contains; }
    int contain_count() const { return static_cast<int>(pack_contains.size()); }

    const PackContainData& Current() const { return pack_contains.at(static_cast<std::size_t>(reffer_index)); }
    bool MoveNext() { return ++reffer_index < contain_count(); }
    int remain() const { return contain_count() - reffer_index; }

    // Of its model; empty where it has none.
    std::string modelName() const;

private:
    int _reward_type, _ref_id;
    std::vector<PackContainData> pack_contains;
    int reffer_index = 0;  // of the next to be revealed
    int _extra_count = 0;
};

// What the player had before these packs. Each reveal moves it on.
struct AquirePrepareData {
    // Counts back from what the account holds, for any answer may have brought what is in them.
    void Build(const std::deque<OpenPackData>& packs);

    std::map<int, std::int64_t> card_items;    // by card
    std::map<int, std::int64_t> typed_amount;  // by reward type
};

}  // namespace tarnhold
