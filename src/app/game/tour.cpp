#include "app/game/tour.h"

#include <sys/resource.h>

#include <algorithm>
#include <chrono>
#include <iostream>
#include <set>

#include "app/game/game_process.h"
#include "core/game_core.h"
#include "story/chapter/chapter_finished_window.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

using Clock = std::chrono::steady_clock;

double MillisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// A player who reads what is there and taps what leads on.
class Tour {
  public:
    explicit Tour(std::filesystem::path pictures) : folder(std::move(pictures)) {
        std::filesystem::create_directories(folder);
    }

    bool Play();
    void PrintFigures() const;

  private:
    void Step(double seconds);
    void Settle();
    static std::string Screen();
    void TakePicture();
    void TapWhatLeadsOn();
    static Node* FindShown(std::string_view name);

    const std::filesystem::path folder;
    GameProcess game{{.data = folder / "player", .screen = {.isOffscreen = true}, .sound = Audio::Output::Silence}};
    const Clock::time_point start = Clock::now();
    double firstScreen = 0;
    std::vector<double> frames;
    std::set<std::string> seen;
};

void Tour::Step(double seconds) {
    const Clock::time_point begin = Clock::now();
    game.engine.loop.Step(seconds);
    frames.push_back(MillisecondsSince(begin));
}

// Until nothing is on its way and a person would have read the screen.
void Tour::Settle() {
    for (int i = 0; i < 45; ++i) {
        game.engine.jobs.WaitUntilIdle();
        Step(1.0 / 30);
    }
}

Node* Tour::FindShown(std::string_view name) {
    Node* found = nullptr;
    const std::function<void(Node&)> visit = [&](Node& node) {
        if (!node.IsActive() || !node.IsVisible() || node.GetPose().opacity <= 0) return;
        if (node.name == name) found = &node;
        for (Node* const inner : node.Nodes()) visit(*inner);
    };
    visit(Stage::Get().Root());
    return found;
}

// What a person would call the screen: the window in front, or what the reading scene shows.
std::string Tour::Screen() {
    if (DefaultWindow* const top = WindowsManager::GetTopWindow()) return top->GetWindowPath();
    for (const char* const part : {"menu", "speech", "thought", "narrator"})
        if (FindShown(part)) return part;
    return "scene";
}

void Tour::TakePicture() {
    std::string name = Screen();
    if (!seen.insert(name).second) return;
    std::ranges::replace(name, '/', '_');
    const std::string file = fmt::format("{:02}_{}.png", seen.size(), name);
    game.engine.screen.SavePicture(folder / file);
    std::cout << "  " << file << std::endl;
}

// What leads on, the most telling first; elsewhere a tap goes on with the story.
void Tour::TapWhatLeadsOn() {
    for (const std::string_view name : {"readButton", "play", "payAndPlay", "keyFree", "yes", "confirmFree", "confirm",
                                        "confirmButton", "1", "0", "closeButton"})
        if (Node* const node = FindShown(name); node && node->IsInteractive()) {
            game.engine.stage.input.Tap(*node);
            return;
        }
    game.engine.stage.input.Tap(Vec{540, 700});
}

bool Tour::Play() {
    game.Start();
    while (!GameCore::Manager().StartupCompleted && MillisecondsSince(start) < 30'000) Step(0.001);
    firstScreen = MillisecondsSince(start);
    if (!GameCore::Manager().StartupCompleted) return false;
    for (int taps = 0; taps < 400; ++taps) {
        Settle();
        TakePicture();
        if (WindowsManager::IsWindowOpen<ChapterFinishedWindow>()) return true;
        TapWhatLeadsOn();
    }
    return false;
}

void Tour::PrintFigures() const {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    std::vector<double> sorted = frames;
    std::ranges::sort(sorted);
    std::cout << fmt::format(
        "first screen after {:.0f} ms, peak memory {} MB, median frame {:.2f} ms, longest {:.1f} ms\n", firstScreen,
        usage.ru_maxrss / 1024, sorted[sorted.size() / 2], sorted.back());
}

}  // namespace

int RunTour(const std::filesystem::path& pictures) {
    std::filesystem::remove_all(pictures / "player");
    Tour tour(pictures);
    const bool arrived = tour.Play();
    tour.PrintFigures();
    if (!arrived) std::cout << "The tour did not get through.\n";
    return arrived ? 0 : 1;
}

}  // namespace Quenvel
