/*
 * Puts an input field with an OK and an X button across the foot of the screen. A call of open
 * builds it and returns a shared TouchKeyboard, into which the line copies the field's text in
 * each frame, for the caller to look at. The buttons, Return, Escape, a second open and the loss
 * of the node all lead to end, which settles the status once. The static reference to the line
 * that is shown ties these together: open sets it and end empties it.
 */
#include "engine/widgets/TouchKeyboard.h"

#include "engine/device/Device.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"

namespace tarnhold::engine {
namespace {

constexpr float line_height = 52, lines_height = 120;

template <class T>
Ref<T> make(Ref<Node> parent, const char* name, Float2 low, Float2 high, Float2 min, Float2 max) {
    const Ref<Node> node = Node::make(name, parent);
    node->setAnchors(low, high);
    node->setOffsets(min, max);
    return node->add<T>();
}

// Zero refuses a unit. The text before it isn't looked at, so a minus sign or a point passes at
// any place: "1.-2" gets through.
char16_t onlyDigits(const std::string&, char16_t unit) {
    return (unit >= u'0' && unit <= u'9') || unit == u'-' || unit == u'.' ? unit : u'\0';
}
char16_t onlyAscii(const std::string&, char16_t unit) {
    return unit < 0x80 ? unit : u'\0';
}

}  // namespace

// The line on the screen; it goes when its keyboard ends.
class KeyboardLine : public Component {
public:
    static inline Ref<KeyboardLine> shown;

    Shared<TouchKeyboard> keyboard;
    Ref<InputField> field;

    void build(const KeyboardRequest& request) {
        const Ref<Canvas> canvas = node()->add<Canvas>();
        canvas->overrideSorting = true;
        canvas->layer = Layer::TopLayer;
        canvas->order = 1000;
        node()->add<Image>()->color = Color::fromBytes(32, 42, 56);
        field = make<InputField>(node(), "input", {0, 0}, {1, 1}, {8, 8}, {-112, -8});
        field->limit = request.limit;
        field->several_lines = request.several_lines;
        field->secret = request.secret;
        field->placeholder = request.placeholder;
        if (request.kind == KeyboardKind::numbers || request.kind == KeyboardKind::phone) field->validator = onlyDigits;
        if (request.kind == KeyboardKind::ascii || request.kind == KeyboardKind::web ||
            request.kind == KeyboardKind::mail)
            field->validator = onlyAscii;
        field->onLoaded();
        field->setSilently(request.text);
        const auto button = [&](const char* name, const char* label, float right, TouchKeyboard::Status how) {
            // Both are 48 wide and hang on the right edge: OK reaches from -104 to -56, X from -52
            // to -4. The field stops at -112, which leaves 8 before OK.
            const auto made = make<Button>(node(), name, {1, 0}, {1, 1}, {-right, 8}, {-right + 48, -8});
            made->label = label;
            made->onLoaded();
            made->clicks.add({this, 0, [this, how] { keyboard->end(how); }});
        };
        button("ok", "OK", 104, TouchKeyboard::Status::done);
        button("cancel", "X", 52, TouchKeyboard::Status::cancelled);
        field->ended.add({this, 0, [this](const std::string&) {
                              if (keyPressed("Return")) keyboard->end(TouchKeyboard::Status::done);
                          }});
    }
    void onStart() override { field->select(); }
    void onFrame() override {
        keyboard->text = field->get();
        if (keyPressed("Escape")) keyboard->end(TouchKeyboard::Status::cancelled);
    }
    void onDestroyed() override {
        // Where end itself destroyed the node, the status is settled and this call returns at
        // once.
        if (keyboard) keyboard->end(TouchKeyboard::Status::cancelled);
    }
};

Shared<TouchKeyboard> TouchKeyboard::open(const KeyboardRequest& request) {
    // Has to come before the new line is stored, since end takes down whatever line is stored at
    // that time.
    if (KeyboardLine::shown) KeyboardLine::shown->keyboard->close();
    const float height = request.several_lines ? lines_height : line_height;
    const Ref<Node> node = Node::make("TouchKeyboard");
    node->setAnchors({0, 0}, {1, 0});
    node->setOffsets({0, 0}, {0, height});
    const Ref<KeyboardLine> line = node->add<KeyboardLine>();
    line->keyboard = makeShared<TouchKeyboard>();
    line->keyboard->text = request.text;
    // The layout counts in units, the caller in pixels: at 2 pixels per unit a line of 52 covers
    // 104.
    line->keyboard->height = height * pixelsPerUnit();
    line->build(request);
    KeyboardLine::shown = line;
    return line->keyboard;
}

bool TouchKeyboard::isOpen() {
    return static_cast<bool>(KeyboardLine::shown);
}

void TouchKeyboard::end(Status how) {
    if (status != Status::open) return;
    status = how;
    height = 0;
    const Ref<KeyboardLine> line = std::exchange(KeyboardLine::shown, nullptr);
    if (!line) return;
    // The copy from the last frame may lack what was typed since.
    text = line->field->get();
    destroy(line->node());
}

}  // namespace tarnhold::engine
