namespace Tests.Server;

/// <summary>Tests how often items repeat in the auctions of the same player.</summary>
public sealed class LotItemsTests : OperationsTest
{
    [Theory]
    [InlineData("coast_7", 12, 0.08)]
    [InlineData("coast_15", 57, 0.4)]
    public void Auction_items_are_unique_and_avoid_those_of_the_previous_auction(string auctionId, int level, double maxRepetition)
    {
        var (lots, lately, random) = (new AuctionLotFactory(settings), new RecentAuctionItemsRecord(), new Random(3));
        var auction = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!;
        var drawn = Enumerable.Range(0, 200).Select(_ =>
        {
            var lot = lots.CreateLot(auction, level, random, Now, lately.kinds);
            lately.AddItemsFromLot(lot);
            return lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId).ToArray();
        }).ToArray();
        Assert.All(drawn, static lot => Assert.Equal(lot.Distinct(), lot));
        Assert.InRange(
            drawn.Zip(drawn.Skip(1)).Average(static pair => pair.First.Intersect(pair.Second).Count() / (double)pair.Second.Length), 0, maxRepetition);
        // over many lots, every item must have appeared, because recently drawn items are only less likely
        Assert.Empty(settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById("finds_rare")!.items
            .Select(static item => item.itemConfigId).Except(drawn.SelectMany(static lot => lot)));
    }
}
