#pragma once

#include "core/math/Quaternion.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// Small components that a scene puts on a node, and that need nothing else.

// Shows for one frame, then loads the next scene.
class Splash : public Component {
public:
    std::string NextScene;
    FIELDS(Splash, NextScene)
    void onStart() override;
};

// Gives the sprites of its first child a colour.
class SpriteControl : public Component {
public:
    Color mainColor;
    FIELDS(SpriteControl, mainColor)
    void onFrame() override;
    void onDisabled() override { sprites.clear(); }

private:
    std::vector<Ref<SpriteRenderer>> sprites;
};

// Dissolves the sprites of its first child.
class SpriteMaterialControl : public Component {
public:
    float dissolveRate = 0;
    FIELDS(SpriteMaterialControl, dissolveRate)
    void onFrame() override;
    void onDisabled() override;

private:
    void apply();

    std::vector<Ref<SpriteRenderer>> mainSprites;
};

// For those who try out a timeline: the keys A, S and D choose among its tracks.
class TimelineMuteControl : public Component {
public:
    Ref<Timeline> playableDirector;
    std::vector<std::string> tracks;  // their names, in their order
    FIELDS(TimelineMuteControl, playableDirector, tracks)

    void TrackMute(int index) { setMuted(index, true); }
    void TrackUnmute(int index) { setMuted(index, false); }
    void TrackMuteToggle(int index);
    void onFrame() override;

private:
    void setMuted(int index, bool muted);

    std::vector<int> _muted;
};

// Drives the material of the image on its node.
class MaterialControl : public Component {
public:
    float transition01 = 0, transition02 = 0, rotate01 = 0, rotate02 = 0;
    Color addColor;
    FIELDS(MaterialControl, transition01, transition02, rotate01, rotate02, addColor)
    void onFrame() override;
};

// Moves by a step in each frame, and jumps back at the end.
class Object_Move_Cycle : public Component {
public:
    float scrollSpeed = 10, endPosition = 500, resetPosition = 0;
    bool reverseDirection = false;
    FIELDS(Object_Move_Cycle, scrollSpeed, endPosition, resetPosition, reverseDirection)
    void onFrame() override;
};

// Slides by one tile again and again, along the last axis that is enabled.
class Object_Move_Loop : public Component {
public:
    float scrollSpeed = 0, tileSize = 0;
    bool enable_X = true, enable_Y = false, enable_Z = false;
    FIELDS(Object_Move_Loop, scrollSpeed, tileSize, enable_X, enable_Y, enable_Z)
    void onStart() override { startPosition = node()->worldPosition(); }
    void onFrame() override;

private:
    Float3 startPosition;
};

// Sets up the third material of the renderer on its node, which is its shadow.
class PlanarShadow : public Component {
public:
    float offsetX = 0, offsetY = 0, planeHeight = 0;
    FIELDS(PlanarShadow, offsetX, offsetY, planeHeight)
    void onStart() override;
};

// Scrolls the texture of a material.
class AnimateUV : public Component {
public:
    Shared<Material> material;
    float scrollSpeed = 10, duration = 1;
    bool enableX = false, enableY = true;
    FIELDS(AnimateUV, material, scrollSpeed, duration, enableX, enableY)
    void onFrame() override;
    void onDisabled() override { show({}); }

private:
    void show(Float2 offset);

    Float2 offsetVector;
};

// Always faces the camera.
class Billboard : public Component {
public:
    Ref<Node> camTransform;
    FIELDS(Billboard, camTransform)
    Quaternion originalRotation() const { return _originalRotation; }
    void onStart() override { _originalRotation = node()->worldRotation(); }
    void onFrame() override;

private:
    Quaternion _originalRotation;
};

// Hands each new colour of the graphic on its node to all graphics below it.
class GraphicGroup : public Component {
public:
    void onDrawn() override;

private:
    Color _last_color;
};

// The same for sprites.
class SpriteRendererGroup : public Component {
public:
    void onDrawn() override;

private:
    Color _last_color;
};

// Answers the cues of animations on the screens.
class AnimEvent : public Component {
public:
    std::vector<Ref<Node>> gameObjects;
    Ref<Button> button;
    FIELDS(AnimEvent, gameObjects, button)

    void OnAnimEventWhereMainBattleCardPack(int index);
    void OnAnimEventTurnOnObjects(int count);
    void OnAnimEventTurnOnObject(int index);
    void OnAnimEventSetEanbleButton();
    CALLS(AnimEvent, OnAnimEventWhereMainBattleCardPack, OnAnimEventTurnOnObjects, OnAnimEventTurnOnObject,
          OnAnimEventSetEanbleButton)
    // No flow waits for them: only written clips raise them.
    CUES(
        "written: OnAnimEventWhereMainBattleCardPack OnAnimEventTurnOnObjects OnAnimEventTurnOnObject "
        "OnAnimEventSetEanbleButton")
};

class RefreshShader : public Component {
public:
    void onStart() override;
};

}  // namespace tarnhold
