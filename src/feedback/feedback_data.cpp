#include "feedback_data.h"

#include "effect_data.h"
#include "juice_settings.h"

namespace {

std::unique_ptr<const DesignData> Load() {
  auto data = std::make_unique<DesignData>();
  data->AllowFieldType<SoundName>();
  data->AllowFieldType<EffectName>();
  data->Add<EffectData>("effects");
  data->Add<JuiceSettings>("juice_settings");
  data->Load();
  return data;
}

const ReadAtStart feedbackAtStart([] { FeedbackDesignData(); });

}  // namespace

const DesignData& FeedbackDesignData() {
  static const std::unique_ptr<const DesignData> data = Load();
  return *data;
}
