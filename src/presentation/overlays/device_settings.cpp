#include "device_settings.h"

#include "detail.h"
#include "secure_prefs.h"
#include "setting_levels.h"

namespace {

const PerGame<bool> defaultsForSession;

void Store(const char* key, int level) {
  preferences->SetInt(key, SettingLevels::Clamp(level));
  preferences->Save();
}

void DrawAt(int quality) {
  detail->level = quality;
  detail->grass = SettingLevels::GrassDensity(quality);
}

}  // namespace

void DeviceSettings::Begin() {
  for (const char* const key : {QualityKey, CameraKey})
    SecurePrefs::RegisterDeviceSetting(key, SecurePrefs::PrefKind::Int);
  DrawAt(Quality());
}

int DeviceSettings::Quality() {
  return SettingLevels::Clamp(preferences->Int(QualityKey, SettingLevels::Levels - 1));
}

int DeviceSettings::Camera() {
  return *defaultsForSession ? 0 : SettingLevels::Clamp(preferences->Int(CameraKey));
}
void DeviceSettings::UseDefaultsForThisSession() { *defaultsForSession = true; }
void DeviceSettings::SetQuality(int level) {
  Store(QualityKey, level);
  DrawAt(Quality());
}
void DeviceSettings::SetCamera(int level) {
  *defaultsForSession = false;
  Store(CameraKey, level);
}
