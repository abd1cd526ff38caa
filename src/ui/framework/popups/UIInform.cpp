/*
 * Shows short messages in a stack, the newest lowest. The static calls end in show, which restarts
 * a toast with the same text or else spawns, fits, places and plays a new one; showTyped adds
 * sound, colour and icon. After that a toast fades and destroys itself through its tween, while
 * onFrame glides the stack into place and relies on the children being ordered oldest first.
 */
#include "ui/framework/popups/UIInform.h"

#include <cmath>

#include "app/sound/SoundControl.h"
#include "core/codec/MsgPackMessage.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/Canvas.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "net/wire/ApiRecords.h"
#include "refdata/text/StringManager.h"
#include "ui/framework/icons/IconData.h"
#include "ui/framework/icons/Others_UIData_Manager.h"

namespace tarnhold {
namespace {

// Indexed by the Type_ constants of UIInform, so both must keep the same order.
constexpr std::array<std::string_view, 4> type_icons{"info", "warning", "guild_token", "mana"};
constexpr int most_toasts = 4;
// The newest stands at this height, and pushes the older ones up.
constexpr float toast_foot = 110, toast_gap = 6, widest_toast = 410;
constexpr float toast_fade = 0.2f, toast_glide = 14;  // seconds; shares of the way a second

}  // namespace

// The difference of the two sizes is the margin around the text. With a margin of 40, a text 300
// wide gives 342, and one of 400 is held at 410. The width is set first because the height of a
// wrapped text depends on it; the height only grows.
void UIToast::fit() {
    const Float2 frame = node()->size() - txt_message->node()->size();
    node()->setWidth(std::min(txt_message->preferredWidth() + 2 + frame.x, widest_toast));
    node()->setHeight(std::max(node()->size().y, txt_message->preferredHeight() + frame.y));
}

void UIToast::play() {
    const Ref<CanvasGroup> group = node()->getOrAdd<CanvasGroup>();
    group->catches_touches = false;
    // The tween's value is the age in seconds. With a life of 2, alpha is 0.5 at age 0.1 and again
    // at 1.9, as the smaller of fade-in and fade-out wins.
    const auto pose = [group, life = seconds](float age) {
        const float come = std::min(age / toast_fade, 1.0f);
        const float scale = 0.8f + 0.2f * eased(engine::Ease::backOut, come);
        group->alpha = std::min(come, (life - age) / toast_fade);
        group->node()->setScale({scale, scale, 1});
    };
    pose(0);
    // A restarted toast still has its old tween, whose end would destroy it too early.
    _life.cancel();
    _life = engine::realTween<float>(node(), 0, seconds, seconds, engine::Ease::linear, pose,
                                     [own = node()] { destroy(own); });
}

void UIInform::Single(int type, const std::string& text, bool single2) {
    showTyped(single2 ? "toast_second" : "toast", type, text);
}

void UIInform::Single(int type, const std::string& text, Color title_color) {
    if (const Ref<UIToast> toast = showTyped("toast", type, text)) toast->txt_message->color = title_color;
}

void UIInform::SingleErrorMsg(const MsgPackMessage& answer) {
    std::string text = StringManager::FindUIString(answer.error_message());
    if (const Shared<ErrorCodeParam> given = answer.get("error_params").record<ErrorCodeParam>()) {
        std::vector<std::string> parameters;
        for (int i = 0; i < given->param_count(); ++i) parameters.push_back(engine::literal(given->GetMessage(i)));
        // Exactly four are passed on: missing ones become empty, a fifth is dropped.
        parameters.resize(4);
        text = StringManager::format(text, {parameters[0], parameters[1], parameters[2], parameters[3]});
    }
    Single(Type_Warn, text);
}

void UIInform::LockCpNotification(int type, const std::string& text) {
    showTyped("toast_lock", type, text);
}

void UIInform::Notice(int type, const std::string& text) {
    showTyped("toast_notice", type, text);
}

void UIInform::LeagueLimitUnique(const std::string& text) {
    const Ref<UIInform> inform = instance();
    if (inform->_league_limit) destroy(inform->_league_limit->node());
    inform->_league_limit = inform->show("toast_league", text);
}

void UIInform::SuddenDeath() {
    instance()->show("toast_sudden_death", StringManager::FindUIString("BATTLE_SUDDEN_DEATH"));
}

std::vector<std::string> UIInform::texts() {
    std::vector<std::string> up;
    for (const Ref<UIToast>& toast : instance()->toasts()) up.push_back(toast->txt_message->text);
    return up;
}

// A look without an icon of its own takes that of the type.
Ref<UIToast> UIInform::showTyped(const std::string& look, int type, const std::string& text) {
    // Comes before show, so a repeated warning sounds again though its toast only restarts.
    if (type == Type_Warn) SoundControl::PlayGroupSound("snd_ui_outgame.button_negative");
    const Ref<UIToast> toast = instance()->show(look, text);
    if (!toast) return {};
    toast->txt_message->color = Others_UIData_Manager::getInformColorTitle(type);
    const auto icon = static_cast<std::size_t>(type);
    // An unknown type takes icon 0; -1 casts to a huge index and lands there too.
    if (!toast->img_icon->sprite) setSprite(toast->img_icon, type_icons[icon < type_icons.size() ? icon : 0]);
    return toast;
}

Ref<UIToast> UIInform::show(const std::string& look, const std::string& text) {
    if (text.empty()) return {};
    for (const Ref<UIToast>& up : toasts()) {
        if (up->txt_message->text != text) continue;
        up->play();
        return up;
    }
    // Makes room before the spawn, which keeps the stack at four; child 0 is the oldest.
    if (node()->childCount() >= most_toasts) destroy(node()->child(0));
    const Ref<UIToast> toast = spawn<UIToast>(look);
    toast->txt_message->text = text;
    // fit needs the text, and the position below needs the fitted height.
    toast->fit();
    toast->node()->setAnchoredPosition({0, toast_foot + toast->node()->size().y / 2});
    toast->play();
    return toast;
}

std::vector<Ref<UIToast>> UIInform::toasts() const {
    return node()->below<UIToast>(Inactive::skip);
}

void UIInform::onFrame() {
    // The exponential makes the glide independent of the frame rate: one step of 1/30 s covers
    // about 37% of the way, and so do two of 1/60 s, each taking about 21% of what is left.
    const float share = 1 - std::exp(-toast_glide * static_cast<float>(engine::realDelta()));
    float foot = toast_foot;
    // From the newest up. For two toasts 40 high the targets are 130 and 176.
    for (int i = node()->childCount() - 1; i >= 0; --i) {
        const Ref<Node> toast = node()->child(i);
        toast->setAnchoredPosition(lerp(toast->anchoredPosition(), {0, foot + toast->size().y / 2}, share));
        foot += toast->size().y + toast_gap;
    }
}

}  // namespace tarnhold
