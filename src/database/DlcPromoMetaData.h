#pragma once

#include "core/types/ContentTypes.h"
#include "core/types/EngineTypes.h"

#include <string>
#include <vector>

namespace engine {
class AudioClip;
class Sprite;
class Template;
}

namespace Vask {

/// What the promotion screen shows about a DLC.
struct DlcPromoMetaData {
    struct MediaMetaData {
        Vask::MediaType MediaType = Vask::MediaType::IMAGE;
        std::string VideoPath;
        Ref<engine::AudioClip> AudioClip;       // the video's sound
        Ref<engine::Sprite> LargeImage;         // for a video, the picture shown until it plays
        Ref<engine::Sprite> SmallImage;
    };

    DLC Dlc = DLC::BASE_GAME;
    std::vector<TextKey> FeatureLineMacros;
    Ref<engine::Sprite> BackgroundImage;
    Ref<engine::Sprite> FeatureBackground1;
    Ref<engine::Sprite> FeatureBackground2;
    Ref<engine::Sprite> LargeFrameLeft;
    Ref<engine::Sprite> LargeFrameRight;
    Ref<engine::Sprite> LargeFrameTop;
    Ref<engine::Sprite> LargeFrameBottom;
    Ref<engine::Template> LogoPrefab;
    std::vector<MediaMetaData> MediaAssets;
};

} // namespace Vask
