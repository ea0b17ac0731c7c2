#include "platform/sync/merge.h"

#include <gtest/gtest.h>

namespace Quenvel {
namespace {

using Values = CloudTree::Values;
using Unsent = std::map<std::string, bool, std::less<>>;

TEST(MergeCopies, KeepsUnsentChangesAndTakesTheRestFromTheServer) {
    MergeRules rules;
    rules.sums["hearts/"];
    rules.sums["points/"] = {{}, "day/"};
    rules.periods["collected/"] = "day/";
    rules.functions["days/"] = Unite;
    rules.units = {{"books/", {"chapter", "place"}, {"chapter"}}};
    const Values early{{"books/a/chapter/", "1"}, {"books/a/place/", "7"}};
    const Values late{{"books/a/chapter/", "3"}, {"books/a/place/", "4"}};
    const Unsent place{{"books/a/place/", false}}, both{{"books/a/chapter/", false}, {"books/a/place/", false}};

    const struct {
        const char* name;
        PlayerCopies copies;
        Values local;  // afterwards
        Unsent unsent;
    } cases[] = {
        {"changed remotely", {{{"a/", "1"}}, {{"a/", "2"}}}, {{"a/", "2"}}, {}},
        {"removed remotely", {{{"a/", "1"}, {"b/", "1"}}, {{"b/", "1"}}}, {{"b/", "1"}}, {}},
        {"changed on both sides",
         {{{"a/", "1"}}, {{"a/", "2"}}, true, {{"a/", false}}},
         {{"a/", "1"}},
         {{"a/", false}}},
        {"removed locally", {{}, {{"a/", "2"}}, true, {{"a/", false}}}, {}, {{"a/", false}}},
        {"new locally", {{{"a/", "1"}}, {}, true, {{"a/", true}}}, {{"a/", "1"}}, {{"a/", true}}},
        {"both have spent hearts",
         {{{"hearts/", "90"}}, {{"hearts/", "80"}}, true, {{"hearts/", false}}, {{"hearts/", 100}}},
         {{"hearts/", "70"}},
         {{"hearts/", false}}},
        {"both have spent the same amount",
         {{{"hearts/", "90"}}, {{"hearts/", "90"}}, true, {{"hearts/", false}}, {{"hearts/", 100}}},
         {{"hearts/", "80"}},
         {{"hearts/", false}}},
        {"both were granted the same reward",
         {{{"hearts/", "105"}},
          {{"hearts/", "110"}},
          true,
          {{"hearts/", false}},
          {{"hearts/", 100}},
          {{"hearts/", 10}}},
         {{"hearts/", "105"}},
         {{"hearts/", false}}},
        {"unreadable on the server",
         {{{"hearts/", "90"}}, {{"hearts/", "8,"}}, true, {{"hearts/", false}}, {{"hearts/", 100}}},
         {{"hearts/", "90"}},
         {{"hearts/", false}}},
        {"a new day remotely",
         {{{"day/", "1"}, {"points/", "9"}}, {{"day/", "2"}, {"points/", "3"}}, true, {{"points/", false}}},
         {{"day/", "2"}, {"points/", "3"}},
         {}},
        {"collected on the last day",
         {{{"day/", "1"}, {"collected/", "true"}}, {{"day/", "2"}}, true, {{"collected/", true}}},
         {{"day/", "2"}},
         {}},
        {"collected on the last day, remotely",
         {{{"day/", "2"}}, {{"day/", "1"}, {"collected/", "true"}}, true, {{"day/", false}}},
         {{"day/", "2"}},
         {{"day/", false}, {"collected/", false}}},
        {"collected today, and another device was started later",
         {{{"day/", R"("2026-03-01T08")"}, {"collected/", "true"}},
          {{"day/", R"("2026-03-01T09")"}},
          true,
          {{"collected/", true}}},
         {{"day/", R"("2026-03-01T09")"}, {"collected/", "true"}},
         {{"collected/", true}}},
        {"a new day locally",
         {{{"day/", "2"}, {"points/", "1"}},
          {{"day/", "1"}, {"points/", "9"}},
          true,
          {{"day/", false}, {"points/", false}},
          {{"points/", 5}}},
         {{"day/", "2"}, {"points/", "1"}},
         {{"day/", false}, {"points/", false}}},
        {"a new day locally, with nothing done yet on either",
         {{{"day/", "2"}, {"points/", "0"}}, {{"day/", "1"}, {"points/", "9"}}, true, {{"day/", false}}},
         {{"day/", "2"}, {"points/", "0"}},
         {{"day/", false}, {"points/", false}}},
        {"a new day on both sides",
         {{{"day/", "2"}, {"points/", "9"}},
          {{"day/", "2"}, {"points/", "3"}},
          true,
          {{"day/", false}, {"points/", false}},
          {{"points/", 50}}},
         {{"day/", "2"}, {"points/", "12"}},
         {{"day/", false}, {"points/", false}}},
        {"a new day on both sides, a later one remotely",
         {{{"day/", "2"}, {"points/", "9"}},
          {{"day/", "3"}, {"points/", "1"}},
          true,
          {{"day/", false}, {"points/", false}}},
         {{"day/", "3"}, {"points/", "1"}},
         {}},
        {"collected on both sides",
         {{{"days/", "[1]"}}, {{"days/", "[2]"}}, true, {{"days/", false}}},
         {{"days/", "[2,1]"}},
         {{"days/", false}}},
        {"read further remotely", {early, late, true, place}, late, {}},
        {"read further locally", {late, early, true, place}, late, both},
        {"read on both sides, further remotely", {early, late, true, both, {{"books/a/chapter/", 0}}}, late, {}},
        {"gone back locally", {early, late, true, both, {{"books/a/chapter/", 3}}}, early, both},
        {"data of an account found later wins, and missing data is added",
         {{{"a/b/c/d/e/", "1"}, {"a/b/c/d/f/", "1"}, {"hearts/", "30"}},
          {{"a/b/c/d/e/", "2"}},
          false,
          {},
          {},
          {{"hearts/", 20}}},
         {{"a/b/c/d/e/", "2"}, {"hearts/", "10"}},
         {{"hearts/", true}}},
    };
    for (const auto& [name, given, local, unsent] : cases) {
        SCOPED_TRACE(name);
        PlayerCopies copies = given;
        for (const auto& [path, value] : MergeCopies(rules, copies)) {
            copies.local.erase(path);
            if (!value.is_null()) copies.local[path] = ToJson(value);
        }
        EXPECT_EQ(copies.local, local);
        EXPECT_EQ(copies.unsent, unsent);
    }
}

}  // namespace
}  // namespace Quenvel
