namespace Tests.Rules.Managers;

public sealed class ManagerDiscountTests
{
    static readonly DateTime now = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    static readonly StoreData store = new()
    {
        products = [new() { gameProductId = "paid", productCostType = CurrencyType.REAL_MONEY },
            new() { gameProductId = "watched", productCostType = CurrencyType.AD_WATCH }],
    };

    static ManagerDiscount CalculateDiscount(float reduction, BaseManagerSaveData manager) =>
        ManagerDiscount.Calculate(manager, new() { managers = [new() { gameProductId = "paid", reductionPercentage = reduction }] }, store, now);

    [Theory]
    [InlineData(0.25f, 100, 75, 6)]
    [InlineData(0.333f, 100, 67, 5.36)]
    [InlineData(0.25f, 10, 7, 6)]
    [InlineData(0.3f, 2200, 1540, 5.6)]
    public void Manager_discount_uses_whole_percents_and_rounds_prices_down(float reduction, int price, int expectedPrice, double expectedHours)
    {
        var discount = CalculateDiscount(reduction, new() { expirationDate = now.AddSeconds(1) });
        Assert.Equal(expectedPrice, discount.ReducePrice(price));
        Assert.Equal(TimeSpan.FromHours(expectedHours), discount.ShortenWaitingTime(TimeSpan.FromHours(8)));

        // there must be no discount any more in the second in which the manager's time ends, and none for an unknown manager
        Assert.Equal(price, CalculateDiscount(reduction, new() { expirationDate = now }).ReducePrice(price));
        Assert.Equal(price, CalculateDiscount(reduction, new() { expirationDate = now.AddDays(1), costType = CurrencyType.AD_WATCH }).ReducePrice(price));
    }
}
