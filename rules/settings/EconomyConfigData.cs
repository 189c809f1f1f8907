namespace Vantor.SettingsData;

/// <summary>Exchange rates and price tables that many features share.</summary>
public class EconomyConfigData : BaseData
{
    /// <summary>How much hard currency (gems) replaces one missing building material.</summary>
    public int costPerMaterial = 4;

    /// <summary>How much soft currency (coins) one unit of hard currency (a gem) buys, for different player levels.</summary>
    public CoinsPerGemForLevel[] amountScPerHc = [new()];
    public CostPerMinute[] costsPerMinutes = [];
    public int energyLimits;
    public EnergyCapByLevel[] energyLimitsPerLevel = [];
    public int energyByLevel;
    public int secondsToWinEnergy;
    public int ticketLimits;
    public int secondsToWinTicket;

    /// <summary>The fraction by which a broken item is worth less than an intact one, from 0 to 1.</summary>
    public float itemBrokenAuctionPrice;

    /// <summary>The fraction by which a dirty item is worth less than a clean one, from 0 to 1.</summary>
    public float itemDirtyAuctionPrice;
    public float adEnergyDiscount;

    /// <summary>The fraction of a building's total construction time that one ad saves.</summary>
    public float reductionInPercentageOfOriginalTime = 0.5f;

    /// <summary>If only this number of minutes is left, one ad completes the construction of a building.</summary>
    public int adHurryMinutes = 10;

    /// <summary>The number of minutes that one ad saves when an item is processed in a workshop.</summary>
    public int adWorkshopMinutes = 30;
    public LowResourcesConfig? lowResourcesConfig;
    public AppraisalMultipliers appraisalSCMultipliers = new();
    public AppraisalMultipliers appraisalNWMultipliers = new();
    public CollectAllRange[] collectAllRanges = [];
    public MissionRewardMultiplier? missionRewardMultiplier;

    /// <summary>The price table <see cref="costsPerMinutes"/>, sorted by the number of minutes. It is null until it is first needed.</summary>
    CostPerMinute[]? sortedCosts;

    /// <summary>Returns the price in hard currency (gems) for skipping the time until dateTime.
    /// Buttons call this in every frame, so it must not allocate memory.</summary>
    public int GetMinutesCostValue(DateTime? dateTime, DateTime now)
    {
        if (dateTime is null || costsPerMinutes.Length == 0)
            return 0;

        sortedCosts ??= [.. costsPerMinutes.OrderBy(static entry => entry.minutes)];
        var firstEntry = sortedCosts[0];
        var lastEntry = sortedCosts[^1];

        // the first and the last price also apply if their time is less than a minute away
        var remainingMinutes = (float)(dateTime.Value - now).TotalMinutes;
        if (MathF.Ceiling(remainingMinutes) >= lastEntry.minutes)
            return lastEntry.value;
        if (MathF.Floor(remainingMinutes) <= firstEntry.minutes)
            return firstEntry.value;

        return InterpolateCost(sortedCosts, remainingMinutes);
    }

    /// <summary>Returns the price for a time between two entries of the price table. From one entry to the next, the price rises in ten steps.</summary>
    static int InterpolateCost(CostPerMinute[] sortedCosts, float minutes)
    {
        const int steps = 10;

        var nextIndex = 1;
        while (sortedCosts[nextIndex].minutes <= minutes)
            nextIndex++;
        var previousEntry = sortedCosts[nextIndex - 1];
        var nextEntry = sortedCosts[nextIndex];

        var progress = (minutes - previousEntry.minutes) / (nextEntry.minutes - previousEntry.minutes);
        var completedSteps = MathF.Floor(progress * steps);
        var priceDifference = nextEntry.value - previousEntry.value;
        return (int)MathF.Ceiling(previousEntry.value + priceDifference * (completedSteps / steps));
    }

    /// <summary>Returns the price for skipping the time until dateTime, or null if there is no such time.</summary>
    public CostData? GetMinutesCostData(DateTime? dateTime, DateTime now) =>
        dateTime is null ? null : Currencies.CreateCost(CurrencyType.HC, GetMinutesCostValue(dateTime, now));

    /// <summary>Returns the time at which a construction will end if the player watches one more ad.</summary>
    public DateTime GetConstructionEndAfterAd(DateTime end, int secondsToBuild, DateTime now)
    {
        var remainingTime = end - now;
        return end - GetConstructionTimeSavedByAd(remainingTime, secondsToBuild);
    }

    /// <summary>Returns how much construction time one more ad saves.
    /// It is a fixed fraction of the total time, or all of the remaining time if little is left.</summary>
    public TimeSpan GetConstructionTimeSavedByAd(TimeSpan remainingTime, int secondsToBuild)
    {
        if (remainingTime <= TimeSpan.FromMinutes(adHurryMinutes))
            return remainingTime;
        return TimeSpan.FromSeconds(reductionInPercentageOfOriginalTime * secondsToBuild);
    }

    /// <summary>Returns how much energy a player of this level can have.</summary>
    public int GetEnergyLimits(int currentLevel) => FindLastReached(energyLimitsPerLevel, static entry => entry.level, currentLevel)?.energy ?? 0;

    /// <summary>Returns the bonus that the player can get when collecting this income of all buildings at once.</summary>
    public CollectAllRange? GetCollectAllRange(int scToCollect) => FindLastReached(collectAllRanges, static range => range.minSC, scToCollect);

    /// <summary>Returns the last entry whose minimum isn't above this value, or the first entry if there is none.
    /// The entries must be in rising order.</summary>
    static T? FindLastReached<T>(T[] entries, Func<T, int> getMinimum, int value) where T : class =>
        entries.TakeWhile(entry => getMinimum(entry) <= value).LastOrDefault() ?? entries.FirstOrDefault();

    /// <summary>Returns the price in hard currency (gems) for building materials that the player lacks.</summary>
    public int GetMaterialsValue(int amountMaterials) => amountMaterials * costPerMaterial;

    /// <summary>Returns the price in hard currency (gems) for an amount of soft currency (coins). It is rounded up, so that nothing is free.</summary>
    public int GetScValue(int amountSc, int playerLevel) => (int)Math.Ceiling((double)amountSc / GetCoinsPerGem(playerLevel));

    public int GetCoinsPerGem(int playerLevel) => FindLastReached(amountScPerHc, static entry => entry.level, playerLevel)?.amount ?? 1;

    /// <summary>Returns the fraction by which an item in this state is worth less than an intact, clean one, from 0 to 1.</summary>
    public float GetPriceMultiplierByItemState(ItemState itemState) => itemState switch
    {
        ItemState.DIRTY => itemDirtyAuctionPrice,
        ItemState.BROKEN => itemBrokenAuctionPrice,
        _ => 0,
    };
}

/// <summary>An entry of a price table: what it costs in hard currency (gems) to skip a waiting time of a certain number of minutes.</summary>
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

/// <summary>How much soft currency (coins) one unit of hard currency (a gem) buys from this player level on.</summary>
public class CoinsPerGemForLevel
{
    public int level = 1;
    public int amount = 20;
}

/// <summary>A bonus that the player can get when collecting the income of all buildings at once. It requires an income of at least minSC.</summary>
public class CollectAllRange
{
    public int minSC;
    public float adMultiplier;
    public float hcMultiplier;
    public int hcPrice;

    /// <summary>Returns the income multiplied with a bonus, rounded up.</summary>
    public static int ApplyBonus(int income, float multiplier) => (int)MathF.Ceiling(income * multiplier);
}

public class MissionRewardMultiplier
{
    public float adMultiplier;
}
