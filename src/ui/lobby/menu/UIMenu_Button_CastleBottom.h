/*
 * Keeps what the collection's tab needs between frames: the revisions it last saw, a skin still to
 * be drawn, and the three values behind its extra mark.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The marks of the collection's tab.
class UIMenu_Button_CastleBottom : public UISingleton<UIMenu_Button_CastleBottom> {
public:
    Ref<Node> tr_new, tr_count, tr_extra, tr_research;
    Ref<Text> txt_count;
    Ref<Image> icon_plain, icon_skin;

    int castle_skin_id = -1;  // a skin that the icon has yet to show

    void InitUserData() override;

    void UpdateState();
    // Doesn't count anything itself. It makes the next onFrame do so, and several calls within one
    // frame cost a single recount.
    void ResetCardRevision() { card_revision = -1; }
    void ResetNotiState() { ResetCardRevision(); }

    // The count replaces the old one and isn't added to it: 3 and then 1 leaves 1. This setter and
    // the next two each work out the mark anew, so their order doesn't matter.
    void RefreshAchievementCount(int count) {
        achievement_noti_count = count;
        RefreshExNotiCount();
    }
    void RefreshMailBoxCount(int count) {
        mailbox_noti_count = count;
        RefreshExNotiCount();
    }
    void RefreshPlugView(bool unseen) {
        plug_view = unseen;
        RefreshExNotiCount();
    }
    void RefreshExNotiCount();
    void RefreshResearchNoti(bool shown) { tr_research->setActive(shown); }
    void RefreshCurrentSkin();

    // Picks up a skin that was changed while the button was off.
    void onEnabled() override { RefreshCurrentSkin(); }
    void onFrame() override;

    FIELDS(UIMenu_Button_CastleBottom, tr_new, tr_count, tr_extra, tr_research, txt_count, icon_plain, icon_skin)

private:
    void RefreshCastleIcon();

    int card_revision = -1, mail_revision = -1;
    int achievement_noti_count = 0, mailbox_noti_count = 0;
    bool plug_view = false;
};

}  // namespace tarnhold
