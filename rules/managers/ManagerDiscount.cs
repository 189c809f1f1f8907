namespace Vantor;

/// <summary>What a manager takes off the prices and waits of his house: nothing while none is at work.</summary>
/// <param name="Share">In whole percents.</param>
public readonly record struct ManagerDiscount(decimal Share)
{
    public static ManagerDiscount Of(BaseManagerSaveData manager, BaseManagerConfig offer, StoreData store, DateTime now) =>
        manager.IsActiveAt(now) ? new(Math.Round((decimal)offer.GetManagerConfigByType(manager.costType, store).reductionPercentage, 2)) : default;

    public int Percent => (int)(Share * 100);

    public int Lower(int price) => (int)(price * (1 - Share));

    public CostData[] Lower(CostData[] costs)
    {
        if (Share == 0)
            return costs;
        var lowered = new CostData[costs.Length];
        for (var index = 0; index < costs.Length; index++)
            lowered[index] = Currencies.CreateCost(costs[index].currencySubType, Lower(costs[index].price));
        return lowered;
    }

    public TimeSpan Shorten(TimeSpan wait) => wait * (double)(1 - Share);

    /// <summary>The end of a wait that runs when he comes.</summary>
    public DateTime Shorten(DateTime end, DateTime now) => end > now ? now + Shorten(end - now) : end;
}
