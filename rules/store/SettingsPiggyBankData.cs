namespace Vantor.SettingsData;

/// <summary>The piggy banks that a player may fill.</summary>
public class SettingsPiggyBankData : BaseData
{
    [JsonPropertyName("GlobalPiggyBankConfig")] public GlobalPiggyBankConfig globalPiggyBankConfig = new();

    /// <summary>Tried in this order.</summary>
    [JsonPropertyName("PiggyBankConfig")] public List<PiggyBankConfig> piggyBankConfig = [];

    /// <summary>Asked several times a second, so it leaves nothing behind.</summary>
    public PiggyBankConfig? Find(PiggyBankData pig)
    {
        foreach (var kind in piggyBankConfig)
            if (kind.piggyID == pig.piggyId)
                return kind;
        return null;
    }

    public PiggyState GetState(PiggyBankData pig, DateTime now)
    {
        if (!globalPiggyBankConfig.isActive || pig.bought || pig.isDismissed || Find(pig) is not { } kind || now < pig.dateStarted)
            return PiggyState.GONE;
        if (now < kind.GetEnd(pig))
            return PiggyState.RUNNING;
        return globalPiggyBankConfig.allowBuyWhenFullButExpired && pig.currentAmount >= kind.FullAmount ? PiggyState.LAST_CHANCE : PiggyState.GONE;
    }
}

public enum PiggyState
{
    /// <summary>Bought, dismissed, run away, or never there.</summary>
    GONE,
    RUNNING,

    /// <summary>Its time is over, but it is full and waits in the door.</summary>
    LAST_CHANCE,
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

    /// <summary>From here on it can be bought.</summary>
    [JsonIgnore] public int FirstAmount => milestones[0].amount;

    [JsonIgnore] public int FullAmount => milestones[1].amount;

    public DateTime GetEnd(PiggyBankData pig) => (pig.dateStarted ?? default).AddMinutes(duration);
}

public class PiggyMilestones
{
    public int amount;
}
