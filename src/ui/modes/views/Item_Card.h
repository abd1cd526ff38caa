#pragma once

#include "engine/Names.h"

namespace tarnhold {

struct RefActor;

// A whole card with its name and level, or the place of one.
class Item_Card : public Component {
public:
    static constexpr int mana_plain = 0, mana_coop = 1;

    Ref<Node> tr_info, tr_mana;
    Ref<Image> img_empty, img_board, img_icon, img_ribbon, img_level_base, img_type;
    Ref<Text> txt_name, txt_level, txt_mana;

    void Setup(const Row<RefActor>& actor, int level);
    void SetupEmpty();
    void refreshManaState(bool active, int mana_type);
    void refreshManaText(int type);
    const Row<RefActor>& ref_actor() const { return _ref_actor; }

    FIELDS(Item_Card, tr_info, tr_mana, img_empty, img_board, img_icon, img_ribbon, img_level_base, img_type, txt_name,
           txt_level, txt_mana)

private:
    void showParts(bool filled);

    Row<RefActor> _ref_actor;
};

// The same with how many of it may stand on the field.
class Item_ModeCard : public Component {
public:
    Ref<Item_Card> item_Card;
    Ref<Node> tr_limit_root;
    Ref<Image> img_limit_base;
    Ref<Text> txt_limit_count;

    void Setup(int id, int level = 1);
    void Setup(const Row<RefActor>& actor, int level);
    void SetupEmpty();
    void refreshManaState(bool active, int mana_type) { item_Card->refreshManaState(active, mana_type); }
    const Row<RefActor>& ref_actor() const { return item_Card->ref_actor(); }
    int ref_id() const;  // -1 when empty

    FIELDS(Item_ModeCard, item_Card, tr_limit_root, img_limit_base, txt_limit_count)
};

}  // namespace tarnhold
