namespace Vantor.SettingsData;

public class SettingsNewsConfigScriptable() : SettingsSectionScriptable<SettingsNewsData>("NewsConfig");

public class SettingsSurveyScriptable() : SettingsSectionScriptable<SettingsSurveyData>("SurveysConfig");

public class SettingsGameReviewScriptable() : SettingsSectionScriptable<SettingsGameReviewData>("InGameReviewConfig");
