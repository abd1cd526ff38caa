/*
 * Fills a small card from a match card or from a bare actor reference. Both ways end in show,
 * which sets the legend effect and the level's number and makes the node visible.
 */
#include "ui/battle/hand/UICoopCard.h"

#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICoopCard::setup(const Shared<LogicMatchCard>& card) {
    // An empty card leaves the former picture and visibility untouched.
    if (!card) return;
    if (const auto helper = UIMatchStatus2::instance()->getMatchCardHelper())
        helper->getIconSprite(*card, into(img_icon));
    // The other setup hides the text at level 0, so a reused item has to turn it on again.
    setShown(txt_level, true);
    show(*card->getRefActor(), card->getGrowthLevel());
}

void UICoopCard::setup(const RefActor& ref_actor, int level) {
    setSprite(img_icon, ref_actor.icon);
    setShown(img_level_base, level > 0);
    setShown(txt_level, level > 0);
    show(ref_actor, level);
}

void UICoopCard::show(const RefActor& ref_actor, int level) {
    setShown(obj_legend_effect, ref_actor.rarity == GameConst::RefActor::Rarity::legend);
    txt_level->text = numberText(level);
    setShown(node(), true);
}

void UICoopCard::setItemSize(float size_x, float size_y) {
    le_card->preferred = le_card->min = {size_x, size_y};
    // getItemSize reads the icon, so its size has to follow the layout's.
    img_icon->node()->setSize({size_x, size_y});
}

Float2 UICoopCard::getItemSize() const {
    return img_icon->node()->size();
}

void UICoopCard::activeScaleAni() {
    fire(animator_card, "scale");
}

}  // namespace tarnhold
