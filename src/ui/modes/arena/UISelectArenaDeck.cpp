/*
 * Shows the deck dealt for an arena run and lets the player keep it, pay for another deal or
 * leave. Show rebuilds the screen from arena::dealtCards(): the hero becomes a model, each other
 * card a pooled row under the root of its tier. Reroll and confirm go through the server, and the
 * screen redraws or moves on in the continuation of the answer. Both ways out empty the views
 * before hiding.
 */
#include "ui/modes/arena/UISelectArenaDeck.h"

#include "core/codec/MsgPackMessage.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefArena.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/base/UIBase.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/arena/ArenaDeck.h"
#include "ui/modes/arena/UIArenaMain.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ArenaManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

// Each view is optional and is skipped when unset. Rarity counts from 1 but the icon index from 0,
// so a card of rarity 3 asks for index 2.
void ArenaDeckCardItem::Setup(const Row<RefActor>& card) {
    if (img_icon) setSprite(img_icon, card->icon);
    if (img_type) Icons::GetUnitType(card, into(img_type));
    if (img_ribbon) Icons::GetCardInfoNameBoard(card->rarity - 1, into(img_ribbon));
    if (img_frame) Icons::GetCardFrame(card->rarity - 1, into(img_frame));
    if (txt_name) txt_name->text = StringManager::GetName(card->id);
}

void UISelectArenaDeck::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_card, false);
}

void UISelectArenaDeck::Show() {
    UIBase::Show();
    OnBtnCloseRerollPopup();
    showDeck();
    showRerollPrice();
}

void UISelectArenaDeck::removeViews() {
    _card_items.clear();
    _current_hero.clear();
}

void UISelectArenaDeck::showDeck() {
    // Rows are added below, not replaced, so the last deck has to go first or a reroll would show
    // both.
    removeViews();
    for (const auto& card : arena::dealtCards()) {
        if (RefActor::IsHero(card->id)) {
            arena::showHero(_current_hero, *card, root_hero);
            txt_hero_name->text = card->GetName();
        } else if (card->tier >= 1 && card->tier <= std::ssize(tier_roots)) {
            // Tiers count from 1: with four roots, tier 4 lands in tier_roots[3], while tiers 0
            // and 5 fail the range test and are not shown.
            _card_items.add(source_card, tier_roots[card->tier - 1])->Setup(card);
        }
    }
    // Reads the finished roots, so it has to follow the loop above. at() throws if there are more
    // counts than roots.
    for (std::size_t tier = 0; tier < tier_counts.size(); ++tier)
        tier_counts[tier]->text = formatText("x{0}", tier_roots.at(tier)->childCount());
}

void UISelectArenaDeck::showRerollPrice() {
    const auto price = RefDataManager::GetRefData<RefArenaReroll>(arena::run()->reroll_id);
    // Without a price row the texts and icons stay as they were.
    if (!price) return;
    const bool in_gold = isGold(price->reroll_payment_type);
    if (in_gold || isRubies(price->reroll_payment_type))
        img_reroll_price_type->sprite = in_gold ? icon_gold() : icon_cash();
    // Copies the sprite chosen just above, so the three icons agree only if this comes after that
    // choice.
    img_remain_type->sprite = img_reroll_price_type_popup->sprite = img_reroll_price_type->sprite;
    txt_reroll_price->text = txt_reroll_price_popup->text =
        price->reroll_payment_amount > 0 ? grouped(price->reroll_payment_amount) : uiText("MENU_MARK_FREE");
    txt_remain_amount->text = grouped(in_gold ? userData().game_data()->gold : userData().game_data()->Cash());
}

void UISelectArenaDeck::OnBtnReroll() {
    OnBtnCloseRerollPopup();
    HttpClient::Arena_Deck_Reroll(underLockAndIndicator(this, {.then = [this] {
                                                            // Refreshes the account display before the redraw.
                                                            // showRerollPrice reads reroll_id from the run
                                                            // again, so the price of the next reroll appears.
                                                            UIAccount::instance()->UpdateGameInfo();
                                                            showDeck();
                                                            showRerollPrice();
                                                        }}));
}

void UISelectArenaDeck::OnBtnConfirm() {
    HttpClient::Arena_Change_Status(GameConst::ArenaMatch::Status::main,
                                    underLockAndIndicator(this, {.then = [this] {
                                                              // Runs only after the answer, so the deck stays on
                                                              // view while the request is under way.
                                                              removeViews();
                                                              Hide();
                                                              UIArenaMain::instance()->Show();
                                                          }}));
}

void UISelectArenaDeck::OnBtnClose() {
    removeViews();
    Hide();
    modes::goToAdventureTab();
}

Shared<Sprite> UISelectArenaDeck::icon_cash() {
    return Icons::GetPaymentIcon(GameConst::RewardType::cash);
}

Shared<Sprite> UISelectArenaDeck::icon_gold() {
    return Icons::GetPaymentIcon(GameConst::RewardType::gold);
}

}  // namespace tarnhold
