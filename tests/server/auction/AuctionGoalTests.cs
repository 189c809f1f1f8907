using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class AuctionGoalTests : GoalCountingTest
{
    /// <summary>The goals that count an auction in which the player only watches.</summary>
    const string LostAuctionGoals = "season PLAY_AUCTION_X, today PLAY_AUCTION_X";

    /// <summary>The goals that count an auction in which the player wins every unit, but pays too much to be first in the results.</summary>
    static readonly string OverpaidAuctionGoals = WonAuctionGoals.Replace("season PLAY_AUCTION_X_FINISH_1_PLACE, ", "");

    /// <summary>The goals that count a price quiz in which all guesses are correct. They are those of a won auction, except for the ones about won
    /// units.</summary>
    static readonly string WonQuizGoals = WonAuctionGoals.Replace("season PLAY_AUCTION_WIN_X_UNITS 2, ", "").Replace("today PLAY_AUCTION_WIN_X_UNITS 2, ", "");

    /// <summary>The goal that is set, its parameters, the goals that must count the action, and the action. A number after a goal says how often it counts the
    /// action. "much" stands for more than 60 times, and "all" for the number of items in the auction.</summary>
    public static TheoryData<Enum, string, string, Action<AuctionGoalTests>> CountedActions => new()
    {
        { MissionType.PLAY_AUCTION_ID_X, "Auction_Core_1", $"mission, {LostAuctionGoals}", static test => test.LoseAuction() },
        { MissionType.PLAY_AUCTION_TYPE_X, "STORAGE~LOW", $"mission, {LostAuctionGoals}", static test => test.LoseAuction() },
        { MissionType.EARN_X_SC_AUCTION_TYPE_Y, "STORAGE", $"mission much, {WonAuctionGoals}", static test => test.WinAuction(bid: 1) },
        { MissionType.GET_X_AUCTION_ITEMS_STATE_Y, "", $"mission all, {OverpaidAuctionGoals}", static test => test.WinAuction(bid: 5000) },
        { MissionType.OWN_X_CATALOG_ITEMS, "", $"mission 2, {OverpaidAuctionGoals}", static test => test.WinAuction(bid: 5000) },
        { BigTaskType.OWN_N_CATALOG_ITEMS, "", $"great find 2, {OverpaidAuctionGoals}", static test => test.WinAuction(bid: 5000) },
        { MissionType.PLAY_AUCTION_ID_X, "", WonQuizGoals, static test => test.WinQuiz() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Auction_result_advances_exactly_the_matching_goals(
        Enum goal, string goalParameters, string expectedGoals, Action<AuctionGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    void LoseAuction() => PlayAuction("coast_1", static _ => null);

    /// <summary>Wins all units of an auction. The server raises a bid that is too low for this.</summary>
    void WinAuction(int bid) => PlayAuction("coast_1", _ => bid);

    /// <summary>Guesses the prices of all items in the price quiz correctly.</summary>
    void WinQuiz() => PlayAuction("guess_1", static unit => unit.items[0].price);

    /// <summary>Enters an auction, and reports its result. The player takes two items home.</summary>
    /// <param name="getWinningBid">Returns the player's bid for a unit; null if the player doesn't win it.</param>
    void PlayAuction(string auctionId, Func<AuctionUnitData, int?> getWinningBid)
    {
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auctionId)!;
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = auctionId, pinConfigId = pin.id });

        // some goals count all items of the auction, so the base class must know their number
        var items = lot.units.SelectMany(static unit => unit.items).ToArray();
        itemCount = items.Length;

        // the report contains two numbers for each unit: 1 if the player has won it, and the price
        var winningBids = lot.units.ConvertAll(unit => getWinningBid(unit));
        var report = new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. winningBids.Select(static bid => bid is null ? 0 : 1)],
            unitsFinalBids = [.. winningBids.Select(static bid => bid ?? 0)],
            chosenItemsData = [.. items.Take(2).Select(static item => item.playerItemId)],
        };

        // the goals must count the auction only once, although the report is repeated
        SendRequest<object>(PostFinishAuction, report);
        SendRequest<object>(PostFinishAuction, report);
    }
}
