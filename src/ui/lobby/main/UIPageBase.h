#pragma once

#include "engine/Names.h"

namespace tarnhold {

// One of the pages between which a screen switches.
class UIPageBase : public Component {
public:
    virtual void InitSingleton() {}
    virtual void InitUserData() {}
    virtual void Show() { node()->setActive(true); }
    virtual void RefreshPage() { Show(); }
    virtual void Hide() { node()->setActive(false); }
};

}  // namespace tarnhold
