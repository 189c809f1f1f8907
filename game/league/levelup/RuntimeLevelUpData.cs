namespace Vantor.RuntimeData;

/// <summary>Holds the new player level that is waiting to be celebrated.</summary>
public class RuntimeLevelUpScriptable : RuntimeScriptable<RuntimeLevelUpData>;

/// <summary>An entry on the level-up page: a building that can now be built or upgraded, or something else that has been unlocked.</summary>
/// <param name="levelUpgrade">The level that the building can now have.</param>
public record LevelUpItem(string name, AddressableAsset<Picture>? iconAsset, int levelUpgrade);

public class RuntimeLevelUpData
{
    public AddressableScriptableReference<DatabaseBuildingsScriptable> databaseBuildingsScriptable = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatusScriptable = new();

    /// <summary>The settings of the buildings that can now be built. Each entry describes level 1 of a building.</summary>
    public readonly List<SettingsBuildingScriptable> unlockedSettignsBuildings = [];

    /// <summary>The buildings that can now be upgraded, each at the highest level that the player may build.</summary>
    public readonly List<SettingsBuildingScriptable> upgradeSettingsBuildings = [];

    readonly ILevelUnlockProvider[] unlockSources = ImplementationFinder.CreateAll<ILevelUnlockProvider>();
    LevelUpData? levelUpData;

    public void SetLevelUp(LevelUpData? levelUp)
    {
        levelUpData = levelUp is null ? null : levelUp with { rewardsData = MergeRewards(levelUp.rewardsData) };
        unlockedSettignsBuildings.Clear();
        upgradeSettingsBuildings.Clear();
        if (levelUp is null)
            Send(new OnLevelUpReset());
        else
            LoadLevelUpChanges(levelUp);
    }

    /// <summary>Replaces rewards of the same type with a single one that has their sum.</summary>
    static List<RewardValueData> MergeRewards(IEnumerable<RewardValueData> rewards) =>
        [.. rewards.GroupBy(static reward => (reward.rewardType, reward.rewardSubType))
            .Select(static same => new RewardValueData
            {
                rewardType = same.Key.rewardType,
                rewardSubType = same.Key.rewardSubType,
                value = same.Sum(static reward => reward.value),
            })];

    /// <summary>Finds the buildings that can now be built or upgraded. Each building is listed only once, even after several new player levels.</summary>
    void LoadLevelUpChanges(LevelUpData levelUp)
    {
        foreach (var buildingPath in databaseBuildingsScriptable.Value.RecordContainers)
        {
            var unlockedLevels = buildingPath.Data.settingsBuildingScriptables.Where(IsUnlocked).ToArray();
            if (Array.Find(unlockedLevels, static building => building.Data.level == 1) is { } firstLevel)
                unlockedSettignsBuildings.Add(firstLevel);
            else if (unlockedLevels is [.., var highestLevel])
                upgradeSettingsBuildings.Add(highestLevel);
        }

        bool IsUnlocked(SettingsBuildingScriptable building) =>
            Array.Find(building.Data.requirementsData,
                static requirement => requirement.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() is { } level
            && level > levelUp.oldLevel && level <= levelUp.newLevel;
    }

    /// <summary>True while a new level is waiting to be celebrated.</summary>
    public bool IsAvailableToLevelUp() => levelUpData is not null;

    public LevelUpData? GetLevelUpData() => levelUpData;

    public void ResetlevelUp()
    {
        levelUpData = null;
        Send(new OnLevelUpReset());
    }

    /// <summary>Waits until no new level is waiting to be celebrated.</summary>
    public IEnumerator AwaitPendingLevelUp()
    {
        if (IsAvailableToLevelUp())
            yield return new WaitForEvent<OnLevelUpReset>();
    }

    public List<LevelUpItem> GetUnlockedBuildings() => unlockedSettignsBuildings.ConvertAll(ConvertBuildingToLevelUpItem);

    /// <summary>Returns the features that the new levels unlock, apart from buildings.</summary>
    public IEnumerable<LevelUpItem> GetUnlockedFeatures() =>
        levelUpData is { } levelUp ? unlockSources.SelectMany(unlocks => unlocks.GetLevelUpItems(levelUp)) : [];

    public List<LevelUpItem> GetUpgradeBuildings() => upgradeSettingsBuildings.ConvertAll(ConvertBuildingToLevelUpItem);

    static LevelUpItem ConvertBuildingToLevelUpItem(SettingsBuildingScriptable building) =>
        new(building.Data.GetBuildingLocalizedName(), new(HelperCity.GetIconBuildingPath(building.Data.addressableId)), building.Data.level);

    /// <summary>Collects the rewards of all new levels. Returns null if the request failed.</summary>
    public async Task<LevelUpResponse?> CollectRewards(bool viewAd) =>
        await LevelUpRequests.PostCollectLevelUpReward(viewAd) is { isSuccess: true } answer ? answer.Result : null;
}
