namespace Vantor.SettingsData;

/// <summary>The statue of one collection; it bears the collection's id.</summary>
public class StatueBuildingData : BaseData
{
    public CollectionType statueType;
    public RewardStatue[] rewardStatue = [];
    public GridCell sizeOnGrid;

    /// <summary>The metal that a statue is made of after so many completions. A special one is always golden.</summary>
    public static StatuesLevel GetStatueLevel(StatueBuildingData? statue, int level) =>
        statue?.statueType == CollectionType.SPECIAL ? StatuesLevel.GOLD : (StatuesLevel)Math.Max(level - 1, 0);
}
