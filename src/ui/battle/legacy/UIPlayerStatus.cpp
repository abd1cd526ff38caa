/*
 * Keeps the player's mana, population, castle tier and grade on screen during a battle and handles
 * the record-option and emotion buttons. PrepareBattle stores the brain that the update methods
 * read, so it has to run before they do. From then on onFrame compares remembered revision numbers
 * with those of the brain and its card deck and rewrites texts only after a change. Team matches
 * write to their own text fields, which is why the update methods branch on isTeamMatch.
 */
#include "ui/battle/legacy/UIPlayerStatus.h"

#include "ui/battle/PanelKit.h"
#include "ui/battle/legacy/UICardDeck.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIRecord_Option.h"

namespace tarnhold {

void UIPlayerStatus::InitSingleton() {
    UISingletonBattle::InitSingleton();
    node()->setActive(false);
}

void UIPlayerStatus::PrepareBattle(Ptr<MatchClient> match_client) {
    UISingletonBattle::PrepareBattle(match_client);
    // With -1 remembered, the first frame of the match draws everything, whatever the previous
    // match left behind.
    brain_revision = populuation_revision = castle_tier = -1;
    _brain = &match_client->getPlayerBrain();
    setupLayout();
    const auto options = UIRecord_Option::instance();
    RecordOptionBtnEnabled(options->active_option ||
                           options->getShowOption_Index(UIRecord_Option::key_index_match_all));
    // Comes after _brain is set, because the grade is read from it.
    SetupUserGrade();
}

void UIPlayerStatus::setupLayout() {
    // Changes x only; the height laid out for the node stays.
    const auto moveTo = [](Ref<Node> part, float x) { part->setAnchoredPosition({x, part->anchoredPosition().y}); };
    const bool is_team = isTeamMatch();
    const bool is_alone = isAnyOf(getMatchType(), {GameConst::MatchType::challenge, GameConst::MatchType::single_mode});
    // Three layouts come out of this: a team match gives (-5.7, -116), a challenge or single-mode
    // match (0, -41.4), and the rest (-5.7, -41.4).
    rt_mana->setAnchoredPosition({is_alone ? 0 : -5.7f, is_team ? -116 : -41.4f});
    population_base->setActive(!is_alone && !is_team);
    txt_mana->node()->parent()->setActive(!is_team);
    setShown(img_base, !is_team);
    txt_popula_3v3->node()->parent()->setActive(is_team);

    moveTo(txt_mana->node(), 53.2f);
    moveTo(rt_status_root, 33.3f);
    moveTo(img_base->node(), -33.1f);
    img_base->node()->setWidth(120.77f);
}

void UIPlayerStatus::SetupUserGrade() {
    // Both pivots are hidden first, so a player without a grade shows neither.
    showAll(tr_user_grade_pivot, false);
    if (!showUserGrade(*_brain, icon_user_grade, txt_user_grade)) return;
    const Ref<Node> pivot = tr_user_grade_pivot[isTeamMatch() ? 1 : 0];
    pivot->setActive(true);
    icon_user_grade->node()->setParent(pivot);
    txt_user_grade->node()->setParent(pivot);
    // Best fit is switched off before measuring, so the text keeps its size and the node takes the
    // width the text asks for.
    txt_user_grade->best_fit = false;
    txt_user_grade->node()->setWidth(txt_user_grade->preferredWidth());
}

void UIPlayerStatus::onFrame() {
    if (!getMatchClient()) return;
    // A new tier is noticed only through the brain's revision, as updateBrain is where the tier is
    // compared.
    if (takeRevision(brain_revision, _brain->getRevision())) updateBrain();
    if (takeRevision(populuation_revision, _brain->getCardDeck().getRevision())) updatePopulation();
}

void UIPlayerStatus::updateBrain() {
    const int mana = toInt32(_brain->getMana().toFloat());
    // Counts from the figure last shown to the new one; exchange hands over the old value while
    // storing the new.
    NumberCount::of(isTeamMatch() ? txt_mana_3v3 : txt_mana)->StartCount(std::exchange(_mana, mana), mana, "{0}", "N0");
    setShown(txt_boost, false);
    if (!takeRevision(castle_tier, _brain->getTier())) return;
    if (castle_tier > 1) {
        // The old frame must be copied before base_tier gets its new sprite below. Going from tier
        // 1 to 2, base_tier_before receives the first frame and base_tier then takes
        // frame_tier[1].
        base_tier_before->sprite = base_tier->sprite;
        fire(animator_tier, "tier_up");
    }
    txt_tier->text = uiText("BAR_CASTLE_TIER", castle_tier);
    txt_tier->color = UIData::getPlayer_Status_Tier(castle_tier - 1);
    // Tiers start at 1 and the frames at 0; at() throws for a tier outside 1 to 3.
    base_tier->sprite = frame_tier.at(castle_tier - 1);
}

void UIPlayerStatus::updatePopulation() {
    const IntFloat limit = _brain->getCardDeck().getPopulationMax();
    // Three digits need smaller type: a limit of 99 keeps size 26, while 100 drops to 20, or from
    // 18 to 14 in team matches.
    const bool is_long = toInt32(limit.toFloat()) > 99;
    if (isTeamMatch()) {
        txt_popula_3v3->text = getPopulationTextValue() + "<size=10><color=#ADADADFF>/</color></size>";
        txt_popula_3v3->size = is_long ? 14 : 18;
        txt_popula_3v3_max->text = getPopulationMaxTextValue();
        txt_popula_3v3_max->size = 10;
        return;
    }
    txt_population->text = getPopulationTextValue() + "<color=#ADADADFF>/</color>";
    txt_population->size = txt_population_max_count->size = is_long ? 20 : 26;
    setShown(txt_population_max, limit >= _brain->getMaxPopulation());
    // A zero limit means none has been drawn yet, so the number is written at once. Later changes
    // only start the animation here; the number on screen stays until RefreshPopuluation is
    // called.
    const IntFloat limit_before = std::exchange(cur_populuation_max, limit);
    if (limit_before == IntFloat())
        RefreshPopuluation();
    else if (limit_before != limit)
        fire(UICardDeck::instance()->node()->get<Animator>(), "increase_pop");
}

void UIPlayerStatus::RefreshPopuluation() {
    // Can be called from outside the class, so it checks for a match before the brain is read.
    if (getMatchClient()) txt_population_max_count->text = getPopulationMaxTextValue();
}

void UIPlayerStatus::RecordOptionBtnEnabled(bool enabled) {
    if (btn_record_mode) btn_record_mode->setEnabled(enabled);
}

void UIPlayerStatus::OnBtnRecordOption() {
    if (const auto options = UIRecord_Option::instance()) options->Show();
}

void UIPlayerStatus::OnClickEmotion() {
    if (UIEmotionBoard::isShown()) {
        SoundControl::PlayUISound(Const::UISound_Default_Touch03);
        return closeAnewIfShown<UIEmotionBoard>();
    }
    // The game menu is put away first, so the two panels aren't open together.
    hideIfShown<UIBattleGameMenu>();
    UIEmotionBoard::instance()->Show();
}

void UIPlayerStatus::SetActivatgeEmotionBtn() {
    btn_emotion->interactable = false;
    // The method is called by its name, so renaming it means changing this string and the CALLS
    // list as well.
    engine::after(this, 1, "_SetActivateEmotionBtn");
}

void UIPlayerStatus::_SetActivateEmotionBtn() {
    btn_emotion->interactable = true;
}

std::string UIPlayerStatus::getPopulationTextValue() const {
    const float population = _brain->getCardDeck().getPopulation().toFloat();
    // Whole numbers lose their decimal: 12 gives "12" and 12.5 gives "12.5".
    return numberText(population, population == std::floor(population) ? "F0" : "F1");
}

std::string UIPlayerStatus::getPopulationMaxTextValue() const {
    return numberText(_brain->getCardDeck().getPopulationMax().toFloat(), "F0");
}

bool UIPlayerStatus::isTeamMatch() const {
    return getMatchType() == GameConst::MatchType::team_3v3;
}

}  // namespace tarnhold
