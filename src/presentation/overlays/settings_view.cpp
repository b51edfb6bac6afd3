#include "settings_view.h"

#include "audio_manager.h"
#include "device_settings.h"
#include "juice_manager.h"
#include "run_kind.h"

namespace {

AudioManager& Audio() { return *AudioManager::Singleton; }

}  // namespace

bool SettingsView::CloseOpen() {
  const auto open = FindAll<SettingsView>();
  for (const Ref<SettingsView>& view : open) Destroy(view->object());
  return !open.empty();
}

void SettingsView::Awake() {
  languages = LanguageManager::Instance->Languages;
  Update();
}

void SettingsView::Update() {
  volume = Audio().masterVolume;
  effects = Audio().vfxVolume;
  music = Audio().ambienceVolume;
  shakes = JuiceManager::Instance->settings.cameraShake;
  quality = DeviceSettings::Quality();
  camera = DeviceSettings::Camera();
  hasCamera = runKind->HasOwnCamera();
  language = CurrentLanguage().toLower();
}

void SettingsView::SetVolume(double share) {
  Do([&] { Audio().SetMasterVolume(float(share)); });
}

void SettingsView::SetEffects(double share) {
  Do([&] { Audio().SetVFXVolume(float(share)); });
}

void SettingsView::SetMusic(double share) {
  Do([&] { Audio().SetAmbienceVolume(float(share)); });
}

void SettingsView::SetShakes(bool wants) {
  Do([&] { JuiceManager::Instance->SetCameraShake(wants); });
}

void SettingsView::SetQuality(int level) {
  Do([&] { DeviceSettings::SetQuality(level); });
}

void SettingsView::SetCamera(int level) {
  Do([&] { DeviceSettings::SetCamera(level); });
}

void SettingsView::SetLanguage(const QString& id) {
  Do([&] { LanguageManager::Instance->SetLanguage(id); });
}
