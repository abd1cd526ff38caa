// What nearly every screen includes of the engine. Compiled once; no source includes this file.
#include "std.h"

#include "core/constants/GameConst.h"
#include "core/text/Format.h"
#include "engine/Names.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
