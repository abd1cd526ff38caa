#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/math/Vector2.h"
#include "engine/picture/Screen.h"
#include "match/client/Forward.h"
#include "match/client/input/Touches.h"

namespace tarnhold {

// Fingers or a mouse. Each question that finds a touch records its point, in pixels.
class AbstractInputSubModule {
public:
    virtual ~AbstractInputSubModule() = default;

    virtual bool isTouchDown() = 0;
    virtual bool isTouchUp() = 0;
    virtual bool isTouchDrag() = 0;  // also a finger that is held still
    virtual bool isNoneTouch() = 0;
    virtual bool isMultiTouch() = 0;
    // Of the two touches that isMultiTouch has found.
    virtual Float2 getMultiTouchCenter() const = 0;
    virtual float getMultiTouchDistance() const = 0;

    Float2 getTouchPosition() const { return _touch_position; }
    int getTouchRevision() const { return _touch_revision; }

protected:
    bool updateTouchPosition(Float2 position);

private:
    int _touch_revision = 0;
    Float2 _touch_position;
};

class InputSubModule_PC : public AbstractInputSubModule {
public:
    bool isTouchDown() override;
    bool isTouchUp() override;
    bool isTouchDrag() override;
    bool isNoneTouch() override;
    bool isMultiTouch() override { return false; }
    Float2 getMultiTouchCenter() const override { return {}; }
    float getMultiTouchDistance() const override { return 0; }
};

// Without a fitting finger it asks the mouse.
class InputSubModule_Mobile : public InputSubModule_PC {
public:
    bool isTouchDown() override;
    bool isTouchUp() override;
    bool isTouchDrag() override;
    bool isNoneTouch() override;
    bool isMultiTouch() override;
    Float2 getMultiTouchCenter() const override { return (_multi_touch_position[0] + _multi_touch_position[1]) * 0.5f; }
    float getMultiTouchDistance() const override { return length(_multi_touch_position[0] - _multi_touch_position[1]); }

private:
    std::array<Float2, 2> _multi_touch_position;
};

// What the player's finger does, and where that is on the screen, on the field and among the widgets.
class MatchClientInputModule {
public:
    static Shared<MatchClientInputModule> create(MatchClient& match_client);
    explicit MatchClientInputModule(MatchClient& match_client);
    // Once the room is bound.
    void start();

    bool isTouchDown() { return _sub_module->isTouchDown(); }
    bool isTouchUp() { return _sub_module->isTouchUp(); }
    bool isTouchDrag() { return _sub_module->isTouchDrag(); }
    bool isNoneTouch() { return _sub_module->isNoneTouch(); }
    bool isMultiTouch() { return _sub_module->isMultiTouch(); }
    Float2 getMultiTouchCenter() const { return _sub_module->getMultiTouchCenter(); }
    float getMultTouchDistance() const { return _sub_module->getMultiTouchDistance(); }

    // Of the touch that was found last.
    Float2 getTouchedScreenPosition() const { return _sub_module->getTouchPosition(); }
    Vector2 getTouchedFieldPosition();
    Vector2 getTouchedFieldPositionInBound();
    bool isHitUI();
    const std::vector<engine::Hit>& getRaycastResult();

private:
    void updateFieldPosition();

    MatchClient& _match_client;
    std::unique_ptr<AbstractInputSubModule> _sub_module;
    FieldBound _field_local_bound;
    int _field_processed_revision = 0;
    Vector2 _touched_field_position;
    int _hit_test_ui_revision = 0;
    std::vector<engine::Hit> _raycast_result;
};

}  // namespace tarnhold
