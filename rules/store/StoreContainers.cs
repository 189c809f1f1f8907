namespace Vantor.SettingsData;

/// <summary>The catalog of the store. If the server's settings don't contain it, the store is empty.</summary>
public class SettingsIAPStoreScriptable() : SettingsSectionScriptable<IAPStoreData>("StoreItemConfig")
{
    protected override IAPStoreData ParseSection(JsonElement json) => new() { storeData = GameJson.DeserializeRejectingInvalidNulls<StoreData>(json)! };

    protected override IAPStoreData GetRecordWithoutSection() => new();
}

public class SettingsPiggyBankScriptable() : SettingsSectionScriptable<SettingsPiggyBankData>("PiggyBankConfig");

public class SettingsBuffsScriptable() : SettingsSectionScriptable<SettingsBuffsData>("BuffsConfig");

public class SettingsGlobalAdsScriptable : SettingsScriptable<GlobalAdsData>, ISettingsPart
{
    public DatabaseGlobalSettingsScriptable? ParentSettings { private get; set; }

    protected override GlobalAdsData ReadStoredRecord() => ParentSettings?.StoredSettingsFolder is not { } folder ? new() : DatabaseAdsScriptable.JoinSettings(
        folder.ReadSection<BannerConfig>("AdBannerConfig"),
        folder.ReadSection<List<RewardedAdConfig>>("AdControlConfig"), folder.ReadSection<GlobalAdsData>("AdInterstitialConfig"));
}
