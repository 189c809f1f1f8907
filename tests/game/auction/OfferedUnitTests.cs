namespace Tests.Game.Auction;

public sealed class OfferedUnitTests : WorldTest
{
    /// <summary>The game reports the final price of each unit to the server. The price must be 0 for units without a buyer.</summary>
    [Fact]
    public void Unit_without_a_buyer_has_a_final_price_of_zero()
    {
        var unit = new ClassicAuctionUnitModel(itemsData: [], itemViews: new(Task.FromResult<List<ItemView>>([])), unitIndex: 0);
        const int openingPrice = 400, noBuyer = -1;
        unit.SetNextBidValue(openingPrice, isInitialValue: true);

        // the player has refused the unit, so the game sells it to the last bidder; but nobody has bid
        SellToLastBidder(unit);
        Assert.Equal(openingPrice, unit.lastBidValue);
        Assert.Equal(noBuyer, unit.GetBuyer());
        Assert.Equal(0, unit.GetPaidValue());
    }

    /// <summary>Raises the last bid to the price that the player has refused, as a bid-or-pass auction does.</summary>
    static void SellToLastBidder(ClassicAuctionUnitModel unit) => unit.ForceExtraBid();
}
