#include "platform/crash_reports.h"

#include <spdlog/sinks/base_sink.h>
#include <spdlog/spdlog.h>

#include <chrono>
#include <memory>
#include <mutex>

#include "engine/net/json_lines.h"

namespace Quenvel {

namespace {

class ErrorSink : public spdlog::sinks::base_sink<std::mutex> {
  public:
    // There is one sink for the whole process, as it can't be added or removed while other threads are logging.
    static ErrorSink& Get() {
        static const std::shared_ptr<ErrorSink> only = [] {
            auto sink = std::make_shared<ErrorSink>();
            spdlog::default_logger()->sinks().push_back(sink);
            return sink;
        }();
        return *only;
    }

    void SendTo(std::filesystem::path file) {
        const std::lock_guard hold(mutex_);
        outbox = std::move(file);
        userId.clear();
        reports = 0;
    }
    void SetUserId(std::string id) {
        const std::lock_guard hold(mutex_);
        userId = std::move(id);
    }

  private:
    void sink_it_(const spdlog::details::log_msg& message) override {
        constexpr int maxPerRun = 1000;
        if (++reports > maxPerRun) return;
        const auto time = std::chrono::duration_cast<std::chrono::seconds>(message.time.time_since_epoch());
        const std::string_view text(message.payload.data(), message.payload.size());
        AppendJsonLine(outbox, {{"time", time.count()}, {"user", userId}, {"error", text}});
    }
    void flush_() override {}

    std::filesystem::path outbox;
    std::string userId;
    int reports = 0;
};

}  // namespace

CrashReports::CrashReports(std::filesystem::path file) {
    ErrorSink::Get().SendTo(std::move(file));
    SetEnabled(true);
}

CrashReports::~CrashReports() { SetEnabled(false); }

void CrashReports::SetUserId(std::string id) { ErrorSink::Get().SetUserId(std::move(id)); }

void CrashReports::SetEnabled(bool isEnabled) {
    ErrorSink::Get().set_level(isEnabled ? spdlog::level::err : spdlog::level::off);
}

}  // namespace Quenvel
