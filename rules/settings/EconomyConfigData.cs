namespace Vantor.SettingsData;

/// <summary>Exchange rates and price tables that many features share.</summary>
public class EconomyConfigData : BaseData
{
    /// <summary>Hard currency for a missing building material.</summary>
    public int costPerMaterial = 4;

    /// <summary>Soft currency that one unit of hard currency buys, from a level on.</summary>
    public ScPerHcByLevel[] amountScPerHc = [new()];
    public CostPerMinute[] costsPerMinutes = [];
    public int energyLimits;
    public EnergyCapByLevel[] energyLimitsPerLevel = [];
    public int energyByLevel;
    public int secondsToWinEnergy;
    public int ticketLimits;
    public int secondsToWinTicket;

    /// <summary>Shares that are taken off the worth of a broken and of a dirty item.</summary>
    public float itemBrokenAuctionPrice;
    public float itemDirtyAuctionPrice;
    public float adEnergyDiscount;

    /// <summary>Share of a build's time that one ad removes.</summary>
    public float reductionInPercentageOfOriginalTime = 0.5f;

    /// <summary>With no more minutes left than this, one ad finishes a build.</summary>
    public int adHurryMinutes = 10;

    /// <summary>What one ad takes off the work in a workshop.</summary>
    public int adWorkshopMinutes = 30;
    public LowResourcesConfig? lowResourcesConfig;
    public AppraisalMultipliers appraisalSCMultipliers = new();
    public AppraisalMultipliers appraisalNWMultipliers = new();
    public CollectAllRange[] collectAllRanges = [];
    public MissionRewardMultiplier? missionRewardMultiplier;

    [JsonIgnore] CostPerMinute[]? ordered;

    /// <summary>Hard currency for the time that is left; between two entries of the table in tenths.</summary>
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
        // buttons ask in every frame, so nothing is made here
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

    /// <summary>The end of a build after one more ad: a share of the whole time earlier, or now when little is left.</summary>
    public DateTime GetEndAfterAd(DateTime end, int secondsToBuild, DateTime now) => end - GetTimeOffByAd(end - now, secondsToBuild);

    /// <summary>What one more ad takes off a build that has so much time left.</summary>
    public TimeSpan GetTimeOffByAd(TimeSpan left, int secondsToBuild) =>
        left <= TimeSpan.FromMinutes(adHurryMinutes) ? left : TimeSpan.FromSeconds(reductionInPercentageOfOriginalTime * secondsToBuild);

    /// <summary>How much energy a player of this level can have.</summary>
    public int GetEnergyLimits(int currentLevel) => LastReached(energyLimitsPerLevel, entry => entry.level, currentLevel)?.energy ?? 0;

    public CollectAllRange? GetCollectAllRange(int scToCollect) => LastReached(collectAllRanges, range => range.minSC, scToCollect);

    /// <summary>The last entry before the first one that lies higher; the first when even that does.</summary>
    static T? LastReached<T>(T[] entries, Func<T, int> start, int value) where T : class =>
        entries.TakeWhile(entry => start(entry) <= value).LastOrDefault() ?? entries.FirstOrDefault();

    public int GetMaterialsValue(int amountMaterials) => amountMaterials * costPerMaterial;

    /// <summary>Hard currency for soft currency, rounded up: nothing is for free.</summary>
    public int GetScValue(int amountSc, int level) => (int)Math.Ceiling((double)amountSc / GetScPerHc(level));

    public int GetScPerHc(int level) => LastReached(amountScPerHc, static entry => entry.level, level)?.amount ?? 1;

    /// <summary>The share that an item's state takes off its worth.</summary>
    public float GetPriceMultiplierByItemState(ItemState itemState) => itemState switch
    {
        ItemState.DIRTY => itemDirtyAuctionPrice,
        ItemState.BROKEN => itemBrokenAuctionPrice,
        _ => 0,
    };
}

/// <summary>Hard currency for a wait of so many minutes.</summary>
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

/// <summary>What one unit of hard currency buys.</summary>
public class ScPerHcByLevel
{
    public int level = 1;
    public int amount = 20;
}

/// <summary>A boost of the city's whole income, from an amount to collect on.</summary>
public class CollectAllRange
{
    public int minSC;
    public float adMultiplier;
    public float hcMultiplier;
    public int hcPrice;

    /// <summary>The income with a boost.</summary>
    public static int Boost(int income, float multiplier) => (int)MathF.Ceiling(income * multiplier);
}

public class MissionRewardMultiplier
{
    public float adMultiplier;
}
