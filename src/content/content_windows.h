#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/events/signal.h"
#include "engine/render/picture.h"

namespace Quenvel {

// What the player sees while content is loaded in front of him, and when it can't be had.
class ContentWindows {
  public:
    virtual ~ContentWindows() = default;

    virtual void OpenLoading(const std::string& place) = 0;  // once, until it is closed
    virtual void SetBackground(const PicturePtr& picture) = 0;
    virtual void SetBook(const std::string& bookId) = 0;  // its preview becomes the background
    virtual void SetProgress(float share) = 0;
    virtual void CloseLoading() = 0;
    Signal<> HomePressed;

    // When a message is open already, `onConfirm` waits for its end.
    virtual void ShowError(std::function<void()> onConfirm) = 0;
};

}  // namespace Quenvel
