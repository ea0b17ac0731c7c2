#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/node.h"

namespace Quenvel {

// Lets a bar, slider or picture count in units of its own and say where it is:
//     Column { "progressBar", counts = { range = { 0, 10 }, format = "{0} / {1}" }, PageProgress { "bar" }, Text {} }
// It fills the element "bar" in it, or itself; the text stands in it too.
class CountingProgress : public Component {
  public:
    explicit CountingProgress(const boost::json::value& settings = boost::json::object());

    void SetRange(float newMin, float newMax);
    void SetProgress(float newValue);
    // Goes there from where it is, at the speed that takes `seconds` for the whole bar.
    void AnimateTo(float newValue, float seconds);
    // {0}: the value, {1}: the end of the range.
    void SetLabelFormat(std::string newFormat) { format = std::move(newFormat); }
    float Value() const { return value; }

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
