#pragma once

#include "engine/events/signal.h"
#include "engine/render/picture.h"

namespace Quenvel {

// A picture that may arrive later or change. Objects that show it register a callback.
class LatePicture {
  public:
    using Callback = std::function<void(const PicturePtr&)>;

    // Calls `callback` after every change, until the owner is destroyed or the connection is closed.
    Connection Await(Owner* owner, Callback callback) { return changed.Connect(owner, std::move(callback)); }
    // The same, but also calls it at once if there is a picture.
    Connection Request(Owner* owner, Callback callback) {
        const Connection connection = Await(owner, callback);
        if (picture) callback(picture);
        return connection;
    }
    void Set(PicturePtr newPicture) {
        picture = std::move(newPicture);
        changed.Raise(picture);
    }
    const PicturePtr& Current() const { return picture; }
    bool HasListeners() const { return changed.HasHandlers(); }

  private:
    PicturePtr picture;
    Signal<const PicturePtr&> changed;
};

}  // namespace Quenvel
