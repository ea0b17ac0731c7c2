#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

#include "core/game.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Measures and reports loading times, memory use and the size of the caches.
class LoadTimingTracker : public Singleton<LoadTimingTracker> {
  public:
    LoadTimingTracker();

    // Measure how long a window takes to open, and how long the first frames after that take. Windows are identified by
    // their type's name.
    static void StartTimer(const std::string& window);
    static void StopTimer(const std::string& window);
    // Measure a request. `outcome` is an error message or empty.
    static void StartTimerForPlace(const std::string& request) { StartTimer(request); }
    static void StopTimerForPlace(const std::string& request, const std::string& outcome);

    static std::uintmax_t GetFolderSize(const std::filesystem::path& folder);

  private:
    using Clock = std::chrono::steady_clock;
    std::optional<std::int64_t> FinishTimer(const std::string& key);
    Task<> ReportWindow(std::string window, std::int64_t milliseconds);
    Task<> ReportMemory();
    Task<> ReportCaches();

    std::map<std::string, Clock::time_point> running;
    Tasks reports;
};

// Measures the time from the start of the program or of a scene change until a screen is ready for use.
class StartupStopwatch : public Singleton<StartupStopwatch> {
  public:
    static void Start();
    static void Stop(const std::string& screen);  // an empty name is only logged, not reported

  private:
    std::optional<std::chrono::steady_clock::time_point> start;
    std::optional<std::int64_t> milliseconds;
};

}  // namespace Quenvel
