#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

#include "engine/loop/task.h"

namespace Quenvel {

// Measures how long the player waits and reports it, along with memory and the size of the caches.
class LoadTimingTracker {
  public:
    LoadTimingTracker();

    // A window, by its type's name: from the opening call until it stands, then until the frames run smoothly.
    static void StartTimer(const std::string& window);
    static void StopTimer(const std::string& window);
    // A request, with what came of it.
    static void StartTimerForPlace(const std::string& request) { StartTimer(request); }
    static void StopTimerForPlace(const std::string& request, const std::string& outcome);

    static std::uintmax_t GetFolderSize(const std::filesystem::path& folder);

  private:
    using Clock = std::chrono::steady_clock;
    std::optional<std::int64_t> Take(const std::string& key);
    Task<> ReportWindow(std::string window, std::int64_t milliseconds);
    Task<> ReportMemory();
    Task<> ReportCaches();

    std::map<std::string, Clock::time_point> running;
    Tasks reports;
};

// How long it takes until a screen can be used, from the start of the program or of a change of scene.
class StartupStopwatch {
  public:
    static void Start();
    static void Stop(const std::string& screen);  // without a name only the log hears of it

  private:
    std::optional<std::chrono::steady_clock::time_point> start;
    std::optional<std::int64_t> milliseconds;
};

}  // namespace Quenvel
