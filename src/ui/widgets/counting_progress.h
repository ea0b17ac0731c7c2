#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/node.h"

namespace Quenvel {

// Lets a bar, slider or picture show progress in its own units, with a label:
//     Column { "progressBar", counts = { range = { 0, 10 }, format = "{0} / {1}" }, PageProgress { "bar" }, Text {} }
// It fills the child "bar" or, if there is none, the node itself. The label is the first text in the node.
class CountingProgress : public Component {
  public:
    explicit CountingProgress(const boost::json::value& settings = boost::json::object());

    void SetRange(float newMin, float newMax);
    void SetProgress(float newValue);
    // Moves to the new value at the speed that takes `seconds` for the whole bar.
    void AnimateTo(float newValue, float seconds);
    // `{0}` is the value, `{1}` the end of the range.
    void SetLabelFormat(std::string newFormat) { format = std::move(newFormat); }

  private:
    void OnCreated() override { SetProgress(value); }
    Node& Bar() const;
    float Share() const { return max > min ? std::clamp((value - min) / (max - min), 0.f, 1.f) : 0; }
    void RefreshLabel();

    float min = 0;
    float max = 1;
    float value = 0;
    std::string format;
};

}  // namespace Quenvel
