namespace Vantor.SettingsData;

/// <summary>The catalog of the store. The section's file contains only the catalog itself. If it is missing, the store is empty.</summary>
public class SettingsIAPStoreScriptable() : SettingsSectionScriptable<IAPStoreData>("StoreItemConfig")
{
    protected override IAPStoreData Read(JsonElement json) => new() { storeData = GameJson.ReadStrict<StoreData>(json)! };

    protected override IAPStoreData GetRecordWithoutSection() => new();
}

public class SettingsPiggyBankScriptable() : SettingsSectionScriptable<SettingsPiggyBankData>("PiggyBankConfig");

public class SettingsBuffsScriptable() : SettingsSectionScriptable<SettingsBuffsData>("BuffsConfig");

public class SettingsGlobalAdsScriptable : SettingsScriptable<GlobalAdsData>, ISettingsPart
{
    public DatabaseGlobalSettingsScriptable? Settings { private get; set; }

    protected override GlobalAdsData ReadStored() => Settings?.Folder is not { } folder ? new() : DatabaseAdsScriptable.Join(
        folder.Read<BannerConfig>("AdBannerConfig"),
        folder.Read<List<RewardedAdConfig>>("AdControlConfig"), folder.Read<GlobalAdsData>("AdInterstitialConfig"));
}
