#include "core/config/remote_config_provider.h"

#include "core/events/events_manager.h"
#include "core/logging/load_timing.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "platform/remote_values.h"

namespace Quenvel {

namespace {

constexpr std::string_view on = "1";

// Returns nullptr if the member is missing or null.
const json::value* Member(const json::value* in, std::string_view key) {
    const json::object* const object = in ? in->if_object() : nullptr;
    const json::value* const member = object ? object->if_contains(key) : nullptr;
    return member && !member->is_null() ? member : nullptr;
}
const json::value* MemberOr(const json::value* in, std::string_view key, std::string_view fallbackKey) {
    const json::value* const member = Member(in, key);
    return member ? member : Member(in, fallbackKey);
}
const json::value* MemberOrDefault(const json::value* in, std::string_view key) { return MemberOr(in, key, "default"); }

// Falls back to the default campaign first, then to the default media source.
const json::value* FindByCampaign(const json::value* filter, const Audience& player) {
    std::string_view source = player.mediaSource, campaign = player.campaign;
    for (;;) {
        const json::value* const creatives = MemberOrDefault(MemberOrDefault(filter, source), campaign);
        if (const json::value* const value = MemberOrDefault(creatives, player.creative)) return value;
        if (campaign != "default")
            campaign = "default";
        else if (source != "default")
            source = "default";
        else
            return nullptr;
    }
}

const json::value* FindByAudience(const json::value* audiences, const Audience& player) {
    const json::value* value = nullptr;
    if (player.isMarketing) {
        value = FindByCampaign(Member(audiences, "marketing_filter"), player);
        if (!value) value = Member(audiences, "marketing");
    } else {
        if (player.isListedAddress) value = Member(audiences, "ip");
        if (!value) value = Member(audiences, "organic");
    }
    return value ? value : Member(audiences, "default");
}

bool IsTable(std::string_view text) { return text.starts_with('{'); }

std::optional<std::string> AsText(const json::value& value) {
    if (const json::string* const text = value.if_string()) return std::string(*text);
    if (value.is_structured() || value.is_null()) return std::nullopt;
    return ToJson(value);
}

}  // namespace

const json::value& RemoteConfigProvider::Value::Json() {
    if (!parsed) try {
            parsed = ParseJson(text);
        } catch (const JsonError& error) {
            spdlog::error("A remote configuration value isn't valid JSON: {}: {}", error.what(), text);
            parsed.emplace();
        }
    return *parsed;
}

std::map<std::string, float> RemoteConfigProvider::GetPriceForSegmentation() {
    return GetOrDefault<std::map<std::string, float>>(keys::PriceForSegmentation);
}

RemoteConfigProvider::RemoteConfigProvider(const std::filesystem::path& defaults) {
    json::error_code failure;
    const json::value file = json::parse(ReadFile(defaults).value_or(""), failure);
    if (!file.is_object()) {
        spdlog::error("{}: cannot read the default values: {}", defaults.string(), failure.message());
        return;
    }
    for (const auto& [name, value] : file.get_object())
        records.push_back(
            {.name = name, .defaultValue = {value.is_string() ? AsText(value).value() : ToJson(value), {}}});
}

// Only the first value counts: a switch that was fetched for some audiences is off for all others, even if its default
// is on.
bool RemoteConfigProvider::IsEnabled(RemoteKey key) {
    const std::vector<Value*> values = ValuesOf(key);
    return !values.empty() && TextIn(*values.front()) == on;
}

std::optional<std::string> RemoteConfigProvider::GetText(RemoteKey key) {
    for (Value* const value : ValuesOf(key))
        if (std::optional<std::string> text = TextIn(*value)) return text;
    return std::nullopt;
}

std::optional<std::string> RemoteConfigProvider::TextIn(Value& value) {
    if (!IsTable(value.text)) return value.text;
    for (const json::value* const candidate : FindCandidates(value))
        if (std::optional<std::string> text = AsText(*candidate)) return text;
    return std::nullopt;
}

std::vector<RemoteConfigProvider::Value*> RemoteConfigProvider::ValuesOf(RemoteKey key) {
    Record* const record = Game::Find() ? Get().Find(key) : nullptr;
    if (!record) return {};
    if (record->fetched.text.empty()) return {&record->defaultValue};
    return {&record->fetched, &record->defaultValue};
}

std::vector<const json::value*> RemoteConfigProvider::FindCandidates(Value& value) {
    std::vector<const json::value*> candidates;
    const auto add = [&candidates](const json::value* candidate) {
        if (candidate && !candidate->is_null()) candidates.push_back(candidate);
    };
    const json::value* const whole = &value.Json();
    if (!IsTable(value.text)) {
        add(whole);
        return candidates;
    }
    const std::function<Audience()>& audience = Get().audience;
    Audience player = audience ? audience() : Audience();
    if (const json::value* const audiences = Member(whole, "complex_config_data")) {
        add(FindByAudience(audiences, player));
        return candidates;
    }
    if (!player.isMarketing) player.mediaSource = player.campaign = "organic";
    if (player.isListedAddress)
        for (const char* const marker : {"listed_ip_1", "listed_ip_2"})
            if (value.text.find(marker) != std::string::npos) {
                player.mediaSource = player.campaign = marker;
                break;
            }
    const json::value* const campaigns = MemberOrDefault(whole, player.mediaSource);
    add(MemberOrDefault(campaigns, player.campaign));
    if (campaigns) add(MemberOr(Member(whole, "all"), player.campaign, "all"));
    add(whole);
    return candidates;
}

RemoteConfigProvider::Record* RemoteConfigProvider::Find(RemoteKey key) {
    const auto record = std::ranges::find(records, key.name, &Record::name);
    return record == records.end() ? nullptr : &*record;
}

Task<> RemoteConfigProvider::Fetch() {
    static const std::string request = "remote_config";
    spdlog::info("Fetching the remote configuration");
    LoadTimingTracker::StartTimerForPlace(request);
    try {
        co_await RemoteValues::Get().Fetch();
    } catch (const std::exception& failure) {
        spdlog::error("The remote configuration cannot be fetched: {}", failure.what());
        LoadTimingTracker::StopTimerForPlace(request, failure.what());
        co_return;
    }
    LoadTimingTracker::StopTimerForPlace(request, "");
    spdlog::info("The remote configuration has been fetched");
}

void RemoteConfigProvider::Activate() {
    RemoteValues::Get().Activate();
    for (Record& record : records) {
        std::string text = testerValue ? testerValue(record.name) : "";
        if (text.empty()) text = RemoteValues::Get().GetText(record.name);
        Override({record.name}, text);
        EventsManager::Get().Publish(RemoteValueLoadedEvent{record.name, record.Active().text});
    }
}

std::string RemoteConfigProvider::GetCampaignBookId(const std::vector<std::string>& bookIds) const {
    const std::string campaign = audience ? audience().campaign : "";
    for (const std::string& id : bookIds)
        if (campaign.ends_with("_bookid_" + id)) return id;
    return "";
}

std::vector<RemoteKey> RemoteConfigProvider::Keys() const {
    std::vector<RemoteKey> keys;
    for (const Record& record : records) keys.push_back({record.name});
    return keys;
}

const std::string& RemoteConfigProvider::TextOf(RemoteKey key) {
    static const std::string none;
    Record* const record = Find(key);
    return record ? record->Active().text : none;
}

void RemoteConfigProvider::Override(RemoteKey key, std::string_view text) {
    if (Record* const record = Find(key)) record->fetched = {std::string(Trim(text)), {}};
}

}  // namespace Quenvel
