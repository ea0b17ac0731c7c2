#include "platform/store_review.h"

#include "engine/net/json_lines.h"

namespace Quenvel {

Task<> StoreReview::Ask() {
    co_await NextFrame();
    if (isForcedToFail) throw std::runtime_error("the store doesn't respond");
    AppendJsonLine(outbox, {{"time", FrameLoop::Get().Now().ToText()}, {"asked_for", "review"}});
}

}  // namespace Quenvel
