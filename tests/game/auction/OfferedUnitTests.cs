namespace Tests.Game.Auction;

public sealed class OfferedUnitTests : WorldTest
{
    /// <summary>The server is told a price for each unit: one that stays where it is has none.</summary>
    [Fact]
    public void An_offer_that_nobody_takes_costs_nobody_anything()
    {
        var unit = new ClassicAuctionUnitModel([], new(Task.FromResult<List<ItemView>>([])), 0);
        unit.SetNextBidValue(400, isInitialValue: true);
        unit.ForceExtraBid();
        Assert.Equal((400, 0, -1), (unit.lastBidValue, unit.GetPaidValue(), unit.GetBuyer()));
    }
}
