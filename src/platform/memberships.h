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

// The price for the first period, for players who never had the product.
struct IntroductoryPrice {
    double price = 0;
    std::string priceText;
    CalendarUnit unit = CalendarUnit::Day;
    int units = 0;
};
BOOST_DESCRIBE_STRUCT(IntroductoryPrice, (), (price, priceText, unit, units))

enum class MembershipPeriod { Week, Month, TwoMonths, ThreeMonths, SixMonths, Year };
BOOST_DESCRIBE_ENUM(MembershipPeriod, Week, Month, TwoMonths, ThreeMonths, SixMonths, Year)

// A membership that the store sells. An offering may contain one package for each period.
struct MembershipPackage {
    std::string offering;
    std::string product;      // the ID at the store
    std::string entitlement;  // the ID of the access that members get
    MembershipPeriod period = MembershipPeriod::Month;
    double price = 0;
    std::string priceText;  // as the store writes it
    std::optional<IntroductoryPrice> introduction;
};
BOOST_DESCRIBE_STRUCT(MembershipPackage, (), (offering, product, entitlement, period, price, priceText, introduction))

// A membership that the player has subscribed to. It renews until it is cancelled, and is active until it expires.
struct MembershipContract {
    std::string transaction;  // the ID of the first payment
    MembershipPackage package;
    DateTime paidUntil;
    bool isEnded = false;
};
BOOST_DESCRIBE_STRUCT(MembershipContract, (), (transaction, package, paidUntil, isEnded))

// The memberships of a player.
struct MembershipCustomer {
    std::vector<MembershipContract> active;
    std::vector<MembershipContract> past;

    bool Has(std::string_view entitlement) const;
    bool HasEnded(std::string_view entitlement) const;  // whether the latest one was cancelled; it may still be active
    bool HasEverBought(std::string_view product) const;
};

// The external service for memberships. Requests throw if the service can't be reached or doesn't respond within 30
// seconds.
class Memberships : public Current<Memberships> {
  public:
    explicit Memberships(std::filesystem::path path) : file(std::move(path)) {}

    // Also transfers memberships to this player: those of the former IDs, and those from before the first login.
    Task<MembershipCustomer> LogIn(std::string userId, std::vector<std::string> formerIds = {});
    Task<std::vector<MembershipPackage>> GetOfferings();
    Task<MembershipCustomer> Restore();

    // `Buy` completes once the store's dialog is closed and the payment is confirmed.
    struct Sale {
        std::optional<MembershipCustomer> customer;  // nullopt if nothing was sold or the outcome is unknown
        std::string error;
    };
    static constexpr const char* cancelled = "cancelled";
    static constexpr const char* alreadyOwned = "already_owned";
    static constexpr const char* notConfirmed = "not_confirmed";  // the payment may have succeeded
    Task<Sale> Buy(MembershipPackage package);
    void End(const std::string& transaction);  // cancels the renewal

    // Data about the player for advertisers. It is sent only to this service.
    void SetAttributes(const std::map<std::string, std::string>& attributes);

    std::vector<MembershipPackage> onSale;  // the service's catalog; set from the game's configuration

    // For tests.
    struct Forced {
        std::string error;      // the result of a purchase; empty if it is paid without asking
        bool isSilent = false;  // the service never responds
    };
    std::optional<Forced> forced;

  private:
    Task<> AwaitService() const;
    Task<std::string> Sell(MembershipPackage package);  // returns an error, or empty text if it is paid
    Task<std::string> Ask(MembershipPackage package) const;
    MembershipCustomer Customer() const;

    const std::filesystem::path file;
    std::string user;                                      // empty before the login
    std::map<std::string, std::string> pendingAttributes;  // set before the login
};

}  // namespace Quenvel
