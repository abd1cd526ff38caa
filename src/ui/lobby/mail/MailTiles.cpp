/*
 * Fills two small tiles: a subject that reports its id and text key when pressed, and a card with
 * its name, count, type, name board and frame.
 */
#include "ui/lobby/mail/MailTiles.h"

#include "refdata/battle/RefActor.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIMail_CategoryItem::Setup(int id, const std::string& ui_string, bool check, Chosen callback) {
    _id = id;
    _string_id = ui_string;
    _callback = std::move(callback);
    txt_name->setKey(ui_string);
    SetCheck(check);
}

void UIMail_CategoryItem::SetCheck(bool check) {
    setShown(image_check, check);
}

void UIMail_CategoryItem::OnBtnSelect() {
    if (_callback) _callback(_id, _string_id);
}

void UIMail_Reward_Card::Setup(const Row<RefActor>& card, int amount) {
    constexpr int board_of_heroes = 4;
    text_name->text = StringManager::GetName(card->GetKey());
    text_get_count->text = times(amount);
    Icons::GetUnitType(card, into(image_type));
    setSprite(image_icon, card->icon);
    // The indexes are one below the rarity: a card of rarity 3 gets board 2 and frame 2, while a
    // hero of that rarity gets board 4 and still frame 2.
    Icons::GetCardInfoNameBoard(card->type == Const::ActorType_Hero ? board_of_heroes : card->rarity - 1,
                                into(rarity_ribbon));
    Icons::GetCardFrame(card->rarity - 1, into(rarity_base));
}

}  // namespace tarnhold
