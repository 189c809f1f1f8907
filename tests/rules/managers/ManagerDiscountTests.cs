namespace Tests.Rules.Managers;

public sealed class ManagerDiscountTests
{
    static readonly DateTime now = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    static readonly StoreData store = new()
    {
        products =
        [
            new() { gameProductId = "manager_for_money", productCostType = CurrencyType.REAL_MONEY },
            new() { gameProductId = "manager_for_ad", productCostType = CurrencyType.AD_WATCH },
        ],
    };

    /// <summary>Returns the discount of a manager who can only be hired for real money.</summary>
    /// <param name="reduction">The discount in the settings. For example, 0.25 means 25 %.</param>
    static ManagerDiscount CalculateDiscount(float reduction, BaseManagerSaveData manager)
    {
        var managerConfig = new BaseManagerConfig { managers = [new() { gameProductId = "manager_for_money", reductionPercentage = reduction }] };
        return ManagerDiscount.Calculate(manager, managerConfig, store, now);
    }

    /// <summary>The manager reduces a price, and a waiting time of 8 hours.</summary>
    [Theory]
    [InlineData(0.25f, 100, 75, 8 * 0.75)]
    [InlineData(0.333f, 100, 67, 8 * 0.67)] // 33 %
    [InlineData(0.25f, 10, 7, 8 * 0.75)] // 7.5 coins, rounded down
    [InlineData(0.3f, 2200, 1540, 8 * 0.7)]
    public void Manager_discount_uses_whole_percents_and_rounds_prices_down(float reduction, int price, int expectedPrice, double expectedHours)
    {
        // the manager is still there for one second
        var activeManager = new BaseManagerSaveData { expirationDate = now.AddSeconds(1), costType = CurrencyType.REAL_MONEY };
        var discount = CalculateDiscount(reduction, activeManager);
        Assert.Equal(expectedPrice, discount.ReducePrice(price));
        Assert.Equal(TimeSpan.FromHours(expectedHours), discount.ShortenWaitingTime(TimeSpan.FromHours(8)));

        // the manager's time ends now
        AssertNoDiscount(new() { expirationDate = now, costType = CurrencyType.REAL_MONEY });

        // the player has watched an ad for the manager, but the settings no longer offer this
        AssertNoDiscount(new() { expirationDate = now.AddDays(1), costType = CurrencyType.AD_WATCH });

        void AssertNoDiscount(BaseManagerSaveData manager) => Assert.Equal(price, CalculateDiscount(reduction, manager).ReducePrice(price));
    }
}
