#pragma once

#include <optional>

#include "engine/objects/Component.h"

namespace tarnhold {

// A stopwatch of real seconds. It stands still while the app is in the background.
class IgnoreTimeScaleTimer : public engine::Component {
public:
    void Play();  // from 0
    void Stop();
    void Pause();
    void Resume();

    bool IsPlaying() const { return m_fStartTime.has_value(); }
    double time() const;  // 0 unless it is playing

    void onPause(bool paused) override { paused ? Pause() : Resume(); }

private:
    std::optional<double> m_fStartTime;
    std::optional<double> m_fLastPauseTime;  // while it stands still
};

}  // namespace tarnhold
