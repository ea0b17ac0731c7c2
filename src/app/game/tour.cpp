#include "app/game/tour.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <fstream>
#include <iostream>
#include <set>

#include "app/game/game_process.h"
#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "economy/ads/advertisement_window.h"
#include "story/chapter/chapter_finished_window.h"
#include "story/chapter/game_controller.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

using Clock = std::chrono::steady_clock;

double MillisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// The CPU time of the game's thread. Unlike real time, it doesn't depend on what else runs on the machine.
double CpuMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// The memory in use now, in MB.
long MemoryInUse() {
    long reservedPages = 0;
    long usedPages = 0;
    std::ifstream("/proc/self/statm") >> reservedPages >> usedPages;
    return usedPages * sysconf(_SC_PAGESIZE) >> 20;
}

template <class T>
T Median(std::vector<T> values) {
    if (values.empty()) return {};
    std::ranges::sort(values);
    return values[values.size() / 2];
}

// Simulates a player who reads every screen and taps whatever continues the game.
class Tour {
  public:
    // The pictures are numbered from `firstPicture`.
    Tour(std::filesystem::path pictures, const GameOptions& options, std::size_t firstPicture)
        : folder(std::move(pictures)), number(firstPicture), size(options.screen.size), game(options) {
        std::filesystem::create_directories(folder / "shapes");
    }

    bool Start();    // until the first screen is open; returns false if that takes over 30 seconds
    void Welcome();  // answers the onboarding questions, opens a book and returns to the library
    bool Play();
    void Settle();
    void PrintFigures() const;

  private:
    void Step(double seconds);
    static std::string Screen();
    void TakePicture();
    void TakeShapes(const std::string& name);
    void TapToContinue();
    static Node* FindShown(std::string_view name);

    const std::filesystem::path folder;
    std::size_t number;
    const Vec size;
    GameProcess game;
    const Clock::time_point start = Clock::now();
    double firstScreen = 0;
    std::vector<double> idleFrames;
    std::vector<double> drawnFrames;
    double longestFrame = 0;  // in real time, including waits
    std::vector<long> memory;
    std::set<std::string> seen;
};

void Tour::Step(double seconds) {
    const Clock::time_point begin = Clock::now();
    const double startOfWork = CpuMilliseconds();
    game.engine.loop.Step(seconds);
    const bool isDrawn = game.engine.screen.LastFrame().drawnPixels > 0;
    (isDrawn ? drawnFrames : idleFrames).push_back(CpuMilliseconds() - startOfWork);
    longestFrame = std::max(longestFrame, MillisecondsSince(begin));
}

// Waits until everything has loaded and a person would have read the screen.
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
    DefaultWindow* const top = WindowsManager::GetTopWindow();
    visit(top ? top->Root() : Stage::Get().Root());  // a window covers what lies behind it
    return found;
}

// The name of the current screen: that of the top window, or of what the scene shows.
std::string Tour::Screen() {
    if (DefaultWindow* const top = WindowsManager::GetTopWindow()) return top->GetWindowPath();
    for (const char* const part : {"menu", "speech", "thought", "narrator", "stepWithSkip", "stepWithSelection",
                                   "stepWithSelectionInterests", "findingBook", "stepWithSelectBook"})
        if (FindShown(part)) return part;
    return "scene";
}

void Tour::TakePicture() {
    std::string name = Screen();
    if (!seen.insert(name).second) return;
    std::ranges::replace(name, '/', '_');
    const std::string file = fmt::format("{:02}_{}", number++, name);
    game.engine.screen.SavePicture(folder / (file + ".png"));
    TakeShapes(file);
    std::cout << "  " << file << ".png" << std::endl;
}

// Takes small pictures of the same moment on a tablet, a usual phone and a long phone.
void Tour::TakeShapes(const std::string& name) {
    const auto show = [this](Vec pixels) {
        game.engine.screen.Resize(pixels);
        // Takes several frames: content that is too high shrinks, then its pictures are loaded in the new size.
        for (int i = 0; i < 3; ++i) {
            game.engine.loop.Step(0);
            game.engine.jobs.WaitUntilIdle();
        }
        game.engine.loop.Step(0);
    };
    for (const Vec shape : {Vec{480, 640}, {360, 640}, {288, 640}}) {
        show(shape);
        game.engine.screen.SavePicture(folder / "shapes" / fmt::format("{}_{}x{}.png", name, shape.x, shape.y));
    }
    show(size);
}

// Taps the first of these buttons that is visible. If there is none, taps the scene, which continues the story.
void Tour::TapToContinue() {
    if (WindowsManager::IsWindowOpen<AdvertisementWindow>()) return;  // closing it early would lose the reward
    for (const std::string_view name :
         {"readButton", "play", "payAndPlay", "keyFree", "yes", "confirmFree", "confirm", "confirmButton", "collect",
          "option", "tag", "skipButton", "button", "1", "0", "closeButton"})
        if (Node* const node = FindShown(name); node && node->IsInteractive()) {
            game.engine.stage.input.Tap(*node);
            return;
        }
    game.engine.stage.input.Tap(Vec{540, 700});
}

bool Tour::Start() {
    Detail::LoadedConfig<StartConfig>::Get().value.ShowCheats = false;  // the testers' questions would stop it
    game.Start();
    while (!GameManager::Get().StartupCompleted && MillisecondsSince(start) < 30'000) Step(0.001);
    firstScreen = MillisecondsSince(start);
    return GameManager::Get().StartupCompleted;
}

void Tour::Welcome() {
    if (!Start()) return;
    // Always the same book, so that the figures of different tours are comparable.
    RemoteConfigProvider::Get().Override(keys::HardOnboardingBook, "rainy_street");
    for (int taps = 0; taps < 60 && !ScenesService::IsGameSceneActive(); ++taps) {
        Settle();
        TakePicture();
        TapToContinue();
    }
    Settle();
    if (GameController* const story = GameController::Find()) story->ExitChapter(true);
    Settle();
}

bool Tour::Play() {
    if (!Start()) return false;
    bool hasRead = false;
    for (int taps = 0; taps < 400; ++taps) {
        Settle();
        memory.push_back(MemoryInUse());
        TakePicture();
        // The chapter is over when its final window opens or the reading scene closes.
        hasRead = hasRead || GameController::Find();
        if (WindowsManager::IsWindowOpen<ChapterFinishedWindow>() || (hasRead && !GameController::Find())) return true;
        TapToContinue();
    }
    return false;
}

void Tour::PrintFigures() const {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    std::cout << fmt::format("second start {:.0f} ms, memory {} MB, at most {} MB\n", firstScreen, Median(memory),
                             usage.ru_maxrss / 1024);
    std::cout << fmt::format("idle frame {:.2f} ms, drawn frame {:.1f} ms, longest {:.0f} ms, {:.0f} ms with waiting\n",
                             Median(idleFrames), Median(drawnFrames),
                             drawnFrames.empty() ? 0 : std::ranges::max(drawnFrames), longestFrame);
}

// Runs in a process of its own, so that the next start finds only what is on disk, like any second start.
void PlayFirstRun(const std::filesystem::path& pictures, const GameOptions& options) {
    std::cout.flush();  // or both processes print what is buffered
    const pid_t process = fork();
    if (process == 0) {
        Tour(pictures, options, 1).Welcome();
        _exit(0);
    }
    if (process > 0) waitpid(process, nullptr, 0);
}

}  // namespace

int RunTour(const std::filesystem::path& pictures, GameOptions options) {
    options.data = pictures / "player";
    options.screen.isOffscreen = true;
    options.sound = Audio::Output::Silence;
    std::filesystem::remove_all(*options.data);
    PlayFirstRun(pictures, options);
    Tour tour(pictures, options, 11);
    const bool isFinished = tour.Play();
    tour.PrintFigures();
    if (!isFinished) std::cout << "The tour did not reach the end of the chapter.\n";
    return isFinished ? 0 : 1;
}

}  // namespace Quenvel
