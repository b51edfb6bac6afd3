// How much this device draws, and how near the camera of a base is: levels from 0 to 2. They outlast the account.
#pragma once

namespace DeviceSettings {

constexpr const char *QualityKey = "KX_QUALITY", *CameraKey = "KX_CAMERA";

void Begin();   // once a game
int Quality();  // the highest, unless the player wants less
int Camera();   // the highest is the nearest
void SetQuality(int level);
void SetCamera(int level);

// The camera is as far off as usual until the player chooses anew, or the game starts again.
void UseDefaultsForThisSession();

}  // namespace DeviceSettings
