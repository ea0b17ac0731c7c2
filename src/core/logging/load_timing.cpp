#include "core/logging/load_timing.h"

#include <malloc.h>
#include <spdlog/spdlog.h>

#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "engine/loop/jobs.h"
#include "platform/folders.h"

namespace Quenvel {

namespace {

constexpr int settlingFrames = 10;
constexpr double memoryReportSeconds = 500;
constexpr std::uintmax_t mebibyte = 1 << 20;

std::int64_t MillisecondsSince(std::chrono::steady_clock::time_point start) {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start).count();
}

void Report(const std::string& group, const std::string& measure, std::uintmax_t value, const std::string& extra) {
    spdlog::info("{} {}: {} {}", group, measure, value, extra);
    EventsManager::Get().Publish(LoadTimeMeasuredEvent{group, measure, std::to_string(value), extra});
}

}  // namespace

LoadTimingTracker::LoadTimingTracker() {
    reports.Run(ReportMemory());
    reports.Run(ReportCaches());
}

void LoadTimingTracker::StartTimer(const std::string& key) {
    if (key.empty()) return;
    if (!Get().running.try_emplace(key, Clock::now()).second) spdlog::error("The timer of {} is already running", key);
}

std::optional<std::int64_t> LoadTimingTracker::FinishTimer(const std::string& key) {
    const auto timer = running.find(key);
    if (timer == running.end()) {
        spdlog::error("There is no running timer of {}", key);
        return std::nullopt;
    }
    const std::int64_t milliseconds = MillisecondsSince(timer->second);
    running.erase(timer);
    return milliseconds;
}

void LoadTimingTracker::StopTimer(const std::string& window) {
    LoadTimingTracker& tracker = Get();
    if (const auto milliseconds = tracker.FinishTimer(window))
        tracker.reports.Run(tracker.ReportWindow(window, *milliseconds));
}

void LoadTimingTracker::StopTimerForPlace(const std::string& request, const std::string& outcome) {
    if (const auto milliseconds = Get().FinishTimer(request))
        Report("request", request, static_cast<std::uintmax_t>(*milliseconds), outcome);
}

Task<> LoadTimingTracker::ReportWindow(std::string window, std::int64_t milliseconds) {
    const Clock::time_point opened = Clock::now();
    for (int frame = 0; frame < settlingFrames; ++frame) co_await NextFrame();
    Report("window", window, static_cast<std::uintmax_t>(milliseconds), std::to_string(MillisecondsSince(opened)));
}

Task<> LoadTimingTracker::ReportMemory() {
    for (;;) {
        co_await Seconds(memoryReportSeconds);
        const struct mallinfo2 memory = mallinfo2();
        Report("memory", "allocated", (memory.uordblks + memory.hblkhd) / mebibyte,
               std::to_string((memory.arena + memory.hblkhd) / mebibyte));
    }
}

Task<> LoadTimingTracker::ReportCaches() {
    if (!Folders::Find() || !Jobs::Find()) co_return;
    const std::filesystem::path folder = Folders::Get().device;
    const std::uintmax_t bytes = co_await RunJob<std::uintmax_t>([folder] { return GetFolderSize(folder); });
    Report("memory", "caches", bytes / mebibyte, "");
}

std::uintmax_t LoadTimingTracker::GetFolderSize(const std::filesystem::path& folder) {
    std::uintmax_t bytes = 0;
    std::error_code vanished;  // files and folders may be deleted meanwhile
    for (std::filesystem::recursive_directory_iterator entry(folder, vanished), end; entry != end;
         entry.increment(vanished))
        if (entry->is_regular_file(vanished)) {
            const std::uintmax_t size = entry->file_size(vanished);
            if (!vanished) bytes += size;
        }
    return bytes;
}

void StartupStopwatch::Start() {
    StartupStopwatch& stopwatch = Get();
    stopwatch.start = std::chrono::steady_clock::now();
    stopwatch.milliseconds.reset();
}

void StartupStopwatch::Stop(const std::string& screen) {
    StartupStopwatch& stopwatch = Get();
    if (!stopwatch.start) {
        spdlog::error("The stopwatch for {} was never started", screen);
        return;
    }
    if (!stopwatch.milliseconds) stopwatch.milliseconds = MillisecondsSince(*stopwatch.start);
    spdlog::info("{} after {} ms", screen, *stopwatch.milliseconds);
    if (!screen.empty()) EventsManager::Get().Publish(ElapsedTimeEvent{screen, *stopwatch.milliseconds});
}

}  // namespace Quenvel
