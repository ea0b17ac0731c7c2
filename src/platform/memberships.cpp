#include "platform/memberships.h"

#include <algorithm>

#include "engine/storage/files.h"
#include "platform/local_platform.h"

namespace Quenvel {

namespace {

constexpr double timeout = 30;  // real seconds

DateTime AddUnits(DateTime begin, CalendarUnit unit, int units) {
    switch (unit) {
        case CalendarUnit::Day: return begin.PlusDays(units);
        case CalendarUnit::Week: return begin.PlusDays(7 * units);
        case CalendarUnit::Month: return begin.PlusMonths(units);
        case CalendarUnit::Year: return begin.PlusMonths(12 * units);
    }
    return begin;
}

DateTime NextPayment(DateTime last, MembershipPeriod period) {
    if (period == MembershipPeriod::Week) return last.PlusDays(7);
    constexpr int months[] = {0, 1, 2, 3, 6, 12};
    return last.PlusMonths(months[static_cast<int>(period)]);
}

void Renew(MembershipContract& contract, DateTime now) {
    while (!contract.isEnded && contract.paidUntil <= now) {
        contract.paidUntil = NextPayment(contract.paidUntil, contract.package.period);
        contract.package.introduction.reset();  // the regular price applies from now on
    }
}

struct Account {
    std::vector<MembershipContract> contracts;
    std::map<std::string, std::string> attributes;
};
BOOST_DESCRIBE_STRUCT(Account, (), (contracts, attributes))
using Accounts = std::map<std::string, Account>;  // by user

Accounts ReadAccounts(const std::filesystem::path& file) try {
    return FromJson<Accounts>(ReadFile(file).value_or("{}"));
} catch (const JsonError& error) {
    spdlog::error("The damaged memberships were renamed to {}: {}", MoveAside(file).string(), error.what());
    return {};
}

template <class Change>
void EditAccount(const std::filesystem::path& file, const std::string& user, const Change& change) {
    Accounts accounts = ReadAccounts(file);
    const std::string before = ToJson(accounts);
    change(accounts[user]);
    // Each start sends the same attributes again and waits for the disk, so don't write unchanged data.
    if (const std::string after = ToJson(accounts); after != before) WriteFile(file, after);
}

// If both accounts have an active contract for the same product, only one remains, with the paid time of both.
void Merge(Account& account, Account other, DateTime now) {
    for (const auto& [name, value] : other.attributes) account.attributes[name] = value;
    for (MembershipContract& contract : account.contracts) Renew(contract, now);
    for (MembershipContract& contract : other.contracts) {
        Renew(contract, now);
        const auto isSame = [&](const MembershipContract& one) {
            return one.package.product == contract.package.product && std::min(one.paidUntil, contract.paidUntil) > now;
        };
        if (const auto same = std::ranges::find_if(account.contracts, isSame); same != account.contracts.end()) {
            contract.paidUntil = DateTime(contract.paidUntil.SinceYearOne() + (same->paidUntil - now));
            account.contracts.erase(same);
        }
        account.contracts.push_back(std::move(contract));
    }
}

std::string PriceDue(const MembershipPackage& package) {
    return package.introduction ? package.introduction->priceText : package.priceText;
}

}  // namespace

bool MembershipCustomer::Has(std::string_view entitlement) const {
    return std::ranges::any_of(active, [&](const auto& one) { return one.package.entitlement == entitlement; });
}
bool MembershipCustomer::HasEnded(std::string_view entitlement) const {
    const auto matches = [&](const auto& one) { return one.isEnded && one.package.entitlement == entitlement; };
    return std::ranges::any_of(Has(entitlement) ? active : past, matches);
}
bool MembershipCustomer::HasEverBought(std::string_view product) const {
    const auto matches = [&](const auto& one) { return one.package.product == product; };
    return std::ranges::any_of(active, matches) || std::ranges::any_of(past, matches);
}

// --- Requests --------------------------------------------------------------------------------------------------------

Task<> Memberships::AwaitService() const {
    co_await NextFrame();
    const bool isSilent = forced && forced->isSilent;
    if (isSilent) co_await RealSeconds(timeout);
    if (isSilent || !Http::Get().IsReachable()) throw std::runtime_error("The membership service doesn't respond");
}

Task<MembershipCustomer> Memberships::LogIn(std::string userId, std::vector<std::string> formerIds) {
    co_await AwaitService();
    user = std::move(userId);
    formerIds.emplace_back();
    Accounts accounts = ReadAccounts(file);
    for (const std::string& former : formerIds) {
        if (former == user || !accounts.contains(former)) continue;
        Merge(accounts[user], std::move(accounts.extract(former).mapped()), FrameLoop::Get().Now());
        WriteFile(file, ToJson(accounts));
    }
    SetAttributes(std::exchange(pendingAttributes, {}));
    co_return Customer();
}

Task<MembershipCustomer> Memberships::Restore() {
    co_await AwaitService();
    if (user.empty()) throw std::runtime_error("Nobody has logged in");
    co_return Customer();
}

Task<std::vector<MembershipPackage>> Memberships::GetOfferings() {
    co_await AwaitService();
    std::vector<MembershipPackage> offerings = onSale;
    for (MembershipPackage& package : offerings) {
        if (package.product.empty()) package.product = package.offering;
        package.priceText = StoreClient::PriceText(package.price);
        if (package.introduction) package.introduction->priceText = StoreClient::PriceText(package.introduction->price);
    }
    co_return offerings;
}

// --- Sales -----------------------------------------------------------------------------------------------------------

Task<Memberships::Sale> Memberships::Buy(MembershipPackage package) {
    Sale sale;
    sale.error = co_await Sell(std::move(package));
    if (!sale.error.empty()) co_return sale;
    try {
        sale.customer = co_await Restore();
    } catch (const std::exception&) {
        sale.error = notConfirmed;
    }
    co_return sale;
}

Task<std::string> Memberships::Sell(MembershipPackage package) {
    if (!Http::Get().IsReachable()) co_return "no_network";
    const MembershipCustomer customer = Customer();
    const auto isSame = [&](const MembershipContract& one) { return one.package.product == package.product; };
    if (std::ranges::any_of(customer.active, isSame)) co_return alreadyOwned;
    if (customer.HasEverBought(package.product)) package.introduction.reset();

    std::string error = co_await Ask(package);
    if (!error.empty()) co_return error;
    const DateTime now = FrameLoop::Get().Now();
    const auto& first = package.introduction;
    const DateTime paidUntil = first ? AddUnits(now, first->unit, first->units) : NextPayment(now, package.period);
    EditAccount(file, user, [&](Account& account) {
        account.contracts.push_back({.transaction = RandomId(), .package = package, .paidUntil = paidUntil});
    });
    co_return "";
}

Task<std::string> Memberships::Ask(MembershipPackage package) const {
    co_await NextFrame();
    if (forced) co_return forced->error;
    if (!LocalPlatform::Get().ask) co_return "";
    const std::string price = PriceDue(package);
    Task<std::optional<StoreFailure>> asking =
        LocalPlatform::Get().ask({.product = package.product, .price = price, .membership = std::move(package)});
    const std::optional<StoreFailure> failure = co_await asking;
    if (!failure) co_return "";
    if (failure == StoreFailure::UserCancelled) co_return cancelled;
    if (failure == StoreFailure::DuplicateTransaction) co_return alreadyOwned;
    co_return boost::describe::enum_to_string(*failure, "");
}

void Memberships::End(const std::string& transaction) {
    EditAccount(file, user, [&](Account& account) {
        for (MembershipContract& contract : account.contracts)
            if (contract.transaction == transaction) {
                Renew(contract, FrameLoop::Get().Now());
                contract.isEnded = true;
            }
    });
}

void Memberships::SetAttributes(const std::map<std::string, std::string>& attributes) {
    if (user.empty()) {
        pendingAttributes = attributes;  // in memory only, as each start sets them again
        return;
    }
    EditAccount(file, user, [&](Account& account) {
        for (const auto& [name, value] : attributes) account.attributes[name] = value;
    });
}

MembershipCustomer Memberships::Customer() const {
    MembershipCustomer customer;
    const DateTime now = FrameLoop::Get().Now();
    Accounts accounts = ReadAccounts(file);
    for (MembershipContract& contract : accounts[user].contracts) {
        Renew(contract, now);
        (contract.paidUntil > now ? customer.active : customer.past).push_back(std::move(contract));
    }
    return customer;
}

}  // namespace Quenvel
