#pragma once

#include <filesystem>
#include <string>

#include "engine/current.h"

namespace Quenvel {

// Tells the developers what went wrong: every error in the log, from any thread. Nobody needs to report one by hand.
class CrashReports : public Current<CrashReports> {
  public:
    explicit CrashReports(std::filesystem::path sentTo);
    ~CrashReports();

    void SetUserId(std::string id);
    void SetEnabled(bool isEnabled);
};

}  // namespace Quenvel
