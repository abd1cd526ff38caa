#include "assets/web/IgnoreTimeScaleTimer.h"

#include "engine/loop/Clocks.h"

namespace tarnhold {

void IgnoreTimeScaleTimer::Play() {
    m_fStartTime = engine::realNow();
    m_fLastPauseTime.reset();
}

void IgnoreTimeScaleTimer::Stop() {
    m_fStartTime.reset();
    m_fLastPauseTime.reset();
}

void IgnoreTimeScaleTimer::Pause() {
    if (IsPlaying() && !m_fLastPauseTime) m_fLastPauseTime = engine::realNow();
}

void IgnoreTimeScaleTimer::Resume() {
    if (!m_fLastPauseTime) return;
    *m_fStartTime += engine::realNow() - *m_fLastPauseTime;
    m_fLastPauseTime.reset();
}

double IgnoreTimeScaleTimer::time() const {
    return IsPlaying() ? m_fLastPauseTime.value_or(engine::realNow()) - *m_fStartTime : 0;
}

}  // namespace tarnhold
