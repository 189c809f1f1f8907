namespace Vantor;

/// <summary>The discount that a manager gives on waiting times and, in vehicle halls, also on prices. Without a manager, it is 0.</summary>
/// <param name="Fraction">The discount from 0 to 1, in steps of one percent. For example, 0.25 means 25 %.</param>
public readonly record struct ManagerDiscount(decimal Fraction)
{
    /// <summary>Returns the discount that a manager gives now. It is 0 while the manager isn't hired.</summary>
    public static ManagerDiscount Calculate(BaseManagerSaveData manager, BaseManagerConfig managerConfig, StoreData store, DateTime now)
    {
        if (!manager.IsActiveAt(now))
            return new(Fraction: 0);

        var hiringOption = managerConfig.GetManagerConfigByType(manager.costType, store);

        // despite its name, this setting is a fraction, such as 0.25 for 25 %
        var reducedFraction = (decimal)hiringOption.reductionPercentage;
        return new(Math.Round(reducedFraction, decimals: 2));
    }

    public int Percent => (int)(Fraction * 100);

    /// <summary>Returns the price with the discount, rounded down.</summary>
    public int ReducePrice(int price) => (int)(price * (1 - Fraction));

    /// <summary>Returns a list of these prices with the discount. Without a discount, returns the same list.</summary>
    public CostData[] ReducePrice(CostData[] costs)
    {
        if (Fraction == 0)
            return costs;

        var reducedCosts = new CostData[costs.Length];
        for (var index = 0; index < costs.Length; index++)
        {
            var cost = costs[index];
            reducedCosts[index] = Currencies.CreateCost(cost.currencySubType, ReducePrice(cost.price));
        }

        return reducedCosts;
    }

    /// <summary>Returns the waiting time, shortened by the manager's discount.</summary>
    public TimeSpan ShortenWaitingTime(TimeSpan waitingTime) => waitingTime * (double)(1 - Fraction);

    /// <summary>Returns the new end of a waiting time that is already running when the player hires the manager.</summary>
    public DateTime ShortenWaitingTime(DateTime end, DateTime now)
    {
        if (end <= now)
            return end;

        var remainingTime = end - now;
        return now + ShortenWaitingTime(remainingTime);
    }
}
