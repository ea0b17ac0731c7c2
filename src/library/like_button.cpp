#include "library/like_button.h"

#include "engine/motion/tween.h"
#include "engine/text/strings.h"
#include "library/likes_service.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"

namespace Quenvel {

namespace {
LikesService& Likes() { return LikesService::Get(); }
}  // namespace

void LikeButton::OnCreated() {
    Root().Tapped.Connect(this, &LikeButton::Toggle);
    Likes().LikeChanged.Connect(this, [this](const std::string& id, bool) {
        if (id == bookId) Refresh();
    });
}

void LikeButton::SetBook(const std::string& id, std::string newPlace) {
    bookId = id;
    place = std::move(newPlace);
    Refresh();
}

void LikeButton::Toggle() {
    const bool isLiked = Likes().ToggleLike(bookId, place);
    if (isLiked) {
        SoundManager::Get().Player.PlaySfx("like");
        Animate(*liked, {Property::Scale, 0.4f, 1, 0.22f, Ease::Overshoot});
    }
    Toggled.Raise(isLiked);
}

void LikeButton::Refresh() {
    const bool isLiked = Likes().IsLiked(bookId);
    liked->SetActive(isLiked);
    unliked->SetActive(!isLiked);
    const std::int64_t count = Likes().CountLikes(bookId);
    leftLabel->SetActive(count > 0);
    leftLabel->SetText(ReplaceAll(Localization::ShortNumber(count), "K", "k"));
}

}  // namespace Quenvel
