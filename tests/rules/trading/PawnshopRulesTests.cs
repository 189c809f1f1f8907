namespace Tests.Rules;

public sealed class PawnshopRulesTests
{
    /// <summary>Settings for the waiting times, in seconds. For rare items, there are two entries, of which the first one must be used.</summary>
    static readonly SettingsPawnshopData settings = new()
    {
        timeRateFactor = 22,
        rarityTimeRate =
        [
            new() { rarity = Rarity.RARE, timeRate = new() { minTime = 60, maxTime = 600 } },
            new() { rarity = Rarity.RARE, timeRate = new() { minTime = 0, maxTime = 1 } },
            new() { rarity = Rarity.COMMON, timeRate = new() { minTime = 15, maxTime = 120 } },
        ],
    };

    /// <summary>A rare item takes 60 seconds, and one more for every 22 coins of its price. An offer lasts as long, but at least 60 seconds.</summary>
    [Theory]
    [InlineData(Rarity.RARE, 440, 1, 80, 80)]
    [InlineData(Rarity.RARE, 440, 0.8f, 64, 64)]
    [InlineData(Rarity.RARE, 441, 1, 81, 81)]
    [InlineData(Rarity.RARE, 100_000, 1, 600, 600)]
    [InlineData(Rarity.COMMON, 20, 1, 16, 60)]
    public void Pawnshop_waiting_and_offer_times_depend_on_the_item_price(Rarity rarity,
        int price, float timeFactor, int expectedWaitSeconds, int expectedOfferSeconds)
    {
        var item = new RuntimeItemData { price = price, itemConfig = new("kind") { Data = new() { rarity = rarity } } };
        Assert.Equal(TimeSpan.FromSeconds(expectedWaitSeconds), settings.GetTimeByItemData(item, timeFactor));
        Assert.Equal(TimeSpan.FromSeconds(expectedOfferSeconds), settings.GetOfferDuration(item, timeFactor));
    }

    [Theory]
    [InlineData(-0.1f, 15, 13)]
    [InlineData(-0.2f, 30, 24)]
    [InlineData(0.1f, 100, 110)]
    [InlineData(0.5f, 3300, 4950)]
    public void Pawnshop_offer_is_rounded_down_to_whole_coins(float rate, int price, int expectedOffer)
    {
        var offerKind = new OfferTaxRateData { rate = rate };
        Assert.Equal(expectedOffer, offerKind.GetValue(price));
    }
}
