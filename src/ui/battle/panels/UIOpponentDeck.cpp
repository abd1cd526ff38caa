/*
 * Shows what the player may know of the opponent: revealed cards, hero, name, level, mana and
 * grade. InitBattle binds the panel to a match and an opponent and fills it once. After that
 * onFrame redraws the deck when the watcher or the card deck reports a new revision, and the mana
 * about once a second. The slots are laid out afresh on a redraw, so _list_unlock_unit remembers
 * which cards have been seen and keeps the reveal animation from repeating.
 */
#include "ui/battle/panels/UIOpponentDeck.h"

#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/panels/UIOpponentDeckSlot_Hero.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/widgets/FlowText.h"

namespace tarnhold {

// ---- a slot

void UIOpponentDeckSlot::onCreated() {
    // Puts the slot back to blank: no card, icon hidden, and the level's backing fully transparent
    // until RefreshLevelInfo decides.
    _match_client = nullptr;
    _card = nullptr;
    _level = _rarity = 0;
    _is_locked = false;
    hideEach(icon, img_card_frame, effect);
    for (const Ref<Component> part : {Ref<Component>(bg), Ref<Component>(txt_evel), Ref<Component>(base_icon)})
        setShown(part, true);
    icon->color = {};
    base_icon->color = {1, 1, 1, 0};
    txt_evel->text = txt_unlock_sec->text = "";
    node()->get<Animator>()->setEnabled(true);
}

void UIOpponentDeckSlot::Setup(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) {
    _match_client = match_client;
    _card = card;
    match_client->getCardHelper()->getIconSpriteReal(*card, whileAlive(this, [this, card](Shared<Sprite> picture) {
        // The picture may come after the slot was reset or given another card; it is then dropped.
        if (_match_client && _card == card)
            Setup(std::move(picture), card->getLevel(), card->getRealRefActor()->rarity);
    }));
    if (img_cooltime_gauge) img_cooltime_gauge->fill_amount = 0;
    RefreshUnlockTime();
}

void UIOpponentDeckSlot::Setup(Shared<Sprite> picture, int level, int rarity) {
    // The frame goes with the unknown picture and is hidden for a real card.
    setShown(img_card_frame, picture == UIMatchStatus2::instance()->opponent_deck->sprite_unknown);
    into(icon)(std::move(picture));
    _level = level;
    _rarity = rarity;
    // Wipes a lock text written before the picture came; while the card is locked, onFrame writes
    // it again.
    txt_unlock_sec->text.clear();
    RefreshLevelInfo();
    if (node()->activeInScene()) start(this, checkPosition());
}

// An animation that was cut short must not leave the card askew.
Routine UIOpponentDeckSlot::checkPosition() {
    const Ref<Animator> animator = node()->get<Animator>();
    animator->setEnabled(true);
    co_await Seconds{2};
    // At the origin the animation has ended well and nothing is touched. Otherwise the animator is
    // switched off first, or it could move the icon again after the reset.
    if (icon->node()->position() == Float3{}) co_return;
    animator->setEnabled(false);
    icon->node()->resetPlacement();
}

void UIOpponentDeckSlot::RefreshLevelInfo() {
    using namespace GameConst::MatchType;
    if (!_match_client) return;
    const bool shown = showsEnemyLevels() && isAnyOf(_match_client->getMatchType(), {ranked, training, co_op_pve});
    base_icon->color = {1, 1, 1, shown ? 1.0f : 0.0f};
    txt_evel->text = shown ? StringManager::GetActorGrowthLevel(_rarity, _level, 11) : "";
}

void UIOpponentDeckSlot::RefreshUnlockTime() {
    if (!_match_client || !_card) return;
    _is_locked = _card->isLock();
    icon->color = {1, 1, 1, _is_locked ? 0.5f : 1.0f};
    // A lock by time shows the time that remains; another lock shows the number of its condition;
    // an unlocked card shows nothing.
    if (_card->isLock_Time())
        txt_unlock_sec->text = grouped(FrameTime::FrameToTime(_card->getUnlockRemainFrame()));
    else
        txt_unlock_sec->text = _is_locked ? std::to_string(_card->getModeLockCondition()) : "";
}

void UIOpponentDeckSlot::RefreshCooltime() {
    const auto* const spell = dynamic_cast<const LogicMatchCard_Spell*>(_card.get());
    if (!spell) return;
    // Asking for a cooldown above 0 also guards the division below. With 45 of 180 frames left the
    // gauge stands at 0.25.
    const bool waits = !spell->CanUse() && spell->getCoolTime() > 0;
    const int frames = spell->getRemainCoolTime();
    txt_unlock_sec->text = waits ? grouped(FrameTime::FrameToTime(frames)) : "";
    if (img_cooltime_gauge)
        img_cooltime_gauge->fill_amount =
            waits ? static_cast<float>(frames) / static_cast<float>(spell->getCoolTime()) : 0;
}

void UIOpponentDeckSlot::onFrame() {
    // Asked each frame while locked. The call that finds the card unlocked clears the text and the
    // dimming, and with _is_locked false the asking stops.
    if (_is_locked) RefreshUnlockTime();
}

void UIOpponentDeckSlot::OnAnimationProcess(int index) {
    if (index != 1) return;
    // showCard leaves a new card's icon hidden when it fires "unlock", and this step brings it up.
    setShown(icon, true);
    effect->setActive(true);
}

// ---- the panel

void UIOpponentDeck::InitSingleton() {
    setShown(icon_source, false);
}

void UIOpponentDeck::InitBattle(Ref<MatchClient> match_client, LogicMatchBrain& opponent) {
    _match_client = match_client;
    // Kept as plain pointers, so the opponent and its team's watcher must outlive the use of this
    // panel.
    _brain = &opponent;
    _deck_watcher = &opponent.getMatchRoom().getTeam(opponent.getTeamType()).getDeckWatcher();
    const bool is_team = match_client->getMatchType() == GameConst::MatchType::team_3v3;
    config_deck_count = is_team ? 4 : RefMatchConfig::GetValueInt(Const::MatchConfig_DeckCount);

    random_hero = opponent.getUserData()->random_hero;
    // A random hero stays hidden even though the card is known here; onFrame puts it in once it is
    // revealed.
    if (random_hero || !opponent.getHeroCard())
        hero_slot->SetupRandom();
    else
        hero_slot->Setup(match_client, opponent.getHeroCard());

    _list_unlock_unit.clear();
    // Takes the present revisions before the first draw, so that onFrame does not draw the same
    // state again.
    takeDeckRevisions();
    UpdateDeck();
    RefreshOpponentName();
    RefreshMana();
    SetupUserGrade();
}

void UIOpponentDeck::onFrame() {
    if (!_match_client) return;
    if (takeDeckRevisions()) {
        UpdateDeck();
        if (random_hero && isRevealed(_brain->getHeroCard())) hero_slot->Setup(_match_client, _brain->getHeroCard());
    }
    if (engine::now() > next_refresh_mana) RefreshMana();
}

bool UIOpponentDeck::takeDeckRevisions() {
    return takeRevisions(
        {{revision, _deck_watcher->getRevision()}, {_view_revision, _brain->getCardDeck().getViewRevision()}});
}

void UIOpponentDeck::UpdateDeck() {
    icon_list.clear();
    auto cards = _brain->getCardDeck().getViewCards();
    cards.resize(std::min<std::size_t>(cards.size(), config_deck_count));
    // The last revealed position tells which hidden slots must be filled. With 0 and 3 revealed,
    // last is 3, so 1 and 2 get the empty picture and 4 onward stay blank. With nothing revealed
    // last is 0, and no slot is below it.
    std::size_t last = 0;
    for (std::size_t i = 0; i < cards.size(); ++i)
        if (isRevealed(cards[i])) last = i;

    for (std::size_t i = 0; i < cards.size(); ++i) {
        const auto slot = icon_list.add(icon_source, tr_item_root ? tr_item_root : node());
        if (isRevealed(cards[i])) {
            showCard(slot, cards[i]);
        } else if (cards[i] && i < last) {  // slots fill from the left, so this one holds something
            setShown(slot->icon, true);
            _match_client->getCardHelper()->getIconSpriteEmpty(into(slot->icon));
            fire(slot->node()->get<Animator>(), "unlock");
        }
    }
}

void UIOpponentDeck::showCard(Ref<UIOpponentDeckSlot> slot, const Shared<LogicMatchCard>& card) {
    setShown(slot->bg, false);
    slot->Setup(_match_client, card);
    // Inserted before the scene is asked about, so a card first met while the panel is hidden
    // counts as seen and gets no animation later.
    const bool is_new = _list_unlock_unit.insert(card->getRefId()).second;
    if (is_new && slot->node()->activeInScene())
        fire(slot->node()->get<Animator>(), "unlock");
    else
        setShown(slot->icon, true);
}

bool UIOpponentDeck::isRevealed(const Shared<LogicMatchCard>& card) const {
    // A null card counts as not revealed, so callers may pass one.
    return card && _deck_watcher->isRevealed(_brain->getMemberID(), card->getRefId());
}

void UIOpponentDeck::RefreshOpponentName() {
    using namespace GameConst::MatchType;
    if (!_match_client) return;
    const BattleUserData& user = *_brain->getUserData();
    const bool with_level = showsEnemyLevels() && isAnyOf(_match_client->getMatchType(), {ranked, training, tutorial});
    // A layout without a level text of its own carries the level inside the name.
    if (with_level && !txt_level) {
        txt_opponent_name->text = nameWithLevel(user);
        return;
    }
    setShown(tr_level_root, with_level);
    if (txt_level) txt_level->text = with_level ? std::to_string(user.castle_level) : "";
    txt_opponent_name->text = engine::literal(user.name);
    if (const auto flow = txt_opponent_name->node()->get<FlowText>()) flow->CheckText();
}

void UIOpponentDeck::RefreshLevelInfo() {
    for (const auto& slot : icon_list) slot->RefreshLevelInfo();
    hero_slot->RefreshLevelInfo();
}

void UIOpponentDeck::RefreshMana() {
    if (txt_mana) txt_mana->text = grouped(_brain->getMana().toFloat());
    // Counted from this refresh, so a call from elsewhere also puts off the next one.
    next_refresh_mana = engine::now() + 1;
}

void UIOpponentDeck::SetupUserGrade() {
    if (tr_grade_root) tr_grade_root->setActive(showUserGrade(*_brain, icon_user_grade, txt_user_grade));
}

}  // namespace tarnhold
