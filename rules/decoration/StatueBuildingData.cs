namespace Vantor.SettingsData;

/// <summary>The settings of a statue. The player gets it for completing the collection with the same id.</summary>
public class StatueBuildingData : BaseData
{
    public CollectionType statueType;
    public RewardStatue[] rewardStatue = [];
    public GridCell sizeOnGrid;

    /// <summary>Returns the level of a statue after this many completions. The statues of special collections are always golden.</summary>
    public static StatuesLevel GetStatueLevel(StatueBuildingData? statue, int level) =>
        statue?.statueType == CollectionType.SPECIAL ? StatuesLevel.GOLD : (StatuesLevel)Math.Max(level - 1, 0);
}
