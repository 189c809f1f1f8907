namespace Vantor.SettingsData;

/// <summary>Exchange rates and price tables that many features share.</summary>
public class EconomyConfigData : BaseData
{
    /// <summary>The price in hard currency for each missing building material.</summary>
    public int costPerMaterial = 4;

    /// <summary>How much soft currency one unit of hard currency buys at different player levels.</summary>
    public ScPerHcByLevel[] amountScPerHc = [new()];
    public CostPerMinute[] costsPerMinutes = [];
    public int energyLimits;
    public EnergyCapByLevel[] energyLimitsPerLevel = [];
    public int energyByLevel;
    public int secondsToWinEnergy;
    public int ticketLimits;
    public int secondsToWinTicket;

    /// <summary>The shares by which the value of broken and of dirty items is reduced.</summary>
    public float itemBrokenAuctionPrice;
    public float itemDirtyAuctionPrice;
    public float adEnergyDiscount;

    /// <summary>The share of the total construction time that one ad saves.</summary>
    public float reductionInPercentageOfOriginalTime = 0.5f;

    /// <summary>If no more minutes than this are left, one ad finishes the construction.</summary>
    public int adHurryMinutes = 10;

    /// <summary>The number of minutes that one ad saves in a workshop.</summary>
    public int adWorkshopMinutes = 30;
    public LowResourcesConfig? lowResourcesConfig;
    public AppraisalMultipliers appraisalSCMultipliers = new();
    public AppraisalMultipliers appraisalNWMultipliers = new();
    public CollectAllRange[] collectAllRanges = [];
    public MissionRewardMultiplier? missionRewardMultiplier;

    [JsonIgnore] CostPerMinute[]? ordered;

    /// <summary>Returns the price in hard currency for skipping the remaining time. Between two entries of the table, the price rises in ten steps.</summary>
    public int GetMinutesCostValue(DateTime? dateTime, DateTime now)
    {
        if (dateTime is not { } end)
            return 0;
        var table = ordered ??= [.. costsPerMinutes.OrderBy(static entry => entry.minutes)];
        var minutes = (float)(end - now).TotalMinutes;
        if (table.Length == 0)
            return 0;
        if (MathF.Ceiling(minutes) >= table[^1].minutes)
            return table[^1].value;
        if (table[0].minutes >= MathF.Floor(minutes))
            return table[0].value;
        // Buttons call this in every frame, so it must not allocate memory.
        var (lower, upper) = (table.Length - 1, 0);
        while (table[lower].minutes > minutes)
            lower--;
        while (table[upper].minutes <= MathF.Floor(minutes))
            upper++;
        var (below, above) = (table[lower], table[upper]);
        if (below.minutes == above.minutes)
            return below.value;
        var share = MathF.Floor(Math.Clamp((minutes - below.minutes) / (above.minutes - below.minutes), 0, 1) * 10) / 10;
        return (int)MathF.Ceiling(below.value + (above.value - below.value) * share);
    }

    public CostData? GetMinutesCostData(DateTime? dateTime, DateTime now) =>
        dateTime is null ? null : Currencies.CreateCost(CurrencyType.HC, GetMinutesCostValue(dateTime, now));

    /// <summary>Returns the end of a construction after one more ad.</summary>
    public DateTime GetEndAfterAd(DateTime end, int secondsToBuild, DateTime now) => end - GetTimeSavedByAd(end - now, secondsToBuild);

    /// <summary>Returns the time that one more ad saves: a fixed share of the total time or, near the end, all of the remaining time.</summary>
    public TimeSpan GetTimeSavedByAd(TimeSpan left, int secondsToBuild) =>
        left <= TimeSpan.FromMinutes(adHurryMinutes) ? left : TimeSpan.FromSeconds(reductionInPercentageOfOriginalTime * secondsToBuild);

    /// <summary>Returns how much energy a player of this level can have.</summary>
    public int GetEnergyLimits(int currentLevel) => LastReached(energyLimitsPerLevel, entry => entry.level, currentLevel)?.energy ?? 0;

    public CollectAllRange? GetCollectAllRange(int scToCollect) => LastReached(collectAllRanges, range => range.minSC, scToCollect);

    /// <summary>Returns the last entry that this value reaches, or the first entry if it reaches none. The entries must be in rising order.</summary>
    static T? LastReached<T>(T[] entries, Func<T, int> start, int value) where T : class =>
        entries.TakeWhile(entry => start(entry) <= value).LastOrDefault() ?? entries.FirstOrDefault();

    public int GetMaterialsValue(int amountMaterials) => amountMaterials * costPerMaterial;

    /// <summary>Returns the price in hard currency for an amount of soft currency. It is rounded up, so that nothing is free.</summary>
    public int GetScValue(int amountSc, int level) => (int)Math.Ceiling((double)amountSc / GetScPerHc(level));

    public int GetScPerHc(int level) => LastReached(amountScPerHc, static entry => entry.level, level)?.amount ?? 1;

    /// <summary>Returns the share by which the value of an item is reduced in this state.</summary>
    public float GetPriceMultiplierByItemState(ItemState itemState) => itemState switch
    {
        ItemState.DIRTY => itemDirtyAuctionPrice,
        ItemState.BROKEN => itemBrokenAuctionPrice,
        _ => 0,
    };
}

/// <summary>The price in hard currency for skipping this number of minutes.</summary>
public class CostPerMinute
{
    public int minutes = 1;
    public int value = 1;
}

public class EnergyCapByLevel
{
    public int level = 1;
    public int energy = 40;
}

/// <summary>How much soft currency one unit of hard currency buys from this player level on.</summary>
public class ScPerHcByLevel
{
    public int level = 1;
    public int amount = 20;
}

/// <summary>A bonus on the income of all buildings. It is available if there is at least minSC to collect.</summary>
public class CollectAllRange
{
    public int minSC;
    public float adMultiplier;
    public float hcMultiplier;
    public int hcPrice;

    /// <summary>Returns the income with a bonus, rounded up.</summary>
    public static int ApplyBonus(int income, float multiplier) => (int)MathF.Ceiling(income * multiplier);
}

public class MissionRewardMultiplier
{
    public float adMultiplier;
}
