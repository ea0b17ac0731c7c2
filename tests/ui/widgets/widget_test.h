#pragma once

#include <gtest/gtest.h>

#include <fstream>

#include "engine/view/text.h"
#include "tests/helpers/test_game.h"

namespace Quenvel {

// Shows layouts that are written in the test itself, in front of the running game.
class WidgetTest : public testing::Test {
  protected:
    WidgetTest() {
        game->engine.loop.SetNow(DateTime(2026, 5, 4, 12));
        game.Start();
    }
    Node& Show(const std::string& parts) {
        const std::string name = "shown_" + std::to_string(++count);
        std::ofstream(game.folder / (name + ".lua"))
            << "return Window { order = 30000, fill = 'page', " << parts << " }";
        Layouts::Get().AddFolder(game.folder);
        page = static_cast<Node&>(game->engine.stage.Root().Adopt(Layouts::Get().Build(name)));
        game.RunFor(0.1);
        return *page;
    }
    template <class T = Node>
    T& Find(const std::string& name) {
        T* const found = page->FindNode<T>(name);
        if (!found) throw std::runtime_error("no element " + name);
        return *found;
    }
    std::string TextOf(const std::string& name) { return Find<Text>(name).GetText(); }

    TestGame game;

  private:
    Ref<Node> page;
    int count = 0;
};

}  // namespace Quenvel
