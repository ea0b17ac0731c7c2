#pragma once

#include <filesystem>
#include <string>

#include "engine/current.h"

namespace Quenvel {

// Reports every logged error to the developers, from any thread. To report an error, just log it.
class CrashReports : public Current<CrashReports> {
  public:
    explicit CrashReports(std::filesystem::path file);  // reports are appended to this file
    ~CrashReports();

    void SetUserId(std::string id);
    void SetEnabled(bool isEnabled);
};

}  // namespace Quenvel
