namespace Vantor.SettingsData;

/// <summary>One lot of the city.</summary>
public class LotData : BaseData
{
    public GridCell startCell;
    public GridCell size;

    /// <summary>True if the lot can't be selected or bought.</summary>
    public bool locked;
    public int secondsToBuild;
    public RequirementData[] requirementsData = [];
    public CostData[] costsData = [];
    public RewardValueData[] rewardsData = [];
}
