#include "platform/sync/given_once.h"

#include <cmath>

#include "engine/loop/frame_loop.h"
#include "platform/random_id.h"

namespace Quenvel {

namespace {

// On disk.
struct Gift {
    std::optional<std::int64_t> first;  // of the notes about what it has changed; none: it is owed
    std::map<std::string, double> added;
    json::value what;  // for a payment

    bool IsIn(std::int64_t upTo) const { return first && *first <= upTo; }
};
BOOST_DESCRIBE_STRUCT(Gift, (), (first, added, what))
using Gifts = std::map<std::string, Gift>;

std::map<std::string, double> ReadSums(const GivenOnce& given) {
    std::map<std::string, double> sums;
    for (const auto& [path, counting] : given.values.sums)
        sums[path] = NumberIn(given.player.At(path).Read().Take().value_or(nullptr));
    return sums;
}

void Give(const GivenOnce& given, const CloudNode& record, json::object content, const std::function<void()>& give) {
    content["first"] = given.notes.Last() + 1;
    std::map<std::string, double> added = ReadSums(given);
    give();
    for (const auto& [path, sum] : ReadSums(given)) added[path] = sum - added[path];
    std::erase_if(added, [](const auto& sum) { return sum.second == 0; });
    content["added"] = WriteValue(added);
    record.Write(std::move(content));
}

}  // namespace

void GivenOnce::Deliver(const std::string& payment, json::value what, const std::function<void()>& give) {
    Give(*this, player.Own("deliveries").Child(payment), {{"what", std::move(what)}}, give);
    LookWhatIsOwed();
}

// Its name goes to the other phones among the player's data, for as long as one of them may be without a network.
void GivenOnce::GivePresent(const std::string& name, const std::function<void()>& give) const {
    constexpr int longestTrip = 14;  // days
    const int today = FrameLoop::Get().Now().DaysSince(DateTime());
    const CloudNode presents = player.Data().Child("gifts");
    const auto known = TryFromJson<std::map<std::string, int>>(presents.Read().Take().value_or(nullptr), "gifts");
    for (const auto& [old, day] : known.value_or(std::map<std::string, int>()))
        if (std::abs(day - today) > longestTrip) presents.Child(old).Remove();
    if (presents.Child(name).Read().Take()) return give();  // it comes again: a tester wants it so
    Give(*this, player.Own("gifts").Child(name), {}, [&] {
        presents.Child(name).Write(today);  // first, so that it is sent no later than what it brings
        give();
    });
}

std::vector<std::string> GivenOnce::PaymentsIn(std::int64_t upTo) const {
    std::vector<std::string> payments;
    for (const auto& [payment, gift] : player.Kept<Gifts>("deliveries"))
        if (gift.IsIn(upTo)) payments.push_back(payment);
    return payments;
}

void GivenOnce::Confirm(std::int64_t upTo) const {
    for (const char* const kind : {"deliveries", "gifts"})
        for (const auto& [name, gift] : player.Kept<Gifts>(kind))
            if (gift.IsIn(upTo)) player.Own(kind).Child(name).Remove();
}

std::map<std::string, double> GivenOnce::TakeBack(const CloudTree::Values& there, const CloudTree::Values& payments,
                                                  bool haveMet) {
    std::map<std::string, double> takenBack;
    const auto takeBack = [&takenBack](const Gift& gift) {
        for (const auto& [path, sum] : gift.added) takenBack[path] += sum;
    };
    if (!haveMet) {
        player.Data().Child("gifts").Remove();
        player.Own("gifts").Remove();
    }
    for (const auto& [name, present] : player.Kept<Gifts>("gifts"))
        if (there.contains(CloudTree::Encode({"gifts", name}))) {
            takeBack(present);
            player.Own("gifts").Child(name).Remove();
        }
    for (const auto& [payment, gift] : player.Kept<Gifts>("deliveries")) {
        const auto phone = payments.find(CloudTree::Encode({payment}));
        const bool isDelivered = phone != payments.end();
        if (haveMet && !isDelivered) continue;
        if (!haveMet || phone->second != InstallationId()) takeBack(gift);
        player.Own("deliveries").Child(payment).Write(isDelivered ? json::value() : json::object{{"what", gift.what}});
    }
    LookWhatIsOwed();
    return takenBack;
}

void GivenOnce::LookWhatIsOwed() {
    owed.clear();
    for (const auto& [payment, gift] : player.Kept<Gifts>("deliveries"))
        if (!gift.first) owed[payment] = gift.what;
}

}  // namespace Quenvel
