/*
 * Dresses one card slot, either for the collection or for a shop. The collection path runs from
 * Setup to SetState, which picks the owned or the locked look. The shop path runs from
 * SetupGoblinShop to the shop state or, for special offers, straight to the ungreyed look, and
 * reads level and count from the player's own copy. Slots are reused, so each path has to
 * overwrite what the last card left behind.
 */
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"

#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefChallengeMode.h"
#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

using namespace collection;

namespace {

// The league in which a card that lies ahead appears.
std::string slotLeagueName(const RefActor& actor) {
    // The challenge mode's league stands in only for an early access card without a league row of
    // its own. If no row is found at all, the text carries the id, so the slot still says
    // something.
    Row<RefLeague> league = RefLeague::GetLeagueID(actor.unlock_league_ref_id);
    if (!league && RefActor::CheckEarlyAccess(actor.id))
        league = RefLeague::GetLeagueID(toInt32(RefChallengeModeConfig::GetValue("challenge.mode.play.league.id")));
    return league ? league->name() : formatText("Cannot Find LeagueInfo : {0}", actor.unlock_league_ref_id);
}

}  // namespace

void UIDeck_SlotRow_Item::Setup(const Shared<CardItem>& card, Click click_handler) {
    // The helpers below read card() and not the argument, so the base class has to take the card
    // first.
    UICardItemBase::Setup(card);
    const Row<RefActor> actor = card->ref_data();
    setText(txt_name, actor->GetName());
    // A random card always wears frame 0, with ribbon 3 if it is a legend and 0 otherwise. Other
    // cards count rarity from 1, so rarity 2 takes frame 1 and ribbon 1.
    if (isRandom(*actor)) {
        showFrame(0, actor->rarity == Rarity::legend ? 3 : 0);
    } else {
        showFrame(actor->rarity - 1, actor->rarity - 1);
        setText(txt_count, copiesText(*card));
    }
    FrameDisable();
    // Hidden first and shown again only if an icon is found, so a hero doesn't keep the type icon
    // of the card before.
    setShown(unit_type, false);
    if (!card->is_hero()) Icons::GetUnitType(actor, shownIfFound(unit_type));

    setShown(new_noti, card->is_newalival());
    showUpgradeBadge();
    setShown(unit_bookmark, card->book_mark());
    if (collection::isShown(unit_bookmark)) unit_bookmark->node()->getOrAdd<Animator>()->play("Bookmark_WaitCheck");
    setClick(std::move(click_handler));
    // Must follow showUpgradeBadge, which doesn't ask whether the card is owned: showLocked hides
    // a badge that was just turned on.
    SetState();
}

void UIDeck_SlotRow_Item::showFrame(int frame, int ribbon) {
    Icons::GetCardFrame(frame, into(rarity_base));
    Icons::GetCardInfoNameBoard(ribbon, into(rarity_ribbon));
}

void UIDeck_SlotRow_Item::showUpgradeBadge() {
    if (isRandom(*card()->ref_data())) return setShown(upgrade_noti, false);
    // Enough copies alone show the badge and change the colour of the count. The effect and the
    // animation are added only when the upgrade can be made now.
    const bool has_copies = hasCopiesToUpgrade(*card()), affordable = canUpgradeNow(*card());
    if (txt_count) txt_count->color = UIData::getCard_Count(has_copies ? 1 : 0);
    setShown(upgrade_noti, has_copies);
    setShown(tr_noti_effect, affordable && noti_ani);
    // An animation switched off half-way may leave the badge scaled, so a reused slot starts at
    // full size.
    if (upgrade_noti) upgrade_noti->node()->setScale({1, 1, 1});
    if (!noti_ani) return;
    noti_ani->setEnabled(affordable);
    if (affordable) noti_ani->play("Enable_Upgrade_02");
}

void UIDeck_SlotRow_Item::setClick(Click click_handler) {
    // An empty handler leaves the present click in place; it doesn't remove it.
    if (click_handler) setOnlyClick(node()->getOrAdd<Button>(), std::move(click_handler));
}

void UIDeck_SlotRow_Item::SetState() {
    // An owned card in a template without a count or level text is left as Setup dressed it.
    if (!isOwned(*card()))
        showLocked();
    else if (txt_count && level)
        showOwned();
}

void UIDeck_SlotRow_Item::showOwned() {
    const Row<RefActor> actor = card()->ref_data();
    showAll(std::array{txt_count, level}, !isRandom(*actor));
    // Takes back the lock text and the grey that a locked card may have left in this slot.
    setShown(txt_unlock_level, false);
    setFaceGray(false);
    if (!isHero(*actor)) return setShown(ui_hero_edge, false);
    if (const auto edge = heroEdgeOf(actor->id); edge && ui_hero_edge) {
        ui_hero_edge->Setup(edge);
        OnEdgeAni();
    }
}

void UIDeck_SlotRow_Item::showLocked() {
    setShown(ui_hero_edge, false);
    showAll(std::array{txt_count, level}, false);
    setShown(upgrade_noti, false);
    const Row<RefActor> actor = card()->ref_data();
    const int state = card()->card_state;
    // The card's own state comes before the league, so a coming soon card reads that way even in a
    // league the player hasn't reached. Only the league reason passes a colour; the others use the
    // default.
    if (state == CardState::early_access)
        showLockReason(uiText("CARD_INFO_AVALIABLE"));
    else if (state == CardState::coming_soon)
        showLockReason(uiText("CARD_INFO_COMING_SOON"));
    else if (bestLeagueId() < actor->unlock_league_ref_id)
        showLockReason(slotLeagueName(*actor), UIData::clr_over_castle_level());
    else
        showLockReason(uiText("CARD_INFO_NOT_FOUND_TITLE"));
    // An early access card keeps its colours because the label explains it. In a template without
    // that label, grey is the only sign left.
    setFaceGray(state != CardState::early_access || !txt_unlock_level);
}

void UIDeck_SlotRow_Item::showLockReason(std::string reason, Color color) {
    showText(txt_unlock_level, std::move(reason));
    if (txt_unlock_level) txt_unlock_level->color = color;
}

void UIDeck_SlotRow_Item::setFaceGray(bool gray) {
    setGrayEach({icon, rarity_base, unit_type, rarity_ribbon, txt_name}, gray);
}

void UIDeck_SlotRow_Item::OnSelected() {
    // The first selection ends the card's time as new. The state is changed in the card and not
    // just in the widget, since the next Setup asks the card again.
    if (card()->is_newalival()) {
        setCardState(*card(), CardState::normal);
        setShown(new_noti, false);
    }
    setShown(selected_frame, true);
}

void UIDeck_SlotRow_Item::FrameDisable() {
    setShown(selected_frame, false);
}

void UIDeck_SlotRow_Item::OnHeroFrameAni() {
    if (ui_hero_edge) ui_hero_edge->OnEdgeAnimation();
}

void UIDeck_SlotRow_Item::OnEdgeAni() {
    // Plays the edge only where it is marked as animated; OnHeroFrameAni plays it regardless.
    if (ui_hero_edge && ui_hero_edge->is_active_ani()) OnHeroFrameAni();
}

void UIDeck_SlotRow_Item::OnAnimationProcess(int index) {
    // Index 0 is the "reward" cue declared in the class. Other cues, and this one while the main
    // screen isn't shown, change nothing.
    if (index == 0 && UIMain::isShown()) UIRewardRoot::instance()->reward_card_product = false;
}

void UIDeck_SlotRow_Item::SetupGoblinShop(const Shared<CardItem>& card, Click click_handler, bool special_offers) {
    // Stored directly, without the base Setup. The offered card need not be the player's, so the
    // numbers come from the copy looked up by ref_id.
    _card_item = card;
    SetLockUpdate(true);  // the level is that of the player's own copy
    const Row<RefActor> actor = card->ref_data();
    const int look = isRandom(*actor) ? 0 : actor->rarity - 1;
    setText(txt_name, card->name());
    card->GetIconSprite(into(icon));
    showFrame(look, look);
    Icons::GetUnitType(actor, shownIfFound(unit_type));

    const Shared<CardItem> owned = userData().FindCard(card->ref_id);
    // isCardBuy and isCraft are read during this call, so a caller has to set them beforehand.
    if (isCardBuy) setShown(level, owned != nullptr);
    setShown(txt_count, owned != nullptr);
    setShown(txt_unlock_level, !owned);
    if (!owned) {
        // Clears the number that an earlier card may have left for callers to read.
        card_count = 0;
        setText(txt_unlock_level, uiText("CARD_INFO_NOT_FOUND_TITLE"));
    } else {
        if (isCardBuy) setText(level, numberText(owned->card_growth_level()));
        // isCraft works once: it is cleared here, and this call leaves card_count and
        // upgrade_card_cost at their earlier values.
        if (!std::exchange(isCraft, false)) {
            setText(txt_count, copiesText(*owned, isCardBuy ? "<size=22>{0}</size>/{1}" : "{0}/{1}"));
            card_count = owned->count;
            upgrade_card_cost = owned->upgrade_card_cost();
        }
    }

    setClick(std::move(click_handler));
    // Special offers skip the league check, so they are never grey here.
    if (special_offers)
        SetMateril_GoblinShop(false);
    else
        SetStateGoblinShop();
}

void UIDeck_SlotRow_Item::SetStateGoblinShop(Click) {
    const int league = card()->ref_data()->unlock_league_ref_id;
    const Shared<CardItem> owned = userData().FindCard(card()->ref_id);
    // Reaching the unlock league is enough: for league 4, a best league of 4 makes the card
    // available, while 3 leaves it grey under the league's name. Level and count need an own copy
    // too, so an owned card out of reach shows no numbers.
    _available_card = bestLeagueId() >= league;
    const bool counted = _available_card && owned;
    setText(txt_unlock_level,
            _available_card ? uiText("CARD_INFO_NOT_FOUND_TITLE") : StringManager::GetLeagueName(league));
    setShown(txt_unlock_level, !counted);
    showAll(std::array{txt_count, level}, counted);
    if (counted) {
        setText(level, numberText(owned->card_growth_level()));
        setText(txt_count, copiesText(*owned));
    }
    SetMateril_GoblinShop(!_available_card);
}

void UIDeck_SlotRow_Item::SetMateril_GoblinShop(bool grayscale) {
    setFaceGray(grayscale);
    setGrayEach({cost, txt_count, selected_frame, new_noti}, grayscale);
    if (txt_unlock_level) txt_unlock_level->color = grayscale ? UIData::clr_over_castle_level() : Color();
    // A row can call this on slots that hold no card yet. The widgets are greyed anyway, but the
    // hero edge needs a card to look up.
    if (!card() || !ui_hero_edge) return;
    if (const auto edge = heroEdgeOf(card()->ref_id)) ui_hero_edge->ChangeFrameState(!grayscale, edge->level);
}

void UIDeck_SlotRow_Item::SetMateril_GoblinShop_Special(bool sell) {
    setFaceGray(!sell);
    // new_noti isn't in this list because it is shown only while the offer sells, when nothing is
    // grey.
    setGrayEach({cost, txt_count, selected_frame}, !sell);
    setShown(txt_unlock_level, !sell);
    setShown(new_noti, sell);
}

}  // namespace tarnhold
