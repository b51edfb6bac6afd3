#include "settings_view.h"

#include "audio_manager.h"
#include "device_settings.h"
#include "juice_manager.h"
#include "leave_run_prompt.h"
#include "run_kind.h"

namespace {

AudioManager& Audio() { return *AudioManager::Singleton; }

}  // namespace

bool SettingsView::CloseIfOpen() {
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
  quality = DeviceSettings::GraphicsQuality();
  camera = DeviceSettings::CameraZoom();
  hasCamera = runKind->CanZoomCamera();
  language = CurrentLanguage().toLower();
  isCovered = LeaveRunPrompt::IsOpen();
}

void SettingsView::SetMasterVolume(double fraction) {
  RunSafely([&] { Audio().SetMasterVolume(float(fraction)); });
}

void SettingsView::SetEffectsVolume(double fraction) {
  RunSafely([&] { Audio().SetVFXVolume(float(fraction)); });
}

void SettingsView::SetMusicVolume(double fraction) {
  RunSafely([&] { Audio().SetAmbienceVolume(float(fraction)); });
}

void SettingsView::SetScreenShake(bool isOn) {
  RunSafely([&] { JuiceManager::Instance->SetCameraShake(isOn); });
}

void SettingsView::SetGraphicsQuality(int level) {
  RunSafely([&] { DeviceSettings::SetGraphicsQuality(level); });
}

void SettingsView::SetCameraZoom(int level) {
  RunSafely([&] { DeviceSettings::SetCameraZoom(level); });
}

void SettingsView::SetLanguage(const QString& id) {
  RunSafely([&] { LanguageManager::Instance->SetLanguage(id); });
}
