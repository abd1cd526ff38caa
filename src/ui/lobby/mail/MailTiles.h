/*
 * Declares two tiles that are filled through Setup. The subject tile keeps its id, key and
 * callback so that a press can be reported to whoever set it up; the card tile keeps nothing of
 * the card but what its pictures and texts show.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/Names.h"

namespace tarnhold {

struct RefActor;

// A subject that can be chosen.
class UIMail_CategoryItem : public Component {
public:
    using Chosen = std::function<void(int id, const std::string& ui_string)>;

    Ref<Text> txt_name;
    Ref<Image> image_check;

    void Setup(int id, const std::string& ui_string, bool check, Chosen callback);
    // Changes the mark alone; the callback isn't called.
    void SetCheck(bool check);
    int id() const { return _id; }
    void OnBtnSelect();

    FIELDS(UIMail_CategoryItem, txt_name, image_check)
    BUTTONS(UIMail_CategoryItem, OnBtnSelect)

private:
    int _id = 0;
    std::string _string_id;
    Chosen _callback;
};

// Copies of a card, as a reward.
class UIMail_Reward_Card : public Component {
public:
    Ref<Image> image_icon, image_type, rarity_base, rarity_ribbon;
    Ref<Text> text_name, text_get_count;

    void Setup(const Row<RefActor>& card, int amount);

    FIELDS(UIMail_Reward_Card, image_icon, image_type, rarity_base, rarity_ribbon, text_name, text_get_count)
};

}  // namespace tarnhold
