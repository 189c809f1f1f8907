namespace Tests.Game.Auction;

/// <summary>The other kinds of auctions, each from the map to the storage.</summary>
public sealed class ModeJourneyTests() : AuctionGameTest(SampleProgress.Middle)
{
    [Theory]
    [InlineData("guess_1")]
    [InlineData("bid_or_pass_1")]
    [InlineData("dutch_1")]
    [InlineData("lost_temple_1")]
    public void What_the_player_sees_at_the_end_is_what_the_server_keeps(string id)
    {
        Begin();
        var items = Items;
        Enter(id);
        PlayUntil(static () => IsHome, static _ => true);
        RunUntil(static () => !AuctionReports.HasUnsent);
        Rest(100);
        var kept = ReadServer();
        Assert.Equal((kept.playerWallet.sc, kept.playerWallet.hc, kept.playerInventory.itemsData.Count), (Player.playerWallet.sc, Player.playerWallet.hc, Items));
        // who offers first gets the first unit of any auction; prices have to be known
        Assert.True(id == "guess_1" || Items > items, "nothing was won");
    }
}
