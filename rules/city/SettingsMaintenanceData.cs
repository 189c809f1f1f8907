namespace Vantor.SettingsData;

/// <summary>What wears out in a city, and what mending it costs and gives.</summary>
public class SettingsMaintenanceData : BaseData
{
    public const string DEFAULT_COST_ID = "default";

    public int unlockLevel;
    public MaintenanceTypeData rentHouse = new();
    public MaintenanceTypeData statueSquare = new();
    public MaintenanceRoadTrashData roadTrash = new();
    public CostRewardByIdData[] costRewardData = [];

    /// <summary>The price of a job; that of the default one when it has none of its own.</summary>
    public CostData[]? GetCostById(string costRewardId) => Find(costRewardId)?.cost ?? Find(DEFAULT_COST_ID)?.cost;

    public RewardValueData[] GetRewardsById(string costRewardId) => (Find(costRewardId) ?? Find(DEFAULT_COST_ID))?.rewards ?? [];

    CostRewardByIdData? Find(string id) => Array.Find(costRewardData, entry => entry.id == id);
}

/// <summary>How often damage comes, and how much at most.</summary>
public class MaintenanceTypeData
{
    public int[] amount = [];
    public int maxLimit;
    public int[] frequencyMins = [];

    /// <summary>Which prices and rewards a job may have.</summary>
    public string[] costReward = [];
}

public class MaintenanceRoadTrashData : MaintenanceTypeData
{
    /// <summary>The number of places at which trash can lie.</summary>
    public int spawnPoints;
    public RoadTrashMaintenanceType[] types = [];
}

public class CostRewardByIdData
{
    public string id = "";
    public CostData[] cost = [];
    public RewardValueData[] rewards = [];
}
