namespace Tests.Game.Auction;

public sealed class OfferedUnitTests : WorldTest
{
    /// <summary>The game reports the final price of each unit to the server. The price must be 0 for units without a buyer.</summary>
    [Fact]
    public void Unit_without_a_buyer_has_a_final_price_of_zero()
    {
        var unit = new ClassicAuctionUnitModel([], new(Task.FromResult<List<ItemView>>([])), 0);
        unit.SetNextBidValue(400, isInitialValue: true);
        unit.ForceExtraBid();
        Assert.Equal((400, 0, -1), (unit.lastBidValue, unit.GetPaidValue(), unit.GetBuyer()));
    }
}
