namespace Vantor.SettingsData;

/// <summary>The catalog of the store. If the server's settings don't contain it, the store is empty.</summary>
public class SettingsIAPStoreScriptable() : SettingsSectionScriptable<IAPStoreData>("StoreItemConfig")
{
    protected override IAPStoreData ParseSection(JsonElement json) => new() { storeData = GameJson.DeserializeRejectingInvalidNulls<StoreData>(json)! };

    protected override IAPStoreData GetRecordWithoutSection() => new();
}

public class SettingsPiggyBankScriptable() : SettingsSectionScriptable<SettingsPiggyBankData>("PiggyBankConfig");

public class SettingsBuffsScriptable() : SettingsSectionScriptable<SettingsBuffsData>("BuffsConfig");

/// <summary>The settings of all ads. The files of the game store them in three sections.</summary>
public class SettingsGlobalAdsScriptable : SettingsScriptable<GlobalAdsData>, ISettingsPart
{
    public DatabaseGlobalSettingsScriptable? ParentSettings { private get; set; }

    protected override GlobalAdsData ReadStoredRecord()
    {
        var folder = ParentSettings?.StoredSettingsFolder;
        if (folder is null)
            return new();

        var banner = folder.ReadSection<BannerConfig>("AdBannerConfig");
        var rewardedAds = folder.ReadSection<List<RewardedAdConfig>>("AdControlConfig");
        var interstitials = folder.ReadSection<GlobalAdsData>("AdInterstitialConfig");
        return DatabaseAdsScriptable.JoinSettings(banner, rewardedAds, interstitials);
    }
}
