#pragma once

#include "engine/events/signal.h"
#include "engine/render/picture.h"

namespace Quenvel {

// A picture that comes later, or changes, and those who want to show it.
class LatePicture {
  public:
    using Callback = std::function<void(const PicturePtr&)>;

    // Calls after every change, until the owner goes or the connection is cut.
    Connection Await(Owner* owner, Callback callback) { return changed.Connect(owner, std::move(callback)); }
    // The same, and at once when there is one.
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
    bool IsWanted() const { return changed.HasHandlers(); }

  private:
    PicturePtr picture;
    Signal<const PicturePtr&> changed;
};

}  // namespace Quenvel
