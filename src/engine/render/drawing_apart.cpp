#include "engine/render/drawing_apart.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <malloc.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <iostream>
#include <system_error>

#include "engine/loop/jobs.h"
#include "engine/render/pixel_cache.h"
#include "engine/storage/files.h"

namespace Quenvel {

namespace fs = std::filesystem;

namespace {

constexpr rlim_t mostSeconds = 5;         // of work, on all processors together
constexpr unsigned longestWait = 30;      // seconds on the clock: what is stuck works no more
constexpr rlim_t mostMemory = 512 << 20;  // beyond what the program itself takes

constexpr int saysWhy = 1;  // how the program ends when it gives a reason in place of a drawing

// In memory, and gone with the last who holds it.
struct PassingFile {
    PassingFile() : number(memfd_create("picture", MFD_CLOEXEC)) {
        if (number < 0) throw std::system_error(errno, std::generic_category(), "a picture can't be passed on");
    }
    ~PassingFile() { close(number); }
    PassingFile(const PassingFile&) = delete;
    PassingFile& operator=(const PassingFile&) = delete;
    fs::path Path() const { return fmt::format("/proc/self/fd/{}", number); }

    const int number;
};

// What is to be drawn: the request, then the key and the bytes of each layer, with their lengths.
static_assert(std::is_trivially_copyable_v<PictureRequest>);

template <class T>
void Put(std::ostream& stream, const T& value) {
    stream.write(reinterpret_cast<const char*>(&value), sizeof value);
}
void PutText(std::ostream& stream, const std::string& text) {
    Put(stream, text.size());
    stream << text;
}

template <class T>
T Take(std::string_view& order) {
    T value;
    std::memcpy(&value, order.data(), sizeof value);
    order.remove_prefix(sizeof value);
    return value;
}
std::string TakeText(std::string_view& order) {
    const auto size = Take<std::size_t>(order);
    const std::string text(order.substr(0, size));
    order.remove_prefix(text.size());
    return text;
}

// Gives what `waitpid` says.
int RunDrawing(const PassingFile& order, const PassingFile& drawing) {
    const std::string program = fs::read_symlink("/proc/self/exe").parent_path() / "draw_picture";
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, order.number, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, drawing.number, STDOUT_FILENO);
    posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
    char* arguments[] = {const_cast<char*>(program.c_str()), nullptr};
    pid_t process = 0;
    const int failure = posix_spawn(&process, program.c_str(), &files, nullptr, arguments, environ);
    posix_spawn_file_actions_destroy(&files);
    if (failure != 0) throw std::system_error(failure, std::generic_category(), program);
    {
        const Jobs* const jobs = Jobs::Find();
        const std::stop_callback end(jobs ? jobs->Closing() : std::stop_token(), [process] { kill(process, SIGKILL); });
        siginfo_t ended;
        while (waitid(P_PID, static_cast<id_t>(process), &ended, WEXITED | WNOWAIT) < 0 && errno == EINTR) continue;
    }
    int status = 0;
    waitpid(process, &status, 0);
    return status;
}

void Limit(__rlimit_resource resource, rlim_t most) {
    const rlimit limit{most, most};
    setrlimit(resource, &limit);
}

}  // namespace

DecodedPicture DrawApart(const std::vector<PictureSource>& layers, const PictureRequest& request) {
    const PassingFile order;
    const PassingFile drawing;
    std::ofstream stream(order.Path(), std::ios::binary);
    Put(stream, request);
    for (const PictureSource& layer : layers) {
        PutText(stream, layer.key);
        PutText(stream, layer.read());
        if (stream.tellp() > static_cast<std::streamoff>(mostMemory))
            throw std::runtime_error(fmt::format("{}: its layers are too large", layer.key));
    }
    stream.close();
    if (!stream) throw std::runtime_error(fmt::format("{}: there is no memory to draw it", layers.front().key));
    const int status = RunDrawing(order, drawing);
    if (WIFEXITED(status) && WEXITSTATUS(status) == saysWhy)
        throw std::runtime_error(ReadFile(drawing.Path()).value_or("").substr(0, 300));
    if (status != 0)
        throw std::runtime_error(fmt::format("{}: it takes too long or too much memory", layers.front().key));
    std::optional<DecodedPicture> picture = FindPixels(drawing.Path());
    if (!picture) throw std::runtime_error(fmt::format("{}: it can't be drawn", layers.front().key));
    return std::move(*picture);
}

int DrawForAnother() try {
    mallopt(M_ARENA_MAX, 1);  // each thread would set aside more than there is
    rlim_t pages = 0;
    std::ifstream("/proc/self/statm") >> pages;
    Limit(RLIMIT_AS, pages * static_cast<rlim_t>(sysconf(_SC_PAGESIZE)) + mostMemory);
    Limit(RLIMIT_CPU, mostSeconds);
    alarm(longestWait);
    Limit(RLIMIT_CORE, 0);

    const std::string order = ReadFile("/proc/self/fd/0").value_or("");
    std::string_view rest = order;
    const auto request = Take<PictureRequest>(rest);
    std::vector<PictureSource> layers;
    while (!rest.empty()) {
        const std::string key = TakeText(rest);
        layers.push_back({key, [bytes = TakeText(rest)] { return bytes; }});
    }
    std::cout << ToFile(DecodePicture(layers, request)) << std::flush;
    return std::cout ? 0 : 2;
} catch (const std::exception& error) {
    std::cout << error.what() << std::flush;
    return saysWhy;
}

}  // namespace Quenvel
