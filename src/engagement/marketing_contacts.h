#pragma once

#include <boost/describe.hpp>
#include <string>
#include <vector>

#include "core/services/game_services.h"
#include "engine/current.h"

namespace Quenvel {

// A subscriber of the newsletter, in the format of the marketing service.
struct ContactField {
    std::string type;
    std::string value;
};
BOOST_DESCRIBE_STRUCT(ContactField, (), (type, value))

struct ContactAdditionalField {
    int id = 0;
    std::string value;
};
BOOST_DESCRIBE_STRUCT(ContactAdditionalField, (), (id, value))

struct MarketingContact {
    std::vector<ContactField> channels;
    std::vector<ContactAdditionalField> fields;
};
BOOST_DESCRIBE_STRUCT(MarketingContact, (), (channels, fields))

// Sends the address of each new subscriber to the marketing service.
class MarketingContactService : public GameService, public Current<MarketingContactService> {
  public:
    static MarketingContact ContactOf(const std::string& address);
    static Task<> SendUser(MarketingContact contact);

  private:
    Task<bool> Start() override;
};

}  // namespace Quenvel
