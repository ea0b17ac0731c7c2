#pragma once

#include "content/content_windows.h"
#include "ui/loading/loading_window.h"

namespace Quenvel {

// Shows the content service's loading window and error message as windows of the game.
class LoadingWindows : public ContentWindows, public Owner {
  public:
    void OpenLoading(const std::string& place) override;
    void SetBackground(const PicturePtr& picture) override;
    void SetBook(const std::string& bookId) override;
    void SetProgress(float share) override;
    void CloseLoading() override;
    void ShowError(std::function<void()> onConfirm) override;

  private:
    Ref<LoadingWindow> window;
};

}  // namespace Quenvel
