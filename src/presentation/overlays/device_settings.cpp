#include "device_settings.h"

#include "graphics_detail.h"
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

void DeviceSettings::Initialize() {
  for (const char* const key : {QualityKey, CameraKey})
    SecurePrefs::RegisterDeviceSetting(key, SecurePrefs::PrefKind::Int);
  DrawAt(GraphicsQuality());
}

int DeviceSettings::GraphicsQuality() {
  return SettingLevels::Clamp(preferences->Int(QualityKey, SettingLevels::Levels - 1));
}

int DeviceSettings::CameraZoom() {
  return *defaultsForSession ? 0 : SettingLevels::Clamp(preferences->Int(CameraKey));
}
void DeviceSettings::UseDefaultsForThisSession() { *defaultsForSession = true; }
void DeviceSettings::SetGraphicsQuality(int level) {
  Store(QualityKey, level);
  DrawAt(GraphicsQuality());
}
void DeviceSettings::SetCameraZoom(int level) {
  *defaultsForSession = false;
  Store(CameraKey, level);
}
