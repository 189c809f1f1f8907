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

        // when the player refuses an offer, the last bidder gets the unit at the next price; here, nobody has bid
        unit.ForceExtraBid();
        Assert.Equal(openingPrice, unit.lastBidValue);

        // the unit must still have neither a buyer nor a final price
        Assert.Equal(noBuyer, unit.GetBuyer());
        Assert.Equal(0, unit.GetPaidValue());
    }
}
