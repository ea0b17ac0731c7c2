#pragma once

#include <vector>

#include "engine/current.h"
#include "engine/scene/scene.h"
#include "story/stage/custom_character.h"

namespace Quenvel {

// The characters on the stage. They are created from the book's heroes when they first speak.
class CharactersBehaviour : public Component, public Current<CharactersBehaviour> {
  public:
    // Ends when the character has appeared. If the book has no such hero, only reports that.
    Task<> SelectAndShow(std::string heroId, std::string emotion, DialogSide side);
    void Hide();

    bool ContainsCharacter(const std::string& heroId) const;
    void RemoveHero(const std::string& heroId);
    CustomCharacter* CurrentCharacter() const { return current.Get(); }

  private:
    CustomCharacter* Find(const std::string& heroId) const;
    CustomCharacter* CreateNewCharacter(const std::string& heroId);

    void PrepareNextSpeakers();

    std::vector<PicturePtr> nextPictures;  // keeps the pictures for the next lines loaded
    std::vector<Ref<CustomCharacter>> characters;
    Ref<CustomCharacter> current;
};

}  // namespace Quenvel
