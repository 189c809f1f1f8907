namespace Vantor.SettingsData;

/// <summary>The settings of all piggy banks. A piggy bank fills while the player plays, and the player can then buy its content.</summary>
public class SettingsPiggyBankData : BaseData
{
    [JsonPropertyName("GlobalPiggyBankConfig")] public GlobalPiggyBankConfig globalPiggyBankConfig = new();

    /// <summary>The settings of each piggy bank. The player gets the first one whose requirements are met.</summary>
    [JsonPropertyName("PiggyBankConfig")]
    public List<PiggyBankConfig> piggyBankConfig = [];

    /// <summary>Returns the settings of the player's piggy bank, or null if it has none.
    /// This is called several times a second, so it doesn't allocate memory.</summary>
    public PiggyBankConfig? FindConfig(PiggyBankData piggyBank)
    {
        foreach (var config in piggyBankConfig)
            if (config.piggyID == piggyBank.piggyId)
                return config;
        return null;
    }

    /// <summary>Returns whether the player has a piggy bank now. When its time is over, a full one can sometimes still be bought.</summary>
    public PiggyBankState GetState(PiggyBankData piggyBank, DateTime now)
    {
        if (!globalPiggyBankConfig.isActive || piggyBank.bought || piggyBank.isDismissed)
            return PiggyBankState.GONE;

        var config = FindConfig(piggyBank);
        var startsLater = now < piggyBank.dateStarted;
        if (config is null || startsLater)
            return PiggyBankState.GONE;
        if (now < config.GetEndDate(piggyBank))
            return PiggyBankState.RUNNING;

        var isFull = piggyBank.currentAmount >= config.FullAmount;
        var canStillBeBought = isFull && globalPiggyBankConfig.allowBuyWhenFullButExpired;
        return canStillBeBought ? PiggyBankState.LAST_CHANCE : PiggyBankState.GONE;
    }
}

public enum PiggyBankState
{
    /// <summary>There is no piggy bank: it was bought or dismissed, its time is over or hasn't begun yet, or the player never had one.</summary>
    GONE,
    RUNNING,

    /// <summary>The piggy bank's time is over, but it is full and can still be bought.</summary>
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

    /// <summary>For how many minutes the player can fill and buy the piggy bank.</summary>
    public float duration;

    /// <summary>Two amounts. The player can buy the piggy bank from the first one on, and it is full at the second one.</summary>
    public List<PiggyMilestones> milestones = [];
    public float multiplierHC;
    public float multiplierSC;
    public float unitPercentage;
    public RequirementData[] showWhen = [];
    public List<RewardValueData> rewardsData = [];

    /// <summary>The amount from which the player can buy the piggy bank.</summary>
    [JsonIgnore]
    public int MinAmountToBuy => milestones[0].amount;

    [JsonIgnore] public int FullAmount => milestones[1].amount;

    /// <summary>Returns when the time of the player's piggy bank ends. If it hasn't started, this is a date in the distant past.</summary>
    public DateTime GetEndDate(PiggyBankData piggyBank)
    {
        var startDate = piggyBank.dateStarted ?? DateTime.MinValue;
        return startDate.AddMinutes(duration);
    }
}

public class PiggyMilestones
{
    public int amount;
}
