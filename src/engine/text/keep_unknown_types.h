#pragma once

namespace Quenvel {

// By default, lists skip records whose `type` is unknown to this version. While an object of this class exists, such
// records are read with the unknown number as their type, so that data of a newer version is written back unchanged.
class KeepUnknownTypes {
  public:
    KeepUnknownTypes();
    ~KeepUnknownTypes();
    KeepUnknownTypes(const KeepUnknownTypes&) = delete;
    KeepUnknownTypes& operator=(const KeepUnknownTypes&) = delete;

  private:
    const bool outer;
};

}  // namespace Quenvel
