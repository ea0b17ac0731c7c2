#include <gtest/gtest.h>
#include <spdlog/sinks/base_sink.h>
#include <spdlog/spdlog.h>
#include <unistd.h>

#include <csignal>
#include <deque>
#include <iostream>

// Runs a program of tests. A test that fails or crashes prints the end of its log.

namespace {

class LastLines : public spdlog::sinks::base_sink<std::mutex> {
  public:
    void Clear() {
        const std::lock_guard hold(mutex_);
        lines.clear();
    }
    void Print() {
        const std::unique_lock hold(mutex_, std::try_to_lock);  // a crash may have left it locked
        if (!hold) return;
        for (const std::string& line : lines) std::cout << "    " << line;
        std::cout << std::flush;
    }

  private:
    void sink_it_(const spdlog::details::log_msg& message) override {
        constexpr std::size_t maxLines = 12;
        spdlog::memory_buf_t line;
        formatter_->format(message, line);
        lines.emplace_back(line.data(), line.size());
        if (lines.size() > maxLines) lines.pop_front();
    }
    void flush_() override {}
    std::deque<std::string> lines;
};

class Reporter : public testing::EmptyTestEventListener {
  public:
    Reporter() {
        spdlog::set_default_logger(std::make_shared<spdlog::logger>("tests", log));
#ifndef QUENVEL_SANITIZE  // sanitizers print more about a crash themselves
        for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) std::signal(signal, ReportCrash);
#endif
    }

  private:
    void OnTestStart(const testing::TestInfo& test) override {
        crashMessage = fmt::format("[ CRASHED  ] {}.{}\n", test.test_suite_name(), test.name());
        log->Clear();
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) log->Print();
    }
    static void ReportCrash(int signal) {
        std::signal(signal, SIG_DFL);
        if (write(STDOUT_FILENO, crashMessage.data(), crashMessage.size()) < 0) return;
        alarm(2);  // if the crash has damaged the memory, printing may never end
        log->Print();
        std::raise(signal);
    }

    static inline std::string crashMessage;
    static inline const std::shared_ptr<LastLines> log = std::make_shared<LastLines>();
};

}  // namespace

int main(int count, char** arguments) {
    unsetenv("LANG");  // otherwise new players start in the language of the developer's machine
    unsetenv("LANGUAGE");
    setenv("no_proxy", "*", 1);  // the tests' servers run on this machine
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new Reporter);
    return RUN_ALL_TESTS();
}
