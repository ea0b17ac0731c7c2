#include "engine/render/untrusted_pictures.h"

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

constexpr rlim_t maxSeconds = 5;         // of CPU time
constexpr unsigned maxWait = 30;         // seconds of real time, because a blocked process uses no CPU time
constexpr rlim_t maxMemory = 512 << 20;  // bytes, in addition to those of the program itself

constexpr int exitWithMessage = 1;  // the exit status if the output is an error message instead of a picture

// A file in memory, which exists until it is closed by the last process that has it open.
struct MemoryFile {
    MemoryFile() : number(memfd_create("picture", MFD_CLOEXEC)) {
        if (number < 0) throw std::system_error(errno, std::generic_category(), "cannot create a file in memory");
    }
    ~MemoryFile() { close(number); }
    MemoryFile(const MemoryFile&) = delete;
    MemoryFile& operator=(const MemoryFile&) = delete;
    fs::path Path() const { return fmt::format("/proc/self/fd/{}", number); }

    const int number;
};

// The input of the process: the request, then the key and the bytes of each layer, each with its length.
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
T Take(std::string_view& rest) {
    T value;
    std::memcpy(&value, rest.data(), sizeof value);
    rest.remove_prefix(sizeof value);
    return value;
}
std::string TakeText(std::string_view& rest) {
    const auto size = Take<std::size_t>(rest);
    const std::string text(rest.substr(0, size));
    rest.remove_prefix(text.size());
    return text;
}

// Returns the status of `waitpid`.
int RunProcess(const MemoryFile& input, const MemoryFile& output) {
    const std::string program = fs::read_symlink("/proc/self/exe").parent_path() / "draw_picture";
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, input.number, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, output.number, STDOUT_FILENO);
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

void Limit(__rlimit_resource resource, rlim_t max) {
    const rlimit limit{max, max};
    setrlimit(resource, &limit);
}

}  // namespace

DecodedPicture DecodeOutOfProcess(const std::vector<PictureSource>& layers, const PictureRequest& request) {
    const MemoryFile input;
    const MemoryFile output;
    std::ofstream stream(input.Path(), std::ios::binary);
    Put(stream, request);
    for (const PictureSource& layer : layers) {
        PutText(stream, layer.key);
        PutText(stream, layer.read());
        if (stream.tellp() > static_cast<std::streamoff>(maxMemory))
            throw std::runtime_error(fmt::format("{}: its layers are too large", layer.key));
    }
    stream.close();
    if (!stream) throw std::runtime_error(fmt::format("{}: there is not enough memory", layers.front().key));
    const int status = RunProcess(input, output);
    if (WIFEXITED(status) && WEXITSTATUS(status) == exitWithMessage)
        throw std::runtime_error(ReadFile(output.Path()).value_or("").substr(0, 300));
    if (status != 0)
        throw std::runtime_error(fmt::format("{}: it takes too long or too much memory", layers.front().key));
    std::optional<DecodedPicture> picture = LoadPixels(output.Path());
    if (!picture) throw std::runtime_error(fmt::format("{}: it cannot be decoded", layers.front().key));
    return std::move(*picture);
}

int RunPictureDecoder() try {
    mallopt(M_ARENA_MAX, 1);  // otherwise, each thread reserves more memory than the limit allows
    rlim_t pages = 0;
    std::ifstream("/proc/self/statm") >> pages;
    Limit(RLIMIT_AS, pages * static_cast<rlim_t>(sysconf(_SC_PAGESIZE)) + maxMemory);
    Limit(RLIMIT_CPU, maxSeconds);
    alarm(maxWait);
    Limit(RLIMIT_CORE, 0);

    const std::string input = ReadFile("/proc/self/fd/0").value_or("");
    std::string_view rest = input;
    const auto request = Take<PictureRequest>(rest);
    std::vector<PictureSource> layers;
    while (!rest.empty()) {
        const std::string key = TakeText(rest);
        layers.push_back({key, [bytes = TakeText(rest)] { return bytes; }});
    }
    std::cout << ToCacheFile(DecodePicture(layers, request)) << std::flush;
    return std::cout ? 0 : 2;
} catch (const std::exception& error) {
    std::cout << error.what() << std::flush;
    return exitWithMessage;
}

}  // namespace Quenvel
