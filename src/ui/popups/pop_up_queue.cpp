#include "ui/popups/pop_up_queue.h"

#include <algorithm>

#include "core/logging/logger.h"

namespace Quenvel {

namespace {

using Names = std::vector<std::string>;

// Empty when nothing is wrong.
std::string FaultIn(const Names& names, const Names& further) {
    for (const std::string& name : names)
        if (std::ranges::find(further, name) != further.end())
            return "Checker can be added only to one collection - hard or soft!\n popup name is: " + name;
    for (const Names* const list : {&names, &further})
        for (auto name = list->begin(); name != list->end(); ++name)
            if (std::find(name + 1, list->end(), *name) != list->end())
                return fmt::format("Checker {} was added twice!", *name);
    return "";
}

}  // namespace

std::unique_ptr<IPopUp> PopUpKinds::Make(const std::string& name) const {
    const auto maker = makers.find(name);
    return maker == makers.end() ? nullptr : maker->second();
}

PopUpQueue::PopUpQueue(const Names& names, const Names& further) {
    if (const std::string fault = FaultIn(names, further); !fault.empty()) {
        Logger::LogError(*this, "{}", fault);
        return;
    }
    for (const auto* const list : {&names, &further}) {
        furtherFrom = popUps.size();
        for (const std::string& name : *list)
            if (std::unique_ptr<IPopUp> popUp = Game::The<PopUpKinds>().Make(name)) popUps.push_back(std::move(popUp));
    }
    for (const auto& popUp : popUps) popUp->Init();
}

PopUpQueue::~PopUpQueue() {
    Stop();
    for (const auto& popUp : popUps) popUp->Dispose();
}

void PopUpQueue::Show(Action done) {
    const auto begun = std::make_shared<Walk>();
    for (std::size_t i = 0; i < popUps.size(); ++i) {
        if (i >= furtherFrom && !begun->due.empty()) break;
        if (popUps[i]->Check()) begun->due.push_back(popUps[i].get());
    }
    begun->done = std::move(done);
    walk = begun;
    ShowNext();
}

void PopUpQueue::Stop() { walk = nullptr; }

void PopUpQueue::ShowNext() {
    const std::shared_ptr<Walk> current = walk;
    if (current->due.empty()) {
        walk = nullptr;
        if (current->done) current->done();
        return;
    }
    IPopUp* const next = current->due.front();
    current->due.erase(current->due.begin());
    // A walk that has ended or given way hears no more of its pop-ups.
    next->Show([this, shown = std::weak_ptr(current)] {
        if (const auto still = shown.lock(); still && still == walk) ShowNext();
    });
}

}  // namespace Quenvel
