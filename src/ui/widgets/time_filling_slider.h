#pragma once

#include <boost/json.hpp>
#include <functional>

#include "engine/view/node.h"

namespace Quenvel {

// Fills a bar, slider or picture over some seconds and then does something by itself:
//     PageProgress { "timeSlider", fillTimer = { seconds = 7 } }
// With `drains = true` it empties instead. On a box it moves the element "bar" in it, and "seconds" counts the rest.
class TimeFillingSlider : public Component {
  public:
    explicit TimeFillingSlider(const boost::json::value& settings = boost::json::object());

    void StartFill(std::function<void()> onFilled = {});  // always from the beginning
    void ResetFill();                                     // calls nobody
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
