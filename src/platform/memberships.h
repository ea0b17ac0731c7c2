#pragma once

#include <boost/describe.hpp>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/current.h"
#include "engine/loop/task.h"
#include "engine/text/date_time.h"
#include "engine/text/json.h"

namespace Quenvel {

enum class CalendarUnit { Day, Week, Month, Year };
BOOST_DESCRIBE_ENUM(CalendarUnit, Day, Week, Month, Year)

// What holds at first, for those who never had the product.
struct IntroductoryPrice {
    double price = 0;
    std::string priceText;
    CalendarUnit unit = CalendarUnit::Day;
    int units = 0;
};
BOOST_DESCRIBE_STRUCT(IntroductoryPrice, (), (price, priceText, unit, units))

enum class MembershipPeriod { Week, Month, TwoMonths, ThreeMonths, SixMonths, Year };
BOOST_DESCRIBE_ENUM(MembershipPeriod, Week, Month, TwoMonths, ThreeMonths, SixMonths, Year)

// A membership as the store sells it. The game asks for an offering, which may hold one of them for each period.
struct MembershipPackage {
    std::string offering;
    std::string product;      // the store's id
    std::string entitlement;  // what its members may do
    MembershipPeriod period = MembershipPeriod::Month;
    double price = 0;
    std::string priceText;  // as the store writes it
    std::optional<IntroductoryPrice> introduction;
};
BOOST_DESCRIBE_STRUCT(MembershipPackage, (), (offering, product, entitlement, period, price, priceText, introduction))

// Something that the player has subscribed to. It renews until it is ended, and holds until it runs out.
struct MembershipContract {
    std::string transaction;  // the first payment
    MembershipPackage package;
    DateTime paidUntil;
    bool isEnded = false;
};
BOOST_DESCRIBE_STRUCT(MembershipContract, (), (transaction, package, paidUntil, isEnded))

// What the service knows of a player.
struct MembershipCustomer {
    std::vector<MembershipContract> active;
    std::vector<MembershipContract> past;

    bool Has(std::string_view entitlement) const;
    bool HasEnded(std::string_view entitlement) const;  // it may still hold for a while
    bool EverBought(std::string_view product) const;
};

// The outside service that knows who is a member of what. Every request ends: with what is asked for, or it throws
// when the service can't be reached or doesn't answer within half a minute.
class Memberships : public Current<Memberships> {
  public:
    explicit Memberships(std::filesystem::path itsFile) : file(std::move(itsFile)) {}

    // What the service knows under the former ids, or from before anybody had logged in, is this player's from then on.
    Task<MembershipCustomer> LogIn(std::string userId, std::vector<std::string> formerIds = {});
    Task<std::vector<MembershipPackage>> GetOfferings();
    Task<MembershipCustomer> Restore();

    // Ends when the store's sheet has closed and the payment is confirmed.
    struct Sale {
        std::optional<MembershipCustomer> customer;  // none: nothing was sold, or nobody knows yet
        std::string error;
    };
    static constexpr const char* cancelled = "cancelled";
    static constexpr const char* alreadyOwned = "already_owned";
    static constexpr const char* notConfirmed = "not_confirmed";  // perhaps it was paid
    Task<Sale> Buy(MembershipPackage package);
    void End(const std::string& transaction);

    // What is known of the player for those who advertise. It goes nowhere but to the service.
    void SetAttributes(const std::map<std::string, std::string>& attributes);

    std::vector<MembershipPackage> onSale;  // the service's own list; the game's configuration stands in for it

    // For tests.
    struct Forced {
        std::string error;      // of a purchase; empty: it is paid without a question
        bool isSilent = false;  // the service never answers
    };
    std::optional<Forced> forced;

  private:
    Task<> Reach() const;
    Task<std::string> Sell(MembershipPackage package);  // yields why not; empty: it is paid
    Task<std::string> Ask(MembershipPackage package) const;
    MembershipCustomer Customer() const;

    const std::filesystem::path file;
    std::string user;                           // empty: nobody has logged in
    std::map<std::string, std::string> untold;  // attributes from before
};

}  // namespace Quenvel
