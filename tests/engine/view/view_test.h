#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/view/panel.h"
#include "engine/view/stage.h"
#include "source_folder.h"

namespace Quenvel {

// Provides a stage with the style of the game. The tests write their own layouts.
class ViewTest : public testing::Test {
  protected:
    ViewTest() : folder(std::filesystem::temp_directory_path() / ("quenvel_view_" + std::to_string(getpid()))) {
        std::filesystem::create_directories(folder);
        layouts.LoadStyle(QUENVEL_SOURCE_DIR "/src/ui/style");
    }
    ~ViewTest() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& name, const std::string& code) {
        std::ofstream(folder / (name + ".lua")) << code;
        layouts.Reload();
        layouts.AddFolder(folder);
    }
    Node& Show(const std::string& code) {
        Write("shown", code);
        Node& node = static_cast<Node&>(stage.Root().Adopt(layouts.Build("shown")));
        loop.Step(0);
        return node;
    }
    template <class T = Node>
    T& Find(const std::string& name) {
        T* const found = stage.Root().FindNode<T>(name);
        if (!found) throw std::runtime_error("no element " + name);
        return *found;
    }
    void Drag(Vec from, Vec to, int steps = 10) {
        stage.input.PointerDown(from);
        for (int i = 1; i <= steps; ++i) {
            stage.input.PointerMove(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
            loop.Step(0.016);
        }
        stage.input.PointerUp(to);
    }
    void RunFor(double seconds) {
        for (double time = 0; time < seconds - 1e-9; time += 0.01) loop.Step(0.01);
    }

    const std::filesystem::path folder;
    FrameLoop loop;
    Scene scene;
    Layouts layouts;
    Screen screen{{.isOffscreen = true, .scale = 0.1f}};
    Stage stage{screen};
};

}  // namespace Quenvel
