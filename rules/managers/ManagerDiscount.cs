namespace Vantor;

/// <summary>The discount that a manager gives on the prices and waiting times of a building. Without a manager, it is 0.</summary>
/// <param name="Share">The discount as a share in whole percent, such as 0.25 for 25 %.</param>
public readonly record struct ManagerDiscount(decimal Share)
{
    public static ManagerDiscount Calculate(BaseManagerSaveData manager, BaseManagerConfig offer, StoreData store, DateTime now) =>
        manager.IsActiveAt(now) ? new(Math.Round((decimal)offer.GetManagerConfigByType(manager.costType, store).reductionPercentage, 2)) : default;

    public int Percent => (int)(Share * 100);

    public int Reduce(int price) => (int)(price * (1 - Share));

    public CostData[] Reduce(CostData[] costs)
    {
        if (Share == 0)
            return costs;
        var lowered = new CostData[costs.Length];
        for (var index = 0; index < costs.Length; index++)
            lowered[index] = Currencies.CreateCost(costs[index].currencySubType, Reduce(costs[index].price));
        return lowered;
    }

    public TimeSpan Shorten(TimeSpan wait) => wait * (double)(1 - Share);

    /// <summary>Returns the new end of a waiting time that is in progress when the manager is hired.</summary>
    public DateTime Shorten(DateTime end, DateTime now) => end > now ? now + Shorten(end - now) : end;
}
