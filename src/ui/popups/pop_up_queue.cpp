#include "ui/popups/pop_up_queue.h"

#include <algorithm>

#include "core/logging/logger.h"

namespace Quenvel {

namespace {

using Names = std::vector<std::string>;

// Returns an empty text if the lists are valid.
std::string FindConfigurationError(const Names& names, const Names& fallbacks) {
    for (const std::string& name : names)
        if (std::ranges::find(fallbacks, name) != fallbacks.end())
            return "Checker can be added only to one collection - hard or soft!\n popup name is: " + name;
    for (const Names* const list : {&names, &fallbacks})
        for (auto name = list->begin(); name != list->end(); ++name)
            if (std::find(name + 1, list->end(), *name) != list->end())
                return fmt::format("Checker {} was added twice!", *name);
    return "";
}

}  // namespace

std::unique_ptr<IPopUp> PopUpRegistry::Make(const std::string& name) const {
    const auto maker = makers.find(name);
    return maker == makers.end() ? nullptr : maker->second();
}

PopUpQueue::PopUpQueue(const Names& names, const Names& fallbacks) {
    if (const std::string error = FindConfigurationError(names, fallbacks); !error.empty()) {
        Logger::LogError(*this, "{}", error);
        return;
    }
    for (const auto* const list : {&names, &fallbacks}) {
        firstFallback = popUps.size();
        for (const std::string& name : *list)
            if (std::unique_ptr<IPopUp> popUp = PopUpRegistry::Get().Make(name)) popUps.push_back(std::move(popUp));
    }
    for (const auto& popUp : popUps) popUp->Init();
}

PopUpQueue::~PopUpQueue() {
    Stop();
    for (const auto& popUp : popUps) popUp->Dispose();
}

void PopUpQueue::Show(Action done) {
    const auto newBatch = std::make_shared<Batch>();
    for (std::size_t i = 0; i < popUps.size(); ++i) {
        if (i >= firstFallback && !newBatch->due.empty()) break;
        if (popUps[i]->Check()) newBatch->due.push_back(popUps[i].get());
    }
    newBatch->done = std::move(done);
    batch = newBatch;
    ShowNext();
}

void PopUpQueue::Stop() { batch = nullptr; }

void PopUpQueue::ShowNext() {
    const std::shared_ptr<Batch> current = batch;
    if (current->due.empty()) {
        batch = nullptr;
        if (current->done) current->done();
        return;
    }
    IPopUp* const next = current->due.front();
    current->due.erase(current->due.begin());
    // The callback does nothing if the batch has been stopped or replaced in the meantime.
    next->Show([this, shown = std::weak_ptr(current)] {
        if (const auto shownBatch = shown.lock(); shownBatch && shownBatch == batch) ShowNext();
    });
}

}  // namespace Quenvel
