#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"

#include <string>
#include <vector>

namespace Vask {

/// The texts and sounds of a storybook. Belongs on the top object of its template. Times are seconds.
class StorybookObject : public Component {
public:
    CampaignFaction campaign = CampaignFaction::ALLIES;
    std::vector<TextKey> storyTexts;            // one for each caption; a key names the caption's voice, too
    std::vector<float> storyTextTimes;          // how long each is fully shown
    std::string playListName = "StoryBook";
    std::string ambientSoundName;
    float ambientSoundDelay = 0;                // any value below 0 starts the sound just before the book begins
    float initialTextDelay = 0;
    bool playVocals = true;
    float animationStartDelay = 1;              // also how long captions take to fade
};

} // namespace Vask
