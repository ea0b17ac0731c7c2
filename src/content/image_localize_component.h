#pragma once

#include <boost/json.hpp>
#include <string>

#include "engine/view/pic.h"

namespace Quenvel {

// Shows a picture in the player's language, where it has words in it: localizedPicture = "offer". Without a variant the
// picture of the layout stays. With `onlyInBookLocale` it changes only while the open book is read in that language.
class ImageLocalizeComponent : public Component {
  public:
    explicit ImageLocalizeComponent(const boost::json::value& itsKey);

  private:
    void OnCreated() override;
    Task<> Refresh();
    Pic& Target() const;

    const std::string key;
    PicturePtr own;
    bool isReplaced = false;
    Task<> refreshing;  // a new language ends the one before
};

}  // namespace Quenvel
