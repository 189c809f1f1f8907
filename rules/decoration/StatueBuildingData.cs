namespace Vantor.SettingsData;

/// <summary>The settings of a statue. The player gets it for completing the collection with the same id.</summary>
public class StatueBuildingData : BaseData
{
    public CollectionType statueType;
    public RewardStatue[] rewardStatue = [];
    public GridCell sizeOnGrid;

    /// <summary>Converts a level number, which is 1 for bronze, to the level of a statue. The statues of special collections are always golden.</summary>
    public static StatuesLevel GetStatueLevel(StatueBuildingData? statue, int levelNumber)
    {
        if (statue?.statueType == CollectionType.SPECIAL)
            return StatuesLevel.GOLD;

        return levelNumber > 1 ? (StatuesLevel)(levelNumber - 1) : StatuesLevel.BRONZE;
    }
}
