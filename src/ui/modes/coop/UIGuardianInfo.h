/*
 * Declares the stat row helper, the actor card and the guardian window that share it. A card is
 * filled by setup and then given its click callback, and it hands itself to that callback when
 * tapped. Each view owns its pool of stat rows, so filling one leaves the other's rows alone.
 */
#pragma once

#include <functional>
#include <string>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct RefActor;
class UICardStatSlot;

// A row for each of the actor's values at that level.
void showStatRows(PooledRows<UICardStatSlot>& rows, Ref<UICardStatSlot> source, Ref<Node> parent,
                  const Row<RefActor>& actor, int level, const std::string& format);

// An actor with its figure and its values, as a card that can be tapped.
class UICoopInfo_ActorItem : public Component {
public:
    using Callback = std::function<void(Ref<UICoopInfo_ActorItem>)>;

    Ref<Text> txt_name, txt_level;
    Ref<Node> root_puppet, root_stats;
    Ref<Image> img_portrait;
    Ref<UICardStatSlot> source_stat;

    void setup(int id, int level = 1);
    // A null row hides the card and makes ref_id return -1.
    void setup(const Row<RefActor>& actor, int level);
    void setClickCallback(Callback callback) { _callback = std::move(callback); }
    void OnClickItem();
    // Releases the model when the card is disabled; it is loaded again by the next setup, not by
    // enabling the card.
    void onDisabled() override { _model.clear(); }
    const Row<RefActor>& ref_actor() const { return _ref_actor; }
    int actor_level() const { return _actor_level; }
    int ref_id() const;

    FIELDS(UICoopInfo_ActorItem, txt_name, txt_level, root_puppet, root_stats, img_portrait, source_stat)
    BUTTONS(UICoopInfo_ActorItem, OnClickItem)

private:
    void showPortrait();

    Row<RefActor> _ref_actor;
    int _actor_level = 1;
    Callback _callback;
    ModelSlot _model;
    PooledRows<UICardStatSlot> _stats;
};

// Shows one actor at a time; a further Show refills the same widgets.
class UIGuardianInfo : public UIWindow<UIGuardianInfo> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Image> img_portrait;
    Ref<Text> txt_name, txt_level;
    Ref<Node> root_stats;
    Ref<UICardStatSlot> source_stat;

    void InitSingleton() override;
    using UIBase::Show;
    void Show(const Row<RefActor>& ref_actor, int actor_level);
    void Hide() override;
    void OnClose() { Hide(); }

    FIELDS(UIGuardianInfo, background, img_portrait, txt_name, txt_level, root_stats, source_stat)
    BUTTONS(UIGuardianInfo, OnClose)

private:
    PooledRows<UICardStatSlot> _stats;
};

}  // namespace tarnhold
