namespace Vantor.SettingsData;

/// <summary>The piggy banks that a player may fill.</summary>
public class SettingsPiggyBankData : BaseData
{
    [JsonPropertyName("GlobalPiggyBankConfig")] public GlobalPiggyBankConfig globalPiggyBankConfig = new();

    /// <summary>Tried in this order.</summary>
    [JsonPropertyName("PiggyBankConfig")] public List<PiggyBankConfig> piggyBankConfig = [];
}

public class GlobalPiggyBankConfig
{
    public bool isActive;
    public int cooldownBetweenPigsInMinutes;

    /// <summary>A full one can still be bought when its time is over.</summary>
    public bool allowBuyWhenFullButExpired;
}

public class PiggyBankConfig
{
    public bool isActive;
    public string gameProductId = "";
    public string piggyID = "";

    /// <summary>In minutes.</summary>
    public float duration;

    /// <summary>From the first amount on it can be bought; with the second it is full.</summary>
    public List<PiggyMilestones> milestones = [];
    public float multiplierHC;
    public float multiplierSC;
    public float unitPercentage;
    public RequirementData[] showWhen = [];
    public List<RewardValueData> rewardsData = [];
}

public class PiggyMilestones
{
    public int amount;
}
