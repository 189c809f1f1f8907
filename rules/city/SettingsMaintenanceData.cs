namespace Vantor.SettingsData;

/// <summary>Settings for the damage that buildings and roads get over time, with the prices and rewards of repairs.</summary>
public class SettingsMaintenanceData : BaseData
{
    public const string DEFAULT_COST_ID = "default";

    public int unlockLevel;
    public MaintenanceTypeData rentHouse = new();
    public MaintenanceTypeData statueSquare = new();
    public MaintenanceRoadTrashData roadTrash = new();
    public CostRewardByIdData[] costRewardData = [];

    /// <summary>Returns the price of a repair by its id, or the default price if there is none with this id.</summary>
    public CostData[]? GetCostById(string costRewardId) => FindCostAndReward(costRewardId)?.cost ?? FindCostAndReward(DEFAULT_COST_ID)?.cost;

    public RewardValueData[] GetRewardsById(string costRewardId) => (FindCostAndReward(costRewardId) ?? FindCostAndReward(DEFAULT_COST_ID))?.rewards ?? [];

    CostRewardByIdData? FindCostAndReward(string id) => Array.Find(costRewardData, entry => entry.id == id);
}

/// <summary>How often the rental houses, statue squares or roads of a city are damaged, and how much damage there can be at once.</summary>
public class MaintenanceTypeData
{
    public int[] amount = [];
    public int maxLimit;
    public int[] frequencyMins = [];

    /// <summary>The ids of entries in <see cref="SettingsMaintenanceData.costRewardData"/>. For each repair, one entry is chosen at random.
    /// It contains the price and the rewards.</summary>
    public string[] costReward = [];
}

public class MaintenanceRoadTrashData : MaintenanceTypeData
{
    /// <summary>The number of places where trash can appear.</summary>
    public int spawnPoints;
    public RoadTrashMaintenanceType[] types = [];
}

public class CostRewardByIdData
{
    public string id = "";
    public CostData[] cost = [];
    public RewardValueData[] rewards = [];
}
