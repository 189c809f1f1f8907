namespace Vantor.RuntimeData;

/// <summary>Holds the experience level that the player has reached and not yet celebrated.</summary>
public class RuntimeLevelUpScriptable : RuntimeScriptable<RuntimeLevelUpData>;

/// <summary>A row of the level-up page: a building that can be built or raised from now on, or what else has opened.</summary>
/// <param name="levelUpgrade">The level of the building that the row is about.</param>
public record LevelUpItem(string name, AddressableAsset<Picture>? iconAsset, int levelUpgrade);

public class RuntimeLevelUpData
{
    public AddressableScriptableReference<DatabaseBuildingsScriptable> databaseBuildingsScriptable = new();
    public AddressableScriptableReference<RuntimePlayerStatusScriptable> runtimePlayerStatusScriptable = new();

    /// <summary>Levels of buildings that the new levels open: first ones, and higher ones.</summary>
    public readonly List<SettingsBuildingScriptable> unlockedSettignsBuildings = [], upgradeSettingsBuildings = [];

    readonly IOpenedByLevel[] others = Kinds.Make<IOpenedByLevel>();
    LevelUpData? levelUpData;

    public void SetLevelUp(LevelUpData? levelUp)
    {
        levelUpData = levelUp is null ? null : levelUp with { rewardsData = Sum(levelUp.rewardsData) };
        unlockedSettignsBuildings.Clear();
        upgradeSettingsBuildings.Clear();
        if (levelUp is null)
            Send(new OnLevelUpReset());
        else
            LoadLevelUpChanges(levelUp);
    }

    /// <summary>What several levels give of one kind is one gain.</summary>
    static List<RewardValueData> Sum(IEnumerable<RewardValueData> rewards) => [.. rewards.GroupBy(static reward => (reward.rewardType, reward.rewardSubType))
        .Select(static same => new RewardValueData { rewardType = same.Key.rewardType, rewardSubType = same.Key.rewardSubType, value = same.Sum(static one => one.value) })];

    /// <summary>Who rises several levels at once reads of each building once: that it can be built, or how high it can rise.</summary>
    void LoadLevelUpChanges(LevelUpData levelUp)
    {
        foreach (var path in databaseBuildingsScriptable.Value.Containers)
        {
            var opened = path.Data.settingsBuildingScriptables.Where(IsOpened).ToArray();
            if (Array.Find(opened, static building => building.Data.level == 1) is { } first)
                unlockedSettignsBuildings.Add(first);
            else if (opened is [.., var highest])
                upgradeSettingsBuildings.Add(highest);
        }

        bool IsOpened(SettingsBuildingScriptable building) =>
            Array.Find(building.Data.requirementsData, static one => one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() is { } level
            && level > levelUp.oldLevel && level <= levelUp.newLevel;
    }

    /// <summary>Whether one is still to be celebrated.</summary>
    public bool IsAvailableToLevelUp() => levelUpData is not null;

    public LevelUpData? GetLevelUpData() => levelUpData;

    public void ResetlevelUp()
    {
        levelUpData = null;
        Send(new OnLevelUpReset());
    }

    /// <summary>Ends when nothing is pending any more.</summary>
    public IEnumerator AwaitPendingLevelUp()
    {
        if (IsAvailableToLevelUp())
            yield return new WaitForEvent<OnLevelUpReset>();
    }

    public List<LevelUpItem> GetUnlockedBuildings() => unlockedSettignsBuildings.ConvertAll(ConvertBuildingToLevelUpItem);

    /// <summary>What has opened besides buildings.</summary>
    public IEnumerable<LevelUpItem> GetOtherUnlocked() => levelUpData is { } levelUp ? others.SelectMany(one => one.OpenedBy(levelUp)) : [];

    public List<LevelUpItem> GetUpgradeBuildings() => upgradeSettingsBuildings.ConvertAll(ConvertBuildingToLevelUpItem);

    static LevelUpItem ConvertBuildingToLevelUpItem(SettingsBuildingScriptable building) =>
        new(building.Data.GetBuildingLocalizedName(), new(HelperCity.GetIconBuildingPath(building.Data.addressableId)), building.Data.level);

    /// <summary>Claims the rewards of all levels that are owed; none when they were not paid.</summary>
    public async Task<LevelUpResponse?> CollectRewards(bool viewAd) =>
        await LevelUpRequests.PostCollectLevelUpReward(viewAd) is { isSuccess: true } answer ? answer.Result : null;
}
