#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "core/logging/logger.h"

namespace Quenvel {

// Decides whether an offer's window can be shown now, and shows it.
class IOfferRule {
  public:
    using Action = std::function<void()>;

    virtual ~IOfferRule() = default;
    virtual bool CanShow() = 0;
    virtual void Show(const std::string& place, Action closed) = 0;
    bool TryShow(const std::string& place, Action closed) {
        if (!CanShow()) return false;
        Show(place, std::move(closed));
        return true;
    }
};

// For windows without a rule. All functions throw.
class PlaceholderOfferRule : public IOfferRule {
    bool CanShow() override { throw std::logic_error("this offer has no rule yet"); }
    void Show(const std::string&, Action) override { throw std::logic_error("this offer has no rule yet"); }
};

// Finds rules by the exact type of their window, so that callers need to know only the window. Windows without a rule
// are never shown.
//     OffersWaterfallService::Get().TryShow<ShopWindow>(place, [this] { GoOn(); });
class OfferRules {
  public:
    using Action = IOfferRule::Action;

    template <class Window>
    void Add(std::unique_ptr<IOfferRule> rule) {
        names[ShortTypeName(typeid(Window))] = rule.get();
        rules[typeid(Window)] = std::move(rule);
    }
    // Finds a rule by the class name of its window. Returns nullptr if there is none.
    IOfferRule* FindByName(const std::string& window) const {
        const auto rule = names.find(window);
        return rule == names.end() ? nullptr : rule->second;
    }
    template <class Window>
    bool CanShow() const {
        IOfferRule* const rule = Find(typeid(Window));
        return rule && rule->CanShow();
    }
    template <class Window>
    void Show(const std::string& place, Action closed = {}) const {
        if (IOfferRule* const rule = Find(typeid(Window))) rule->Show(place, std::move(closed));
    }
    template <class Window>
    bool TryShow(const std::string& place, Action closed = {}) const {
        IOfferRule* const rule = Find(typeid(Window));
        return rule && rule->TryShow(place, std::move(closed));
    }

  private:
    IOfferRule* Find(const std::type_info& window) const {
        const auto rule = rules.find(window);
        if (rule != rules.end()) return rule->second.get();
        spdlog::error("There is no rule for showing {}", ShortTypeName(window));
        return nullptr;
    }
    std::unordered_map<std::type_index, std::unique_ptr<IOfferRule>> rules;
    std::unordered_map<std::string, IOfferRule*> names;
};

}  // namespace Quenvel
