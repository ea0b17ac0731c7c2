#include <gtest/gtest.h>

#include "platform/sync/joining.h"

namespace Quenvel {
namespace {

using Values = CloudTree::Values;
using Notes = std::map<std::string, bool, std::less<>>;

TEST(Joining, WhatIsToBeSentStaysAndTheRestIsAsTheServerHasIt) {
    SharedValues rules;
    rules.sums["hearts/"];
    rules.sums["points/"] = {{}, "day/"};
    rules.joins["days/"] = Unite;
    rules.stories = {"books/", {"chapter", "place"}, {"chapter"}};
    const Values early{{"books/a/chapter/", "1"}, {"books/a/place/", "7"}};
    const Values late{{"books/a/chapter/", "3"}, {"books/a/place/", "4"}};
    const Notes place{{"books/a/place/", false}};

    const struct {
        const char* name;
        TwoCopies copies;
        Values here;  // afterwards
        Notes unsent;
    } cases[] = {
        {"changed there", {{{"a/", "1"}}, {{"a/", "2"}}}, {{"a/", "2"}}, {}},
        {"removed there", {{{"a/", "1"}, {"b/", "1"}}, {{"b/", "1"}}}, {{"b/", "1"}}, {}},
        {"changed on both", {{{"a/", "1"}}, {{"a/", "2"}}, true, {{"a/", false}}}, {{"a/", "1"}}, {{"a/", false}}},
        {"removed here", {{}, {{"a/", "2"}}, true, {{"a/", false}}}, {}, {{"a/", false}}},
        {"new here", {{{"a/", "1"}}, {}, true, {{"a/", true}}}, {{"a/", "1"}}, {{"a/", true}}},
        {"both have spent",
         {{{"hearts/", "90"}}, {{"hearts/", "80"}}, true, {{"hearts/", false}}, {{"hearts/", 100}}},
         {{"hearts/", "70"}},
         {{"hearts/", false}}},
        {"both have spent the same",
         {{{"hearts/", "90"}}, {{"hearts/", "90"}}, true, {{"hearts/", false}}, {{"hearts/", 100}}},
         {{"hearts/", "80"}},
         {{"hearts/", false}}},
        {"both were given the same",
         {{{"hearts/", "105"}},
          {{"hearts/", "110"}},
          true,
          {{"hearts/", false}},
          {{"hearts/", 100}},
          {{"hearts/", 10}}},
         {{"hearts/", "105"}},
         {{"hearts/", false}}},
        {"nobody can read what is there",
         {{{"hearts/", "90"}}, {{"hearts/", "8,"}}, true, {{"hearts/", false}}, {{"hearts/", 100}}},
         {{"hearts/", "90"}},
         {{"hearts/", false}}},
        {"a new day there",
         {{{"day/", "1"}, {"points/", "9"}}, {{"day/", "2"}, {"points/", "3"}}, true, {{"points/", false}}},
         {{"day/", "2"}, {"points/", "3"}},
         {}},
        {"a new day on both",
         {{{"day/", "2"}, {"points/", "9"}},
          {{"day/", "2"}, {"points/", "3"}},
          true,
          {{"day/", false}, {"points/", false}},
          {{"points/", 50}}},
         {{"day/", "2"}, {"points/", "12"}},
         {{"day/", false}, {"points/", false}}},
        {"collected on both",
         {{{"days/", "[1]"}}, {{"days/", "[2]"}}, true, {{"days/", false}}},
         {{"days/", "[2,1]"}},
         {{"days/", false}}},
        {"read further there", {early, late, true, place}, late, {}},
        {"read further here",
         {late, early, true, place},
         late,
         {{"books/a/chapter/", false}, {"books/a/place/", false}}},
        {"an account found later holds, and gets what it lacks",
         {{{"a/b/c/d/e/", "1"}, {"a/b/c/d/f/", "1"}, {"hearts/", "30"}},
          {{"a/b/c/d/e/", "2"}},
          false,
          {},
          {},
          {{"hearts/", 20}}},
         {{"a/b/c/d/e/", "2"}, {"hearts/", "10"}},
         {{"hearts/", true}}},
    };
    for (const auto& [name, given, here, unsent] : cases) {
        SCOPED_TRACE(name);
        TwoCopies copies = given;
        for (const auto& [path, value] : JoinCopies(rules, copies)) {
            copies.here.erase(path);
            if (!value.is_null()) copies.here[path] = ToJson(value);
        }
        EXPECT_EQ(copies.here, here);
        EXPECT_EQ(copies.unsent, unsent);
    }
}

}  // namespace
}  // namespace Quenvel
