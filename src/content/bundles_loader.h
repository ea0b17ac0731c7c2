#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>

#include "content/bundles/asset_bundle.h"

namespace Quenvel {

// Loads records that have a bundle of their own, and closes the bundles again. Failed downloads are retried until they
// succeed, with a delay that doubles each time: a missing bundle may still be published.
class BundlesLoader {
  public:
    // Returns false, and calls neither callback, if the bundle is being loaded already or lacks the record.
    // `onFirstFailure` means that the record will come late or never.
    template <class T>
    bool Load(const std::string& bundleName, std::function<void(const std::shared_ptr<T>&)> onSuccess,
              std::function<void()> onFirstFailure = {}) {
        const ReadRecord readRecord = [onSuccess = std::move(onSuccess)](AssetBundle& bundle) {
            const std::shared_ptr<T> record = bundle.Load<T>();
            if (record) onSuccess(record);
            return record != nullptr;
        };
        return Start(bundleName, ShortTypeName<T>(), readRecord, std::move(onFirstFailure));
    }

  private:
    using ReadRecord = std::function<bool(AssetBundle&)>;
    bool Start(const std::string& bundleName, const std::string& type, ReadRecord readRecord,
               std::function<void()> onFirstFailure);
    Task<> LoadWithRetries(std::string bundleName, std::string type, ReadRecord readRecord,
                           std::function<void()> onFirstFailure);

    std::set<std::string> inProgress;  // also contains bundles that lack their record
    Tasks loads;
};

}  // namespace Quenvel
