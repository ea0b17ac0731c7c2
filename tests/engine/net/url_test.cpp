#include "engine/net/url.h"

#include <gtest/gtest.h>

namespace Quenvel {
namespace {

TEST(UrlTest, OnlyTheFirstParametersOfALongLinkAreRead) {
    std::string link = "quenvel://open?";
    for (int i = 0; i < 5000; ++i) link += "a=1&";
    EXPECT_EQ(ParseQuery(link + "b=2"), (OrderedMap<std::string, std::string>{{"a", "1"}}));
}

}  // namespace
}  // namespace Quenvel
