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

    List<SettingsBuildingScriptable> NewBuildings => unlockedSettignsBuildings;

    List<SettingsBuildingScriptable> UpgradableBuildings => upgradeSettingsBuildings;

    readonly ILevelUnlockProvider[] unlockSources = ImplementationFinder.CreateAll<ILevelUnlockProvider>();
    LevelUpData? levelUpData;

    /// <summary>Stores a new level until the player has seen it, and finds out what it unlocks. Null removes the current one.</summary>
    public void SetLevelUp(LevelUpData? levelUp)
    {
        NewBuildings.Clear();
        UpgradableBuildings.Clear();
        if (levelUp is null)
        {
            RemoveLevelUp();
            return;
        }

        levelUpData = levelUp with { rewardsData = MergeRewards(levelUp.rewardsData) };
        LoadLevelUpChanges(levelUpData);
    }

    /// <summary>Replaces rewards of the same type with a single one that has their sum.</summary>
    static List<RewardValueData> MergeRewards(IEnumerable<RewardValueData> rewards)
    {
        var rewardsByType = rewards.GroupBy(static reward => (reward.rewardType, reward.rewardSubType));
        return [.. rewardsByType.Select(static sameRewards => new RewardValueData
        {
            rewardType = sameRewards.Key.rewardType,
            rewardSubType = sameRewards.Key.rewardSubType,
            value = sameRewards.Sum(static reward => reward.value),
        })];
    }

    /// <summary>Finds the buildings that can now be built or upgraded. Each building is listed only once, even after several new player levels.</summary>
    void LoadLevelUpChanges(LevelUpData levelUp)
    {
        foreach (var building in databaseBuildingsScriptable.Value.RecordContainers)
        {
            var levelsOfBuilding = building.Data.settingsBuildingScriptables;
            var unlockedLevels = levelsOfBuilding.Where(level => IsUnlocked(level, levelUp)).ToArray();
            if (unlockedLevels.Length == 0)
                continue;

            // a building whose level 1 was unlocked earlier can now be upgraded
            var firstLevel = Array.Find(unlockedLevels, static level => level.Data.level == 1);
            var highestLevel = unlockedLevels[^1];
            if (firstLevel is not null)
                NewBuildings.Add(firstLevel);
            else
                UpgradableBuildings.Add(highestLevel);
        }
    }

    /// <summary>Returns true if a level of a building requires one of the player's new levels.</summary>
    static bool IsUnlocked(SettingsBuildingScriptable buildingLevel, LevelUpData levelUp)
    {
        var levelRequirement = Array.Find(buildingLevel.Data.requirementsData,
            static requirement => requirement.GetRequirementSubType() == RequirementsType.LEVEL);
        var requiredLevel = levelRequirement?.GetIntValue();
        return requiredLevel > levelUp.oldLevel && requiredLevel <= levelUp.newLevel;
    }

    /// <summary>True while a new level is waiting to be celebrated.</summary>
    public bool IsAvailableToLevelUp() => levelUpData is not null;

    public LevelUpData? GetLevelUpData() => levelUpData;

    /// <summary>Removes the new level.</summary>
    public void RemoveLevelUp() => ResetlevelUp();

    /// <summary>Removes the new level, because the player has seen it.</summary>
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

    public List<LevelUpItem> GetUnlockedBuildings() => NewBuildings.ConvertAll(ConvertBuildingToLevelUpItem);

    /// <summary>Returns the features that the new levels unlock, apart from buildings.</summary>
    public IEnumerable<LevelUpItem> GetUnlockedFeatures() =>
        levelUpData is null ? [] : unlockSources.SelectMany(source => source.GetLevelUpItems(levelUpData));

    public List<LevelUpItem> GetUpgradeBuildings() => UpgradableBuildings.ConvertAll(ConvertBuildingToLevelUpItem);

    static LevelUpItem ConvertBuildingToLevelUpItem(SettingsBuildingScriptable building) =>
        new(building.Data.GetBuildingLocalizedName(), new(HelperCity.GetIconBuildingPath(building.Data.addressableId)), building.Data.level);

    /// <summary>Collects the rewards of all new levels. Returns null if the request failed.</summary>
    public async Task<LevelUpResponse?> CollectRewards(bool viewAd)
    {
        var result = await LevelUpRequests.PostCollectLevelUpReward(viewAd);
        return result.isSuccess ? result.Result : null;
    }
}
