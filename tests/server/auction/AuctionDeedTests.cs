using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class AuctionDeedTests : GoalDeedTest
{
    /// <summary>Who buys everything and loses by it has not finished first.</summary>
    static readonly string Overpaid = Won.Replace("season PLAY_AUCTION_X_FINISH_1_PLACE, ", "");

    public static TheoryData<Enum, string, string, Action<AuctionDeedTests>> Deeds => new()
    {
        { MissionType.PLAY_AUCTION_ID_X, "Auction_Core_1", "mission, season PLAY_AUCTION_X, today PLAY_AUCTION_X", static test => test.Play(bid: 0) },
        { MissionType.GET_X_AUCTION_ITEMS_STATE_Y, "", $"mission all, {Overpaid}", static test => test.Play(bid: 5000) },
        { MissionType.PLAY_AUCTION_TYPE_X, "STORAGE~LOW", "mission, season PLAY_AUCTION_X, today PLAY_AUCTION_X", static test => test.Play(bid: 0) },
        { MissionType.EARN_X_SC_AUCTION_TYPE_Y, "STORAGE", $"mission much, {Won}", static test => test.Play(bid: 1) },
        { MissionType.OWN_X_CATALOG_ITEMS, "", $"mission 2, {Overpaid}", static test => test.Play(bid: 5000) },
        { BigTaskType.OWN_N_CATALOG_ITEMS, "", $"great find 2, {Overpaid}", static test => test.Play(bid: 5000) },
    };

    [Theory]
    [MemberData(nameof(Deeds))]
    public void A_deed_counts_for_every_goal_that_means_it(Enum goal, string about, string expected, Action<AuctionDeedTests> deed) => AssertCounts(goal, about, expected, () => deed(this));

    void Play(int bid)
    {
        var lot = Ask<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = "coast_1", pinConfigId = "Auction_Core_1" });
        finds = lot.units.Sum(static unit => unit.items.Count);
        var report = new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. lot.units.Select(_ => bid > 0 ? 1 : 0)],
            unitsFinalBids = [.. lot.units.Select(_ => bid)],
            chosenItemsData = [.. lot.units.SelectMany(static unit => unit.items).Select(static item => item.playerItemId).Take(2)],
        };
        Ask<object>(PostFinishAuction, report);
        Ask<object>(PostFinishAuction, report);
    }
}
