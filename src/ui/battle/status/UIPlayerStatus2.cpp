/*
 * Shows the player's own state in a match: mana, population, tier, castle health and, in co-op,
 * the partner's deck. PrepareBattle hides everything, resets what was last seen and lets the match
 * type choose the visible parts and the mana text. From then on onFrame compares revisions and
 * redraws what has changed. While mana icons fly the counter is locked, and their arrival, whether
 * they started here or in UIMatchStatus_CoopReward, releases it through completeMoveRewardMana.
 */
#include "ui/battle/status/UIPlayerStatus2.h"

#include "core/util/Util.h"
#include "engine/input/Input.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIUserDeck.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"

namespace tarnhold {
namespace {

// The limit is smaller, so that nobody reads both as one number.
void sizePopulation(const std::array<Ref<Text>, 2>& count_and_limit, int limit) {
    count_and_limit[0]->size = limit > 99 ? 18 : 20;
    count_and_limit[1]->size = limit > 99 ? 13 : 15;
}

}  // namespace

void UIPlayerStatus2::PrepareBattle(Ptr<MatchClient> match_client) {
    _hideAllUI();
    UISingletonBattle::PrepareBattle(match_client);
    _lock_mana_update = false;
    // Values that count as not yet seen, so that the first frame fills in the panel.
    _castle_tier = _castle_revision = _brain_revision = _population_revision = -1;
    // A population limit of 0 tells updatePopulation that none has been written yet.
    _player_mana = _current_population_max = 0;
    _player_brain = &match_client->getPlayerBrain();

    const Ref<Text> txt_mana = setupLayout();
    txt_mana->text = "0";
    _nc_mana = NumberCount::of(txt_mana);
    arr_tr_basic_child[child_grade]->setActive(showUserGrade(*_player_brain, img_user_grade, txt_user_grade));
}

void UIPlayerStatus2::_hideAllUI() {
    showAll(arr_tr_ui_root, false);
    showAll(arr_tr_basic_child, false);
    hideEach(tr_mode_base, txt_mana_name, tr_coop_team, tr_coop_mana_max);
}

// Shows the parts that belong to the match type and returns the text in which that layout counts
// mana. It relies on _hideAllUI having run, since most cases only switch parts on.
Ref<Text> UIPlayerStatus2::setupLayout() {
    using namespace GameConst::MatchType;
    const int type = getMatchType();
    showAll(arr_tr_ui_root, true);
    // Has to follow showAll, which would show this root again even without a valid hero.
    if (type == single_mode) arr_tr_ui_root[3]->setActive(UICardDeck2::instance()->item_hero->is_valid_hero());
    tr_mode_base->setActive(type == challenge || type == co_op_pve);
    setShown(txt_mana_name, type == challenge || type == co_op_pve);
    switch (type) {
        case challenge:
            showParts(arr_tr_basic_child, {0, child_castle, 5});
            return txt_mana_basic;
        case single_mode:
        case guild_raid:
            showParts(arr_tr_basic_child, {5, 6});
            return txt_single_mana_basic;
        case team_3v3:
            return txt_mana_team;
        case co_op_pve:
            showParts(arr_tr_basic_child, {5});
            showPartner();
            return txt_mana_coop;
        default:
            showParts(arr_tr_basic_child, {0, child_population, 2, 5});
            return txt_mana_basic;
    }
}

void UIPlayerStatus2::showPartner() {
    tr_coop_team->setActive(true);
    // The team's brains include the player's own, which is passed over to leave the partner's.
    for (const auto& brain : getLogicMatchRoom()->getBrains(_player_brain->getTeamType()))
        if (brain != _player_brain) coop_team_deck->initBattle(getMatchClient(), *brain);
}

void UIPlayerStatus2::onFrame() {
    if (!getMatchClient()) return;
    // This isn't takeRevision, because a locked counter must not use up the revision. The numbers
    // stay unequal, updateBrain runs again each frame, and the first one after the release catches
    // up.
    if (_player_brain->getRevision() != _brain_revision) updateBrain();
    if (takeRevision(_population_revision, _player_brain->getCardDeck().getRevision())) updatePopulation();
    if (arr_tr_basic_child[child_castle]->active()) updateCastle();
}

void UIPlayerStatus2::updateBrain() {
    const bool is_coop = getMatchType() == GameConst::MatchType::co_op_pve;
    if (!_lock_mana_update) {
        _brain_revision = _player_brain->getRevision();
        const int mana = _player_brain->getMana().toInt();
        // Puts the new mana in the field and passes the old one on, so the counter runs from the
        // old value to the new.
        _nc_mana->StartCount(std::exchange(_player_mana, mana), mana, "{0}", "N0");
        img_mana_fill->fill_amount = _player_brain->getMana().toFloat() / _player_brain->getManaMax().toFloat();
        if (is_coop) tr_coop_mana_max->setActive(mana >= _player_brain->getManaMax().toInt());
    }
    // Stands outside the lock, so flying mana doesn't delay it. At the start the tier goes from -1
    // to 1 and nothing plays; going from 1 to 2 does. The tier is stored in co-op too, only
    // without the animation.
    if (takeRevision(_castle_tier, _player_brain->getTier()) && _castle_tier > 1 && !is_coop)
        fire(animator_tier, "tier_up");
}

void UIPlayerStatus2::updatePopulation() {
    const LogicMatchCardDeck& deck = _player_brain->getCardDeck();
    const int count = deck.getPopulation().toInt(), limit = deck.getPopulationMax().toInt();
    const int limit_before = std::exchange(_current_population_max, limit);
    // Layouts without the basic population, such as co-op and the challenge, write count and limit
    // to the other pair of texts and need no animation.
    if (!arr_tr_basic_child[child_population]->active()) {
        txt_population_coop[0]->text = std::to_string(count);
        sizePopulation(txt_population_coop, limit);
        txt_population_coop[1]->text = limit > 999 ? "" : formatText("/{0}", limit);  // the challenge has none to reach
        return;
    }
    txt_population_basic[0]->text = formatText("{0}<size=15><color=#ADADADFF>/</color></size>", count);
    sizePopulation(txt_population_basic, limit);
    setShown(txt_population_max_desc, limit >= _player_brain->getMaxPopulation().toInt());
    // The first limit is written at once, as there is no increase to animate.
    if (limit_before == 0)
        refreshPopulation();
    else if (limit_before != limit)  // the hand's animation writes the new limit when it is ready
        fire(UICardDeck2::instance()->animator_card_deck, "increase_pop");
}

void UIPlayerStatus2::refreshPopulation() {
    if (getMatchClient())
        txt_population_basic[1]->text = std::to_string(_player_brain->getCardDeck().getPopulationMax().toInt());
}

void UIPlayerStatus2::updateCastle() {
    const Ptr<LogicTownHall> castle = _player_brain->getTownHallActor();
    // Without a castle the revision isn't taken, so its health is drawn as soon as one exists.
    if (castle && takeRevision(_castle_revision, castle->getRevision()))
        showCastleHealth(*castle, txt_mode_castle_hp, slider_castle_hp);
}

void UIPlayerStatus2::onHitCastle() {
    fire(animator_hit_castle, "hit_castle");
}

// Sends up to ten icons from the source image to the mana counter, however much mana was gained,
// and holds the counter until one arrives.
void UIPlayerStatus2::moveManaCoop(int move_count) {
    constexpr int most_icons = 10;
    if (move_count < 1 || !active()) return;  // nothing would arrive to release the counter
    setLockUpdateMana(true);
    start(this, flyMana(std::min(move_count, most_icons)));
}

Routine UIPlayerStatus2::flyMana(int count) {
    for (int i = 0; i < count; ++i) {
        // These parameters belong to UIBattle and are shared, so they are filled in anew for each
        // icon: others may have changed them during the pause of a frame. The assignment also
        // returns the members not named here to their defaults.
        UIMoveToObj::MovetoParam& param = UIBattle::instance()->battle_move_param;
        param = {.obj_base = img_move_mana->node(),
                 .dest_tr = img_mana_coop->node(),
                 .callback_obj = node(),
                 .callback_name = "completeMoveRewardMana",
                 .speed = 1.5f,
                 .gravity_x = Util::RangeRandom(-10, 10),
                 .scale_pivot = 0.5f,
                 .block_scaleing = true};
        param.CreateMoveFader()->StartMove();
        co_await NextFrame{};
    }
}

// Runs for each icon that arrives. The first already frees the counter, which then takes the whole
// new mana at the next update; later ones repeat the sound and the effect.
void UIPlayerStatus2::completeMoveRewardMana() {
    setLockUpdateMana(false);
    playHudSound("pve_get_mana", node());
    UICardDeck2::instance()->item_btn_ability->onActiveEffectBase();
}

void UIPlayerStatus2::OnClickEmotion() {
    if (engine::pointer().second) return;
    if (UIEmotionBoard::isShown()) return UIEmotionBoard::instance()->Hide();
    // The game menu is closed first, so that it and the emotion board aren't open together.
    hideIfShown<UIBattleGameMenu>();
    UIEmotionBoard::instance()->Show();
}

// Blocks the button for one second; the delayed call by name is what enables it again.
void UIPlayerStatus2::SetActivatgeEmotionBtn() {
    btn_emotion->interactable = false;
    engine::after(this, 1, "_SetActivateEmotionBtn");
}

void UIPlayerStatus2::_SetActivateEmotionBtn() {
    btn_emotion->interactable = true;
}

}  // namespace tarnhold
