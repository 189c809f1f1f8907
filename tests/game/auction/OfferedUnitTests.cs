namespace Tests.Game.Auction;

public sealed class OfferedUnitTests : WorldTest
{
    /// <summary>The game reports the final price of each unit to the server. The price must be 0 for units without a buyer.</summary>
    [Fact]
    public void Unit_without_a_buyer_has_a_final_price_of_zero()
    {
        var unit = new ClassicAuctionUnitModel(itemsData: [], itemViews: new(Task.FromResult<List<ItemView>>([])), unitIndex: 0);
        unit.SetNextBidValue(400, isInitialValue: true);

        // raises the last bid, although there is none
        unit.ForceExtraBid();
        Assert.Equal(400, unit.lastBidValue);
        Assert.Equal(0, unit.GetPaidValue());
        Assert.Equal(-1, unit.GetBuyer());
    }
}
