#include "story/chapter/in_book_pop_up_controller.h"

#include "core/game_config.h"

namespace Quenvel {

struct InBookPopUpsConfig {
    static constexpr std::string_view file = "book_pop_ups.json";
    std::vector<std::string> chapterStart;
    std::vector<std::string> chapterEnd;
};
BOOST_DESCRIBE_STRUCT(InBookPopUpsConfig, (), (chapterStart, chapterEnd))

InBookPopUpController::InBookPopUpController()
    : start(Config<InBookPopUpsConfig>().chapterStart), end(Config<InBookPopUpsConfig>().chapterEnd) {}

}  // namespace Quenvel
