namespace Tests.Server;

/// <summary>Tests how often items repeat in the auctions of the same player.</summary>
public sealed class LotItemsTests : OperationsTest
{
    /// <param name="maxRepetition">Which fraction of an auction's items can also have been in the previous one, on average.</param>
    [Theory]
    [InlineData("coast_7", 12, 0.08)]
    [InlineData("coast_15", 57, 0.4)] // half of these items are epic, and there are only a few kinds of epic items
    public void Auction_items_are_unique_and_avoid_those_of_the_previous_auction(string auctionId, int level, double maxRepetition)
    {
        var itemIdsOfLots = CreateLots(auctionId, level, count: 200);
        Assert.All(itemIdsOfLots, static itemIds => Assert.Distinct(itemIds));

        // compares each lot with the one before it
        var repeatedFractions = itemIdsOfLots.Zip(itemIdsOfLots.Skip(1),
            static (previousLot, lot) => previousLot.Intersect(lot).Count() / (double)lot.Length);
        Assert.InRange(repeatedFractions.Average(), 0, maxRepetition);

        // recently drawn items are less likely, but not impossible, so every rare item must have appeared in one of the many lots
        var rareItemIds = settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById("finds_rare")!.items.Select(static item => item.itemConfigId);
        Assert.Empty(rareItemIds.Except(itemIdsOfLots.SelectMany(static itemIds => itemIds)));
    }

    /// <summary>Creates the lots of one auction for a player who plays it again and again. Returns the ids of the items in each lot.</summary>
    List<string[]> CreateLots(string auctionId, int level, int count)
    {
        var lotFactory = new AuctionLotFactory(settings);
        var auction = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!;
        var recentItems = new RecentAuctionItemsRecord();
        var random = new Random(3);
        var itemIdsOfLots = new List<string[]>();
        for (var time = 0; time < count; time++)
        {
            var lot = lotFactory.CreateLot(auction, level, random, Now, recentItems.kinds);

            // makes these items less likely in the next lots
            recentItems.AddItemsFromLot(lot);
            itemIdsOfLots.Add([.. lot.units.SelectMany(static unit => unit.items).Select(static item => item.itemConfigId)]);
        }

        return itemIdsOfLots;
    }
}
