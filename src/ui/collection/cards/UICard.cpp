/*
 * Fills the face of a card from a CardItem or a bare row, greys it by ownership or league, and
 * slides it along in a showcase. Everything shown is read through refActor(), so cardItem is the
 * state that the methods share. Setup has to come first: it provides that card and also stops a
 * showcase, so SetShowcaseType belongs after it. From then on onFrame moves the card.
 */
#include "ui/collection/cards/UICard.h"

#include "refdata/text/LocalText.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/league/ranking/UIRanking2.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {

using namespace collection;

void UICard::Setup(const Shared<CardItem>& card, bool bForLeagueInfo) {
    // Set before the call below, which would otherwise keep an earlier card or make one for
    // display.
    cardItem = card;
    Setup(card->ref_data(), bForLeagueInfo);
}

void UICard::Setup(const Row<RefActor>& actor, bool bForLeagueInfo) {
    _showcase_type = 0;
    if (!cardItem) cardItem = displayCard(actor, 0);
    // Read from cardItem and not from `actor`: while a card is held, a different row passed in
    // changes nothing on the face.
    const Row<RefActor> shown = refActor();

    // Rarities count from 1 here and the frames from 0.
    Icons::GetCardFrame(shown->rarity - 1, into(rarity_frame));
    // Only rarities above unique get a board of their own; the others share board 0.
    Icons::GetCardInfoNameBoard(shown->rarity > Rarity::unique ? shown->rarity - 1 : 0, into(rarity_ribbon));
    setSprite(icon, shown->icon);
    Icons::GetUnitType(shown, shownIfFound(icon_attack_type));
    setText(txt_name, shown->GetName());
    setText(txt_training_cost, numberText(shown->training_cost));
    showText(txt_level, "");
    setShown(txt_lockReason, false);

    _bforleagueinfo = bForLeagueInfo;
    if (bForLeagueInfo) RefreshLeagueState(true);
    if (ui_hero_edge) ui_hero_edge->Setup(shown->rarity == Rarity::hero ? heroEdgeOf(shown->id) : nullptr);
}

void UICard::SetupChallengeSelect(const Row<RefActor>& actor, bool bForLeagueInfo) {
    Setup(actor, bForLeagueInfo);
    setShown(tr_training_cost_root, true);
    const int limit = refActor()->max_count;
    // A limit of 0 hides the whole block, so no "0" is shown as a maximum.
    setShown(tr_max_count_root, limit > 0);
    setText(txt_max_count, numberText(limit));
}

Row<RefActor> UICard::refActor() const {
    return cardItem ? cardItem->ref_data() : nullptr;
}

void UICard::RefreshLeagueState(bool check_league) {
    const bool ahead = check_league && !hasReachedLeagueOf(*refActor());
    setImagesBelow(node(), ahead ? Const::Material_Grayscale_Bright : nullptr);
}

void UICard::UpdateState() {
    const bool owned = isOwned(*cardItem);
    setGray(node(), !owned);
    // Must follow the line above, which greys the whole card; this takes the reason out again.
    setGrayEach({txt_lockReason}, false);
    setShown(txt_level, owned);
    setShown(txt_lockReason, !owned);
    if (owned) return setText(txt_level, levelText(cardItem->level));
    const Row<RefActor> actor = refActor();
    setText(txt_lockReason, hasReachedLeagueOf(*actor) ? uiText("CARD_INFO_NOT_FOUND_TITLE")
                                                       : StringManager::GetLeagueName(actor->unlock_league_ref_id));
}

void UICard::SetShowcaseType(int cur_num, int total_count) {
    _showcase_type = total_count > 1 ? 1 : 0;
    _reset_pos = {};
    if (_showcase_type == 0) return;
    const Float2 step{node()->size().x, 0};
    // With a width of 200 and three cards, they start at 0, 200 and 400. Each runs to -200 and
    // starts again at 400, a way of three widths, so the row closes without a gap.
    _reset_pos = step * (total_count - 1);
    _target_move = step * -1;
    _cur_move = step * cur_num;
    node()->setAnchoredPosition(_cur_move);
}

void UICard::onFrame() {
    if (_showcase_type == 0) return;
    _cur_move = moveTowards(_cur_move, _target_move, scroll_disp * engine::delta());
    // moveTowards stops at the target, so the card lands on it exactly before it jumps to the
    // right end.
    if (_cur_move.x <= _target_move.x) _cur_move = _reset_pos;
    node()->setAnchoredPosition(_cur_move);
}

void UICard::OnHeroEdge() {
    if (ui_hero_edge) ui_hero_edge->OnEdgeAnimation();
}

void UICard::OnBtnShowCardInfo() {
    const Row<RefActor> actor = refActor();
    if (!actor) return;
    // A new card at level 1 and not cardItem itself, so the window shows neither the player's
    // level nor copies.
    UICardInfo::instance()->Show(displayCard(actor, 1, CardState::normal));
    if (_bforleagueinfo) UIRanking2::instance()->PushTurnOn();
}

}  // namespace tarnhold
