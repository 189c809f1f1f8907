namespace Vantor.SettingsData;

/// <summary>The statue of one collection; it bears the collection's id.</summary>
public class StatueBuildingData : BaseData
{
    public CollectionType statueType;
    public RewardStatue[] rewardStatue = [];
    public GridCell sizeOnGrid;
}
