/*
 * Shows a story as a page that unrolls in step with an animation. Setup_text has to come first: it
 * picks the story type and the texts, from which Show then derives the sizes and the animation.
 * Show leaves the page rolled up, and the animation's cues, arriving in OnAnimationProcess, change
 * portraits and open first the frame and then the text. Both ways of closing pass through
 * endStory, which removes the portrait and brings the menu music back.
 */
#include "ui/modes/practice/UIStoryPage.h"

#include <algorithm>

#include "core/constants/PresentationConst.h"
#include "refdata/lobby/RefHonor.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/modes/ModeKit.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

namespace {

constexpr int story_portrait_placement = 4;

// Starts from the present height. A tween still running on the part is cancelled first, or the two
// would set its height in turn.
void unroll(Ref<Node> part, float height, double seconds, std::function<void()> done) {
    engine::cancelTweens(part);
    tween(
        part, part->size().y, height, seconds, engine::Ease::quadOut, [part](float now) { part->setHeight(now); },
        std::move(done));
}

}  // namespace

void UIStoryPage::InitSingleton() {
    UIWindow::InitSingleton();
    _dynamic_size = CorrectAspectRatio::checkAspectRatio();
    // The resting heights are kept because SetupSizeY adds its lift to them; adding to the current
    // position would push the parts higher at each Show.
    std::ranges::transform(liftedParts(), _initial_heights.begin(),
                           [](Ref<Node> part) { return part->anchoredPosition().y; });
    _base_product_size = base_init_size_y;
}

void UIStoryPage::Setup_text(std::string title, std::string contents, int hero_ref_id) {
    // The hero id doubles as a selector: 1 is the opening, 500 and -1 are a challenge, and any
    // other id is a map story.
    story_type = hero_ref_id == 1                          ? STORYTYPE::OPENING
                 : hero_ref_id == 500 || hero_ref_id == -1 ? STORYTYPE::CHALLENGE
                                                           : STORYTYPE::MAP;
    if (story_type == STORYTYPE::OPENING) {
        // One step before the start, so the first next_hero cue lands on entry 0, the hero already
        // prepared below.
        _current_opening_order_index = -1;
        showPortrait(arr_story_opening_hero_order.at(0));
    }
    // Hidden even for the opening, whose portrait is ready by now; the move_portrait cue reveals
    // it.
    setShown(portrait_root, false);
    setShown(title_root, false);
    txt_title->text = std::move(title);
    txt_contents->text = std::move(contents);
}

// Unlike the other overload, this shows title and portrait from the start.
void UIStoryPage::Setup_text(const RefHonorStoryMission& mission) {
    story_type = STORYTYPE::HERO;
    setShown(title_root, true);
    txt_title->text = StringManager::GetName(mission.hero_ref_id);
    txt_sub_title->text = StringManager::GetStoryMissionTitle(mission.ref_id);
    txt_contents->text = StringManager::GetStoryMissionContents(mission.ref_id);
    showPortrait(mission.hero_ref_id);
    setShown(portrait_root, true);
}

void UIStoryPage::Show() {
    background->SnapScreen();
    setShown(font_button_root, false);
    UIBase::Show();
    // Without dynamic sizing the frame keeps its height and the text area takes one of two fixed
    // ones, 50 less when a subtitle is there.
    if (_dynamic_size)
        SetupSizeY();
    else
        _info_root_product_size = txt_sub_title->active() ? 309 : 359;
    // Both parts start nearly closed; the unroll cues open them to the heights worked out above.
    rt_view_base->setHeight(40);
    rt_info_root->setHeight(15);
    // A trigger left from an earlier showing could otherwise start the moves before their cue.
    animator->resetTrigger("heromove");
    animator->resetTrigger("mapmove");

    const bool opening = story_type == STORYTYPE::OPENING;
    setShown(img_world_base, opening);
    setShown(img_base, !opening);
    fire(animator, opening ? "showopening" : story_type == STORYTYPE::HERO ? "showhero" : "showdefault");
    if (opening) SoundControl::PlayBGM_Battle(opening_sound_start_time);
    SoundControl::PlayUISound(Const::UISound_Effect_Write_Book);
    scroll->setVerticalPosition(1);
}

// Fits the frame to the text. With a subtitle 314 go to the surroundings, without one 264, and the
// text area gets what remains of the clamped height; longer text has to be scrolled.
void UIStoryPage::SetupSizeY() {
    const float around_text = (txt_sub_title->active() ? 250 : 200) + 64;
    const float wanted = around_text + txt_contents->preferredHeight();
    _base_product_size = std::clamp(wanted, base_init_size_y, base_max_size_y);
    _info_root_product_size = _base_product_size - around_text;
    // Half the growth, at most 70: a frame grown by 100 lifts the parts by 50, one grown by 140 or
    // more by 70. Once the wanted height reaches the maximum, the lift is 35 instead.
    const float lift = wanted >= base_max_size_y ? 35 : std::min((_base_product_size - base_init_size_y) * 0.5f, 70.0f);
    const auto parts = liftedParts();
    for (std::size_t index = 0; index < parts.size(); ++index)
        parts[index]->setAnchoredPosition({parts[index]->anchoredPosition().x, _initial_heights[index] + lift});
}

void UIStoryPage::HideNLockAni() {
    // Asked before the base class hides the page. A page that is already closed must not end its
    // story again, as that would restart the menu music.
    if (isOpen()) endStory();
    UIBase::HideNLockAni();
}

// The numbers come from the animation, so they must match its cues; an unknown one is ignored.
void UIStoryPage::OnAnimationProcess(int index) {
    enum Cue { scroll_to_top = 0, next_hero = 1, move_portrait = 2, unroll_frame = 5, unroll_text = 6 };
    switch (index) {
        case scroll_to_top:
            return scroll->setVerticalPosition(1);
        case next_hero:
            _current_opening_order_index =
                modes::stepAround(_current_opening_order_index, 1, arr_story_opening_hero_order.size());
            return showPortrait(arr_story_opening_hero_order.at(_current_opening_order_index));
        case move_portrait:
            setShown(portrait_root, true);
            fire(animator, "heromove");
            return fire(animator, "mapmove");
        case unroll_frame:
            return unroll(rt_view_base, _base_product_size, 0.3, [this] {
                // The font button appears with the frame but stays disabled until the text has
                // unrolled too.
                setShown(font_button_root, true);
                btn_font_size->setEnabled(false);
            });
        case unroll_text:
            return unroll(rt_info_root, _info_root_product_size, 0.5, [this] {
                btn_font_size->setEnabled(true);
                // Back to the top, since the view's height has changed during the unrolling.
                scroll->setVerticalPosition(1);
            });
    }
}

// Steps through the sizes and back to the first. The index is not reset by Show, so the choice
// lasts to the next story.
void UIStoryPage::OnBtnFontSize() {
    _font_size_index = modes::stepAround(_font_size_index, 1, arr_desc_font_size.size());
    txt_contents->size = arr_desc_font_size.at(_font_size_index);
}

void UIStoryPage::OnBtnClose() {
    TurnOnManager::Show_UI();
    endStory();
    Hide();
}

void UIStoryPage::showPortrait(int hero_id) {
    hero_portrait->Setup(SkinManager_Client::instance()->GetBasicSkinInfo(hero_id), story_portrait_placement);
}

// The opening plays its music from a set start time, so that time is reset before the menu music
// begins. Changing the type afterwards keeps a second call from resetting it again.
void UIStoryPage::endStory() {
    hero_portrait->RemoveSkinItem();
    if (story_type == STORYTYPE::OPENING) {
        SoundControl::ResetBgmTime();
        story_type = STORYTYPE::CHALLENGE;
    }
    SoundControl::PlayBGM_UI();
}

}  // namespace tarnhold
