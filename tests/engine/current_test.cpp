#include "engine/current.h"

#include <gtest/gtest.h>

#include <memory>

namespace Quenvel {
namespace {

TEST(CurrentTest, ReplacedObjectDoesNotComeBack) {
    struct Service : Current<Service> {};
    auto service = std::make_unique<Service>();
    service = std::make_unique<Service>();  // the new one is constructed before the old one is destroyed
    EXPECT_EQ(Service::Find(), service.get());
    service.reset();
    EXPECT_EQ(Service::Find(), nullptr);
    EXPECT_THROW(Service::Get(), std::logic_error);
}

}  // namespace
}  // namespace Quenvel
