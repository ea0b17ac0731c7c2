#pragma once

#include <boost/json.hpp>
#include <functional>

#include "engine/view/node.h"

namespace Quenvel {

// Fills a bar, slider or picture within some seconds and then calls a callback:
//     PageProgress { "timeSlider", fillTimer = { seconds = 7 } }
// With `drains = true` it empties instead. On a box, it fills the child "bar", and the child "seconds" shows the time
// left.
class TimeFillingSlider : public Component {
  public:
    explicit TimeFillingSlider(const boost::json::value& settings = boost::json::object());

    void StartFill(std::function<void()> onFilled = {});  // always from the beginning
    void ResetFill();                                     // doesn't call `onFilled`
    void SetPaused(bool isPaused) { paused = isPaused; }

    float timerDuration;

  private:
    void OnUpdate(double seconds) override;
    void Show();

    std::function<void()> filled;
    double elapsed = 0;
    bool drains;
    bool paused = false;
    bool running = false;
};

}  // namespace Quenvel
