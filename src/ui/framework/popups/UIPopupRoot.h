#pragma once

#include <set>
#include <string>

#include "ui/framework/base/UIOverlay.h"
#include "ui/framework/popups/UIPopup.h"

namespace tarnhold {

class UIToast;

// The message boxes. They stack, each over a backing that takes all touches.
class UIPopupRoot : public UIOverlay<UIPopupRoot, TopOrder::boxes> {
public:
    using enum PopupLayout;
    enum InduceUpdateType { NetCall };

    // The back key runs `other`; on a box with one button and no `other`, that button's action.
    static Ref<UIPopup> SpawnPopup(PopupLayout layout, const std::string& title, const std::string& text,
                                   PopupAction confirm = {}, PopupAction other = {}, PopupExtras extras = {});
    // The same under the usual title.
    static Ref<UIPopup> SpawnOk(const std::string& text, PopupAction confirm = {});
    static Ref<UIPopup> SpawnYesNo(const std::string& text, PopupAction confirm, PopupAction other = {});

    // ---- paying

    static Ref<UIPopup> SpawnnotEnoughGold(PopupAction pre_confirm = {});
    static Ref<UIPopup> SpawnNotEnoughRuby(PopupAction pre_confirm = {}, PopupAction other = {});
    // Offers what is missing for rubies.
    static Ref<UIPopup> SpawnPopupPartialBuy(int payment_type, int shortfall, PopupAction confirm,
                                             PopupAction other = {});
    static Ref<UIPopup> BuyPartial(const std::string& text, int payment_type, int amount, PopupAction confirm,
                                   PopupAction no = {});

    // ---- asking for an update; never in the tutorial's first step

    static void SpanwPopupInduceUpdates(int code, InduceUpdateType type = NetCall);
    // Once for each code. Whether it has shown a box.
    static bool CheckInduceUpdates_Client(const std::string& content, int code);
    // Whether this client is too old for the hero or the deck.
    static bool ExptionActorsPopup(int hero_ref_id);

    // ---- others

    // A short bubble at a point of this root.
    static void SpawnTargetState(const std::string& title, const std::string& desc, Float2 local_pos, int state = 0);
    static Ref<UIPopup> SpawnReviewPopup();
    static Ref<UIPopup> SpawnPopupKelmoraRegister();
    static Ref<UIPopup> SpawnQuitPopup();

    static void SetNextUnlockTime(double seconds);
    static double nextUnlockTime();  // in game time

    // No banner shows for story missions, player icons and attendance; a row that asks for one is answered all the same.
    template <class Row, class... Rest>
    static void SpawnNotiBanner(const Row& row, const Rest&...) {
        if constexpr (requires { row->show_banner = false; }) row->show_banner = false;
    }

    // Returns none while no box is up.
    static Ref<UIPopup> newest();

    void reset() override { node()->destroyChildren(); }

private:
    static Ref<UIPopup> spawnUpdateBox(const std::string& side, int code);

    std::set<int> _induced_codes;
    Ref<UIPopup> _exception_box;
    Ref<UIToast> _bubble;
    double _next_unlock_time = 0;
};

}  // namespace tarnhold
