#include <span>

#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "analytics/events/offers.h"
#include "books/story_texts.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/subscription_service.h"
#include "engine/text/strings.h"
#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "story/commands/command_listener.h"
#include "story/dialogue/dialog_system.h"
#include "story/effects/story_effects_director.h"
#include "story/stage/custom_stage.h"
#include "ui/sound/sound_manager.h"
#include "ui/sound/sound_settings.h"

namespace Quenvel {

CommandListener::CommandListener(GameController& controller)
    : controller(controller),
      book(controller.Book()),
      save(book.Saves()),
      hasSound(BookListHelper::HasMarkedExtra(book)) {}

CommandListener::~CommandListener() {
    if (GameController::Find() != &controller) return;  // the next scene already controls the sound
    if (SoundManager* const sounds = SoundManager::Find()) {
        sounds->StopChannel(SoundStopType::WithFades, AudioChannel::Music);
        sounds->StopChannel(SoundStopType::WithFades, AudioChannel::Ambient);
    }
}

// --- The background --------------------------------------------------------------------------------------------------

void CommandListener::RestoreScene() {
    const ScriptText& script = controller.Script();
    // Returns the first clip of this command before the first line of the chapter; empty if there is none.
    const auto initialClip = [&script](std::string_view command) {
        const auto firstLine = std::ranges::find(script.Blocks(), 1, &ScriptBlock::number);
        const ScriptCall* const call =
            script.FindCall(command, static_cast<std::size_t>(firstLine - script.Blocks().begin()));
        return std::string(call ? call->FirstText() : "");
    };
    const std::string music =
        save.currentAudioClipName->empty() ? initialClip("StartMusic") : *save.currentAudioClipName;
    if (!music.empty()) PlayMusic(music);
    // After the start, an empty name means that the story has stopped the ambience.
    const bool isAtStart = save.CurrentProgress() == StoryTexts::startBlock;
    const std::string ambient =
        isAtStart && save.currentAmbientClipName->empty() ? initialClip("StartAmbient") : *save.currentAmbientClipName;
    if (!ambient.empty()) PlayAmbient(ambient);

    // Books from the website and testers' jumps begin in the middle of a chapter, without a saved background.
    const ScriptBlock* const current = script.Find(save.CurrentProgress());
    if (save.currentBackgroundName->empty() && current)
        for (const ScriptBlock& block : std::span(script.Blocks().data(), current + 1))
            for (const ScriptCall& call : block.calls)
                if (call.command == "ShowBackground") save.currentBackgroundName.Set(std::string(call.FirstText()));
    // The name is empty until the story shows the chapter's first background.
    constexpr int blocksWithFirstBackground = 5;
    const ScriptCall* const first =
        save.currentBackgroundName->empty() ? script.FindCall("ShowBackground", blocksWithFirstBackground) : nullptr;
    std::optional<ChapterBackground> background =
        book.GetChapterBackground(first ? first->FirstText() : std::string_view(*save.currentBackgroundName));
    if (!background) background = book.GetChapterBackgroundByIndex(0);
    if (background) Spawn(CustomStage::Get().ChangeBackground(background->picture, background->light, false));
    for (const std::string& effect : *save.currentEffects) StoryEffectsDirector::Get().Add(effect);
}

Task<> CommandListener::ShowBackground(std::string name, ScriptValue still, std::string) {
    DialogSystem::Get().HideCharacters();
    const std::optional<ChapterBackground> background = book.GetChapterBackground(name);
    if (!background) {
        AnalyticsSender::SendEvent(events::ContentError("Background " + name + " doesn't exist. ShowBackground"));
        co_return;
    }
    save.currentBackgroundName.Set(name);
    const bool* const isStill = std::get_if<bool>(&still);
    const bool animate = !(isStill && *isStill);
    if (animate) DialogSystem::Get().CloseTelephone();  // it would hide the new place
    co_await CustomStage::Get().ChangeBackground(background->picture, background->light, animate);
}

Task<> CommandListener::ShowLuxuryOrPoor(std::string luxury, std::string poor) {
    return ShowBackground(book.HasRemData(StoryTexts::luxuryRem) ? luxury : poor, true);
}

// --- Effects ---------------------------------------------------------------------------------------------------------

Task<> CommandListener::ShowEffect(std::string effect) {
    co_await NextFrame();
    if (effect == "moving") {
        co_await StoryEffectsDirector::Get().PlaySeeking();
    } else if (!StoryEffectsDirector::Get().Play(effect)) {
        spdlog::warn("Couldn't find effect to play: {}", effect);
    }
}

void CommandListener::AddEffect(std::string effect) {
    if (!StoryEffectsDirector::Get().Add(effect)) return spdlog::warn("Couldn't find effect to add: {}", effect);
    save.currentEffects.AddIfMissing(effect);
}

void CommandListener::DeleteEffect(std::string effect) {
    if (!StoryEffectsDirector::Get().Remove(effect)) spdlog::warn("Couldn't find effect to remove: {}", effect);
    std::vector<std::string> left = *save.currentEffects;
    std::erase(left, effect);
    save.currentEffects.Set(std::move(left));
}

Task<> CommandListener::ShowHero(std::string hero, std::string emotion) {
    return StoryEffectsDirector::Get().PlayShowCharacter(std::move(hero), std::move(emotion));
}

// --- Sound -----------------------------------------------------------------------------------------------------------

void CommandListener::PlayMusic(const std::string& clip) {
    save.currentAudioClipName.Set(clip);
    if (hasSound) SoundManager::Get().Player.PlayMusic(clip);
}

void CommandListener::PlayAmbient(const std::string& clip) {
    save.currentAmbientClipName.Set(clip);
    if (hasSound) SoundManager::Get().Player.PlayAmbient(clip);
}

Task<> CommandListener::StartMusic(std::string clip) {
    PlayMusic(clip);
    co_return;
}

Task<> CommandListener::StopMusic() {
    SoundManager::Get().StopChannel(SoundStopType::WithFades, AudioChannel::Music);
    co_return;
}

Task<> CommandListener::PlayMusicOnce(std::string clip) {
    if (hasSound) SoundManager::Get().Player.PlaySfx(clip);
    co_return;
}

Task<> CommandListener::StartAmbient(std::string clip) {
    PlayAmbient(clip);
    co_return;
}

Task<> CommandListener::StopAmbient() {
    save.currentAmbientClipName.Set("");
    SoundManager::Get().StopChannel(SoundStopType::WithFades, AudioChannel::Ambient);
    co_return;
}

Task<> CommandListener::PlayVoiceover(std::string clip) {
    if (!clip.empty()) save.currentVoiceoverClipName.Set(ToLower(clip));
    co_return;
}

void CommandListener::Vibrate() { SoundSettings::Vibrate(); }

// --- Offers ----------------------------------------------------------------------------------------------------------

Task<> CommandListener::ShowInterstialAd() {
    AdsService& ads = AdsService::Get();
    if (book.ChapterProgress() == 0 || !ads.CanShowInterstitial()) co_return;
    const std::string place = controller.Place();
    Task<> ad = OpenAndWait([this, &ads, place](Done done) {
        if (hasSound) SoundManager::Get().PauseAll();
        const auto ended = [done = std::move(done)] {
            SoundManager::Get().ResumeAll(true);  // even if the chapter has been left meanwhile
            done();
        };
        ads.ShowInterstitial(ended, place, "inter_dialogues", AdPlacement::Interstitial);
    });
    isAdShown = true;
    co_await ad;
    isAdShown = false;
    if (SubscriptionService::Get().OpenSubscriptionWindow(SubscriptionPlacement::AdsFree, place, {}))
        AnalyticsSender::SendEvent(events::OfferShownDetails("premium_pass", "book", "forced", place));
}

Task<> CommandListener::GiveReward(std::string, std::string diamonds) {
    const std::optional<int> amount = ParseInt(diamonds);
    if (!amount || *amount <= 0) {
        spdlog::error("Ignored a story's reward: \"{}\" isn't a positive number of diamonds", diamonds);
        co_return;
    }
    co_await OpenAndWait([this, amount](Done done) {
        if (!controller.TryRecord(OneTimeChange::Diamonds)) return done();
        controller.GiveReward(*amount, std::move(done));
    });
}

}  // namespace Quenvel
