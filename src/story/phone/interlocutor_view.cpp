#include "story/phone/interlocutor_view.h"

#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/script/line_text.h"
#include "ui/localization/localization.h"

namespace Quenvel {

bool InterlocutorView::IsGroup(const std::string& id) { return !id.empty() && !CurrentBook().FindHeroByKey(id); }

void InterlocutorView::Show(const std::string& id) {
    const bool isGroup = IsGroup(id);
    const std::string shownName = id.empty() ? "" : SpeakerName(id, CurrentBook().Saves());
    name->SetText(EscapeMarkup(shownName));
    status->SetText(Localization::TranslateForBook(isGroup ? "TXT_GROUP_CHAT" : "TXT_ONLINE"));
    letter->SetText(isGroup ? EscapeMarkup(Characters(shownName, 0, 1)) : "");
    if (const BookHeroStatePtr hero = isGroup || id.empty() ? nullptr : CurrentBook().FindHeroByKey(id))
        face->ShowHero(*hero);
}

}  // namespace Quenvel
