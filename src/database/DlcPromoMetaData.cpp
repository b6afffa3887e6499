/*
 * Tells the engine the fields of the promotion data; the includes supply the template, sprite and
 * sound classes that the header only declares for its Refs.
 */
#include "database/DlcPromoMetaData.h"

#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"

namespace Vask {

using MediaMetaData = DlcPromoMetaData::MediaMetaData;
FIELDS(MediaMetaData, void, MediaType, VideoPath, AudioClip, LargeImage, SmallImage)
FIELDS(DlcPromoMetaData, void, Dlc, FeatureLineMacros, BackgroundImage, FeatureBackground1, FeatureBackground2,
       LargeFrameLeft, LargeFrameRight, LargeFrameTop, LargeFrameBottom, LogoPrefab, MediaAssets)

} // namespace Vask
