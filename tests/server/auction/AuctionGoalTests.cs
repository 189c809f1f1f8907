using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class AuctionGoalTests : GoalCountingTest
{
    /// <summary>The goals that count an auction in which the player wins every unit, but pays too much to be first in the results.</summary>
    static readonly string OverpaidAuctionGoals = WonAuctionGoals.Replace("season PLAY_AUCTION_X_FINISH_1_PLACE, ", "");

    public static TheoryData<Enum, string, string, Action<AuctionGoalTests>> CountedActions => new()
    {
        { MissionType.PLAY_AUCTION_ID_X, "Auction_Core_1", "mission, season PLAY_AUCTION_X, today PLAY_AUCTION_X", static test => test.PlayAuction(bid: 0) },
        { MissionType.GET_X_AUCTION_ITEMS_STATE_Y, "", $"mission all, {OverpaidAuctionGoals}", static test => test.PlayAuction(bid: 5000) },
        { MissionType.PLAY_AUCTION_TYPE_X, "STORAGE~LOW", "mission, season PLAY_AUCTION_X, today PLAY_AUCTION_X", static test => test.PlayAuction(bid: 0) },
        { MissionType.EARN_X_SC_AUCTION_TYPE_Y, "STORAGE", $"mission much, {WonAuctionGoals}", static test => test.PlayAuction(bid: 1) },
        { MissionType.OWN_X_CATALOG_ITEMS, "", $"mission 2, {OverpaidAuctionGoals}", static test => test.PlayAuction(bid: 5000) },
        // the price quiz counts for the same goals as an auction, except for those about won units
        { MissionType.PLAY_AUCTION_ID_X, "",
            WonAuctionGoals.Replace("season PLAY_AUCTION_WIN_X_UNITS 2, ", "").Replace("today PLAY_AUCTION_WIN_X_UNITS 2, ", ""),
            static test => test.PlayAuction(bid: 0, "guess_1") },
        { BigTaskType.OWN_N_CATALOG_ITEMS, "", $"great find 2, {OverpaidAuctionGoals}", static test => test.PlayAuction(bid: 5000) },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Auction_result_advances_exactly_the_matching_goals(Enum goal, string goalParameters, string expectedGoals, Action<AuctionGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    /// <summary>Plays an auction, and reports its result twice, which must count once.</summary>
    /// <param name="bid">The player's bid for each unit. With 0, the player buys nothing in an auction, but guesses all prices correctly in the quiz.</param>
    void PlayAuction(int bid, string auctionId = "coast_1")
    {
        var isQuiz = auctionId != "coast_1";
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auctionId)!;
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = auctionId, pinConfigId = pin.id });
        itemCount = lot.units.Sum(static unit => unit.items.Count);
        var report = new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. lot.units.Select(_ => bid > 0 || isQuiz ? 1 : 0)],
            unitsFinalBids = [.. lot.units.Select(unit => isQuiz ? unit.items[0].price : bid)],
            chosenItemsData = [.. lot.units.SelectMany(static unit => unit.items).Select(static item => item.playerItemId).Take(2)],
        };
        SendRequest<object>(PostFinishAuction, report);
        SendRequest<object>(PostFinishAuction, report);
    }
}
