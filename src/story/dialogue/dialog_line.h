#pragma once

#include <boost/describe.hpp>
#include <optional>
#include <string>

#include "story/script/script_value.h"

namespace Quenvel {

enum class DialogSide { None, Middle, Left, Right };
BOOST_DESCRIBE_ENUM(DialogSide, None, Middle, Left, Right)

// A photo sent by phone: a hero or an item in front of a background, or only a text in its place.
struct PhotoMessageData {
    bool TextOnly = false;
    std::string BackgroundName;
    std::string Emotion;
    std::string ItemName;
    bool operator==(const PhotoMessageData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PhotoMessageData, (), (TextOnly, BackgroundName, Emotion, ItemName))

// One line of the story, as a script command passes it on.
struct DialogLine {
    std::string text;  // may contain markers, see below
    std::string speakerId;
    std::string emotion;
    DialogSide position = DialogSide::None;
    ScriptRecord options;   // the answers, if the line is a choice
    int choiceSeconds = 0;  // above 0: the choice is timed
    std::optional<PhotoMessageData> photo;

    // These remove their marker from the text and return whether there was one.
    bool TakeAltDialogMarker();
    bool TakePhoneMarker();  // also true for a photo
    bool TakeThoughtMarker();
    bool HasDimMarker() const;
    bool HasPhoto() const { return photo.has_value(); }
    bool IsChoice() const { return !options.Entries().empty(); }
};

}  // namespace Quenvel
