#include "platform/cloud_sums.h"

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

}  // namespace
}  // namespace Quenvel
