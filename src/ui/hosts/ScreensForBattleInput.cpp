/*
 * Puts the battle screens behind BattleHud, through which the match client reads and steers the
 * hand, the card drag, the skill target and the status displays. Selections go back as Item values
 * built from the slots of the deck, so that the client never handles a slot itself. A drag or a
 * skill target is set up with its match client first, then moved and shown or hidden by further
 * calls. No state is kept here; it lives in the screens.
 */
#include "match/client/BattleHud.h"

#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/field/UITownHallHit.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/hand/UICardDrag.h"
#include "ui/battle/hand/UIHeroSkillTarget.h"
#include "ui/battle/panels/UIMatchEmotion.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/slots/UICardDeck_Item_FocusMap.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/framework/Kit.h"
#include "ui/hosts/Hosts.h"
#include "ui/tutorial/director/UITargetLock.h"

namespace tarnhold {

namespace {

class ScreensForBattleInput : public BattleHud {
    Ref<Node> battleScreen() override { return UIBattle::instance()->node(); }

    std::optional<Item> item_cur_selected() override { return itemOf(hand().item_cur_selected()); }
    std::optional<Item> findRayCastHit(const std::vector<engine::Hit>& hits) override {
        return itemOf(hand().findRayCastHit(hits));
    }
    bool showMineEffect() override { return hand().showMineEffect(); }
    bool getUpdateLockDeckState() override { return hand().getUpdateLockDeckState(); }
    void refreshSelectItemState() override { hand().refreshSelectItemState(); }
    void StartAttentionEffect(int slot) override { hand().StartAttentionEffect(slot); }
    void onTownHallUpgradeStart(int tier) override { hand().onTownHallUpgradeStart(tier); }
    void PlayUIAnimation_CardDeck(int step) override { hand().PlayUIAnimation(step); }

    void PlayUIAnimation_MatchStatus(int step) override { UIMatchStatus2::instance()->PlayUIAnimation(step); }
    void moveManaCoop(int amount) override { UIPlayerStatus2::instance()->moveManaCoop(amount); }
    void replayReady() override { UIReplay2::instance()->replayReady(); }
    void OnHit() override { UITownHallHit::instance()->OnHit(); }

    bool use_emotion() override { return UIMatchEmotion::instance()->use_emotion; }
    void HideEmotion(int member_id) override { UIMatchEmotion::instance()->HideEmotion(member_id); }

    // The shown check comes first, so a closed lock screen answers false without its IsLock being
    // asked.
    bool IsLock() override { return UITargetLock::isShown() && UITargetLock::instance()->IsLock(); }
    void UpdateRayCast(bool active) override { UITargetLock::instance()->UpdateRayCast(active); }

    void setupCardDrag(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card) override {
        UIBattle::instance()->card_drag->Setup(match_client, card);
    }
    void moveCardDrag(Float2 screen_point) override { UIBattle::instance()->card_drag->UpdatePosition(screen_point); }
    void showCardDrag(bool shown) override { setShown(UIBattle::instance()->card_drag, shown); }

    void setupSkillTarget(Ref<MatchClient> match_client, Ptr<LogicHero> hero, Float2 field_pos) override {
        skillTarget().Setup(match_client, hero, field_pos, UIHeroSkillTarget::TargetType::Normal);
    }
    // Makes the target visible as well as moving it. The position is set first, so that the target
    // does not appear for a moment where it last stood.
    void moveSkillTarget(Float2 field_pos) override {
        skillTarget().UpdatePosition(field_pos, 0);
        setShown(skillTarget().node(), true);
    }
    void hideSkillTarget() override { skillTarget().Hide(); }

    static UICardDeck2& hand() { return *UICardDeck2::instance(); }
    static UIHeroSkillTarget& skillTarget() { return *UIBattle::instance()->hero_skill_target; }

    // An empty place is none.
    static std::optional<Item> itemOf(Ref<UICardDeck_ItemBase> slot) {
        // Both a missing slot and a slot without a card give an empty optional, so an Item that is
        // returned has a card.
        if (!slot || !slot->card()) return {};
        // The kind keeps its default for an ordinary card, whose two skill fields stay empty. Only
        // the branches below change that.
        Item item{.card = slot->card(), .skill = {}, .current_skill = {}, .interactable = slot->IsInteractable()};
        if (const auto skill = slot.as<UICardDeck_Item_HeroSkill>()) {
            item.kind = Item::Kind::hero_skill;
            item.skill = skill->skill();
            item.current_skill = skill->current_skill();
            // Filled for hero skills only, and taken from the one shared tooltip, not from the
            // slot.
            item.was_read = UICardDeck_Item_Tooltip::instance()->wasRead();
        } else if (const auto focus = slot.as<UICardDeck_Item_FocusMap>()) {
            item.kind = Item::Kind::focus_map;
            // A focus map has a single skill, so it goes into both fields and a caller may read
            // either one.
            item.skill = item.current_skill = focus->skill();
        }
        return item;
    }
};

}  // namespace

// Two registrations are needed: the hud takes an object, which is static so that its address stays
// valid, while field overlays are made through a function of their own and do not pass through
// BattleHud.
void ui::answerBattleInput() {
    static ScreensForBattleInput screens;
    setBattleHud(&screens);
    FieldOverlay::setMaker(UIFieldOverlay::makeFor);
}

}  // namespace tarnhold
