#pragma once

#include <memory>

#include "core/base/Ptr.h"

namespace tarnhold {

// Gives T one instance that lives as long as the process.
template <class T>
class Singleton {
public:
    // made at the first call
    static Ptr<T> Instance() {
        if (!s_instance) s_instance = std::make_unique<T>();
        return s_instance.get();
    }
    // none until somebody has asked for it
    static Ptr<T> Instance_noneCreate() { return s_instance.get(); }

private:
    static inline std::unique_ptr<T> s_instance;
};

}  // namespace tarnhold
