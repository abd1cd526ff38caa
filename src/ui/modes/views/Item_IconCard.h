#pragma once

#include "engine/Names.h"

namespace tarnhold {

struct BattleCardItem;
class LogicMatchCard;
struct RefActor;

// A card's face in the frame of its rarity. It hides for a hero.
class Item_IconCard : public Component {
public:
    Ref<Image> img_frame, img_icon;

    void Setup(int id, bool challenge_actor);
    void Setup(const Row<RefActor>& actor);
    void Setup(const BattleCardItem& card);
    void Setup(const LogicMatchCard& card);
    void SetupRandomCard(int id);
    int ref_id() const { return _ref_id; }

    FIELDS(Item_IconCard, img_frame, img_icon)

private:
    int _ref_id = 0;
};

// A hero's face in the frame that the player has earned with it.
class Item_IconCard_Hero : public Component {
public:
    Ref<Image> img_icon, img_deco;

    void setup(int ref_id);
    void setup(const Row<RefActor>& actor);
    const Row<RefActor>& ref_actor() const { return _ref_actor; }

    FIELDS(Item_IconCard_Hero, img_icon, img_deco)

private:
    Row<RefActor> _ref_actor;
};

}  // namespace tarnhold
