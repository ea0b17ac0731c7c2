#include "platform/sync/sums.h"

#include <gtest/gtest.h>

#include <boost/json.hpp>

namespace Quenvel {
namespace {

TEST(CloudSums, WhatTwoPhonesAddCountsOnBothOrTheseAreOtherRecords) {
    const struct {
        const char *before, *here, *there, *sum;  // none: no sum
    } cases[] = {
        {"100", "90", "80", "70"},
        {"100", "0", "20", "0"},
        {"null", "2", "3", "5"},
        {"4.5", "9.25", "5.5", "10.25"},
        {"4.5", "5", "4.5", "5"},
        {R"([{"Type":1,"Points":1,"Taken":false}])", R"([{"Type":1,"Points":2,"Taken":true}])",
         R"([{"Type":1,"Points":4,"Taken":false}])", R"([{"Type":1,"Points":5,"Taken":true}])"},
        {R"([{"Books":{"a":1}}])", R"([{"Books":{"a":2,"b":1}}])", R"([{"Books":{"a":1,"c":3}}])",
         R"([{"Books":{"a":2,"b":1,"c":3}}])"},
        {"null", R"([{"Type":1,"Points":1}])", R"([{"Type":1,"Points":2}])", R"([{"Type":1,"Points":3}])"},
        {"null", R"([{"Points":1,"Taken":false}])", R"([{"Points":2,"Taken":true}])", R"([{"Points":3,"Taken":true}])"},
        {R"([{"Type":1,"Points":3}])", R"([{"Type":2,"Points":1}])", R"([{"Type":1,"Points":4}])", nullptr},
        {R"([{"Type":1,"Points":3}])", R"([{"Type":2,"Points":1}])", R"([{"Type":2,"Points":1}])", nullptr},
        {R"([{"Points":3}])", "[]", R"([{"Points":4}])", nullptr},
    };
    for (const auto& [before, here, there, sum] : cases)
        for (const bool isText : {false, true}) {
            const auto read = [isText](const char* text) {
                const boost::json::value value = boost::json::parse(text);
                return isText && value.is_array() ? boost::json::value(text) : value;
            };
            const auto added = AddUp(read(before), read(here), read(there), {"Points", "Books"});
            EXPECT_EQ(added, sum ? std::optional(read(sum)) : std::nullopt) << before << " " << here << " " << there;
        }
}

TEST(CloudSums, WhatOnlyGrowsHoldsAllThatEitherPhoneAdds) {
    const struct {
        const char *here, *there, *all;
    } cases[] = {
        {"[0,2]", "[0,1]", "[0,1,2]"},
        {"4", "7", "7"},
        {"7", "4", "7"},
        {R"({"1":{"0":[1]}})", R"({"1":{"0":[0],"1":[2]},"3":{}})", R"({"1":{"0":[0,1],"1":[2]},"3":{}})"},
        {R"("[\"a\"]")", R"("[\"b\"]")", R"("[\"b\",\"a\"]")"},
        {R"("a")", R"("b")", R"("a")"},
    };
    for (const auto& [here, there, all] : cases)
        EXPECT_EQ(Unite(boost::json::parse(here), boost::json::parse(there)), boost::json::parse(all)) << here;
}

}  // namespace
}  // namespace Quenvel
