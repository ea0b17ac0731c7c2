#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/pic.h"

namespace Quenvel {

// Replaces a layout's picture with the variant for the player's language, if there is one: localizedPicture = "offer".
// With `onlyInBookLocale` it doesn't do so while an open book is shown in another language.
class ImageLocalizeComponent : public Component {
  public:
    explicit ImageLocalizeComponent(const boost::json::value& key);
    // Call this when the node has been given another picture.
    void SetKey(const boost::json::value& newKey);

  private:
    void OnCreated() override;
    Task<> Refresh();
    Pic& Target() const;

    std::string key;
    PicturePtr original;
    bool isReplaced = false;
    Task<> refreshing;  // restarted when the language changes
};

}  // namespace Quenvel
