namespace Vantor.SettingsData;

public class SettingsHaulShopCarScriptable : SettingsScriptable<SettingsHaulShopCarData>;
