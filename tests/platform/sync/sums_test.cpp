#include "platform/sync/sums.h"

#include <gtest/gtest.h>

#include <boost/json.hpp>

namespace Quenvel {
namespace {

TEST(MergeSums, AddsUpBothChangesUnlessRecordsDiffer) {
    const struct {
        const char *base, *local, *remote, *sum;  // nullptr if the records differ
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
        {R"([{"id":"a","Taken":true},{"id":"b","Taken":true}])", R"([{"id":"b","Taken":true},{"id":"a","Taken":true}])",
         R"([{"id":"a","Taken":false},{"id":"b","Taken":true},{"id":"c","Points":1}])",
         R"([{"id":"b","Taken":true},{"id":"a","Taken":false},{"id":"c","Points":1}])"},
    };
    for (const auto& [base, local, remote, sum] : cases)
        for (const bool isText : {false, true}) {
            const auto read = [isText](const char* text) {
                const boost::json::value value = boost::json::parse(text);
                return isText && value.is_array() ? boost::json::value(text) : value;
            };
            const auto added = MergeSums(read(base), read(local), read(remote), {"Points", "Books"});
            EXPECT_EQ(added, sum ? std::optional(read(sum)) : std::nullopt) << base << " " << local << " " << remote;
        }
}

TEST(Unite, KeepsEverythingFromBothSides) {
    const struct {
        const char *local, *remote, *all;
    } cases[] = {
        {"[0,2]", "[0,1]", "[0,1,2]"},
        {"4", "7", "7"},
        {"7", "4", "7"},
        {R"({"1":{"0":[1]}})", R"({"1":{"0":[0],"1":[2]},"3":{}})", R"({"1":{"0":[0,1],"1":[2]},"3":{}})"},
        {R"("[\"a\"]")", R"("[\"b\"]")", R"("[\"b\",\"a\"]")"},
        {R"({"book":"2026-05-04"})", R"({"book":"2026-05-06"})", R"({"book":"2026-05-06"})"},
    };
    for (const auto& [local, remote, all] : cases)
        EXPECT_EQ(Unite(boost::json::parse(local), boost::json::parse(remote)), boost::json::parse(all)) << local;
}

}  // namespace
}  // namespace Quenvel
