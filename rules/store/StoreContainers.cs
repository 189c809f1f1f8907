namespace Vantor.SettingsData;

/// <summary>The catalog of the store. If the server's settings don't contain it, the store is empty.</summary>
public class SettingsIAPStoreScriptable() : SettingsSectionScriptable<IAPStoreData>("StoreItemConfig")
{
    protected override IAPStoreData ConvertSectionToRecord(JsonElement json) => new() { storeData = GameJson.DeserializeStrictly<StoreData>(json)! };

    protected override IAPStoreData GetRecordWithoutSection() => new();
}

public class SettingsPiggyBankScriptable() : SettingsSectionScriptable<SettingsPiggyBankData>("PiggyBankConfig");

public class SettingsBuffsScriptable() : SettingsSectionScriptable<SettingsBuffsData>("BuffsConfig");

public class SettingsGlobalAdsScriptable : SettingsScriptable<GlobalAdsData>, ISettingsPart
{
    public DatabaseGlobalSettingsScriptable? AllGameSettings { private get; set; }

    protected override GlobalAdsData ReadStoredRecord() => AllGameSettings?.StoredSettingsFolder is not { } folder ? new() : DatabaseAdsScriptable.JoinSettings(
        folder.ReadSection<BannerConfig>("AdBannerConfig"),
        folder.ReadSection<List<RewardedAdConfig>>("AdControlConfig"), folder.ReadSection<GlobalAdsData>("AdInterstitialConfig"));
}
