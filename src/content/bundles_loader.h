#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>

#include "content/bundles/asset_bundle.h"

namespace Quenvel {

// Takes single records out of bundles of their own and closes the bundles again. It does not give up: a bundle that
// can't be had is asked for again, after a pause that doubles each time up to half a minute; one that does not exist is
// not.
class BundlesLoader {
  public:
    // A bundle that is already on its way, or that lacked its record, is not asked for again: false, and nobody is
    // called. `onFirstFailure` says that the record will come late or never.
    template <class T>
    bool Load(const std::string& bundleName, std::function<void(const std::shared_ptr<T>&)> onSuccess,
              std::function<void()> onFirstFailure = {}) {
        const Take take = [onSuccess = std::move(onSuccess)](AssetBundle& bundle) {
            const std::shared_ptr<T> record = bundle.Load<T>();
            if (record) onSuccess(record);
            return record != nullptr;
        };
        return Start(bundleName, ShortTypeName<T>(), take, std::move(onFirstFailure));
    }

  private:
    using Take = std::function<bool(AssetBundle&)>;
    bool Start(const std::string& bundleName, const std::string& type, Take take, std::function<void()> onFirstFailure);
    Task<> Bring(std::string bundleName, std::string type, Take take, std::function<void()> onFirstFailure);

    std::set<std::string> inProgress;
    Tasks loads;
};

}  // namespace Quenvel
