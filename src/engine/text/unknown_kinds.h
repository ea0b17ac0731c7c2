#pragma once

namespace Quenvel {

// A record whose member `type` has a value that this version doesn't know is of no known kind: lists pass it over.
// While this lives the number is kept as it stands: a newer version has written it, and what is written back is the
// same.
class KeepUnknownKinds {
  public:
    KeepUnknownKinds();
    ~KeepUnknownKinds();
    KeepUnknownKinds(const KeepUnknownKinds&) = delete;
    KeepUnknownKinds& operator=(const KeepUnknownKinds&) = delete;

  private:
    const bool outer;
};

}  // namespace Quenvel
