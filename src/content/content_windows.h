#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/events/signal.h"
#include "engine/render/picture.h"

namespace Quenvel {

// Shows the player that content is being loaded, or that it can't be loaded.
class ContentWindows {
  public:
    virtual ~ContentWindows() = default;

    virtual void OpenLoading(const std::string& place) = 0;  // not called again before `CloseLoading`
    virtual void SetBackground(const PicturePtr& picture) = 0;
    virtual void SetBook(const std::string& bookId) = 0;  // shows the book's preview as the background
    virtual void SetProgress(float share) = 0;
    virtual void CloseLoading() = 0;
    Signal<> HomePressed;

    // If a message is open already, `onConfirm` is called when that one is closed.
    virtual void ShowError(std::function<void()> onConfirm) = 0;
};

}  // namespace Quenvel
