/*
 * Declares the window for a new card and the state it holds while open: the card, the callback for
 * closing, the hero's puppet, the wish to skip and the music's former volume. Show sets these up
 * and starts the timeline, whose cues call the OnAnimEvent methods. OnBtnClose undoes them and
 * reports to the callback.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct CardItem;
struct RefActor;

// Presents a card that the player has for the first time.
class UINewCardInfo : public UIWindow<UINewCardInfo> {
public:
    using Closed = std::function<void(bool skip)>;

    Ref<Animator> animator;
    std::array<Ref<Timeline>, 2> timelines;  // the second for legends and heroes
    Ref<Button> btn_screen;
    Ref<Node> ballon_root, pivot_hero_puppet;
    Ref<Image> img_portrait, img_card, img_card_icon;
    Ref<Text> txt_card_name, txt_tier, txt_playber_text, txt_item_name, txt_item_count, txt_can_levelUp;
    Ref<ItemTransformInfo> transform_info;
    std::vector<Ref<Node>> eff_front, eff_back, eff_icon;  // by rarity - 1

    // Forgets the card and the callback without calling it.
    void InitUserData() override {
        _callback = {};
        _card_item = nullptr;
    }
    using UIWindow::Show;
    void Show(const Shared<CardItem>& card, Closed hide_callback = {});

    // A legend can't be skipped.
    void OnBtnSkip();
    void OnBtnClose();
    void OnBtnBack();

    void OnPlayVoice();
    void OnAnimEventEnableBtnScreen();
    // Acts on the puppet's bones, and does nothing while no puppet is loaded.
    void OnAnimEventEnableHeroPortrait(bool enabled);
    void OnAnimEventRefreshPuppetLayer();
    // Brings the music back even when the window is turned off without OnBtnClose.
    void onDisabled() override { restoreMusic(); }

    FIELDS(UINewCardInfo, animator, timelines, btn_screen, ballon_root, pivot_hero_puppet, img_portrait, img_card,
           img_card_icon, txt_card_name, txt_tier, txt_playber_text, txt_item_name, txt_item_count, txt_can_levelUp,
           transform_info, eff_front, eff_back, eff_icon)
    BUTTONS(UINewCardInfo, OnBtnSkip, OnBtnClose, OnBtnBack)
    CALLS(UINewCardInfo, OnPlayVoice, OnAnimEventEnableBtnScreen, OnAnimEventEnableHeroPortrait,
          OnAnimEventRefreshPuppetLayer)
    CUES("timelines: OnAnimEventRefreshPuppetLayer OnAnimEventEnableHeroPortrait OnAnimEventEnableBtnScreen")

private:
    void showPortrait(const RefActor& actor);
    void showWords(const RefActor& actor);
    void playFanfare(int rarity);
    void reveal(const RefActor& actor);
    // Can be called repeatedly; only the first call after a fanfare changes the volume.
    void restoreMusic();

    Closed _callback;
    Shared<CardItem> _card_item;
    ModelSlot _current_hero;
    // Set by OnBtnSkip and handed to the callback at closing; Show resets it.
    bool _skip = false;
    std::optional<float> _prev_bgm_value;  // while the music is silenced
};

}  // namespace tarnhold
