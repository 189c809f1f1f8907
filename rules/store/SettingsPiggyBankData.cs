namespace Vantor.SettingsData;

/// <summary>The settings of all piggy banks.</summary>
public class SettingsPiggyBankData : BaseData
{
    [JsonPropertyName("GlobalPiggyBankConfig")] public GlobalPiggyBankConfig globalPiggyBankConfig = new();

    /// <summary>All piggy banks. The player gets the first one whose requirements are met.</summary>
    [JsonPropertyName("PiggyBankConfig")] public List<PiggyBankConfig> piggyBankConfig = [];

    /// <summary>This is called several times a second, so it doesn't allocate memory.</summary>
    public PiggyBankConfig? Find(PiggyBankData pig)
    {
        foreach (var kind in piggyBankConfig)
            if (kind.piggyID == pig.piggyId)
                return kind;
        return null;
    }

    public PiggyBankState GetState(PiggyBankData pig, DateTime now)
    {
        if (!globalPiggyBankConfig.isActive || pig.bought || pig.isDismissed || Find(pig) is not { } kind || now < pig.dateStarted)
            return PiggyBankState.GONE;
        if (now < kind.GetEnd(pig))
            return PiggyBankState.RUNNING;
        return globalPiggyBankConfig.allowBuyWhenFullButExpired && pig.currentAmount >= kind.FullAmount ? PiggyBankState.LAST_CHANCE : PiggyBankState.GONE;
    }
}

public enum PiggyBankState
{
    /// <summary>There is no piggy bank: it was bought or dismissed, its time is over, or the player never had one.</summary>
    GONE,
    RUNNING,

    /// <summary>The time is over, but the piggy bank is full and can still be bought.</summary>
    LAST_CHANCE,
}

public class GlobalPiggyBankConfig
{
    public bool isActive;
    public int cooldownBetweenPigsInMinutes;

    /// <summary>True if a full piggy bank can still be bought when its time is over.</summary>
    public bool allowBuyWhenFullButExpired;
}

public class PiggyBankConfig
{
    public bool isActive;
    public string gameProductId = "";
    public string piggyID = "";

    /// <summary>The duration in minutes.</summary>
    public float duration;

    /// <summary>Two amounts: the piggy bank can be bought from the first one on, and it is full at the second.</summary>
    public List<PiggyMilestones> milestones = [];
    public float multiplierHC;
    public float multiplierSC;
    public float unitPercentage;
    public RequirementData[] showWhen = [];
    public List<RewardValueData> rewardsData = [];

    /// <summary>The amount from which the piggy bank can be bought.</summary>
    [JsonIgnore] public int MinAmountToBuy => milestones[0].amount;

    [JsonIgnore] public int FullAmount => milestones[1].amount;

    public DateTime GetEnd(PiggyBankData pig) => (pig.dateStarted ?? default).AddMinutes(duration);
}

public class PiggyMilestones
{
    public int amount;
}
