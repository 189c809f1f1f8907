using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Base class for tests that enter auctions and report their results. The bidding runs in the client, so the tests skip it.</summary>
public abstract class AuctionTest : OperationsTest
{
    /// <summary>How many items the player's first car can carry.</summary>
    protected const int CarSlots = 6;

    protected static SettingsClassicAuctionGameplayData BiddingSettings => settings.Get<SettingsClassicAuctionGameplayScriptable>().Data;

    /// <param name="entryId">The id of this entry. If a test repeats it, the player enters again without paying.</param>
    protected AuctionUnitsData EnterAuction(string auctionId, string entryId = "")
    {
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auctionId);
        return SendRequest<AuctionUnitsData>(GetAuction, headers: new { auctionConfigId = auctionId, pinConfigId = pin?.id ?? "nowhere", entryId });
    }

    protected AuctionFinishData ReportResult(FinishAuctionRequest report) => SendRequest<AuctionFinishData>(PostFinishAuction, report);

    /// <summary>Creates a report in which the player has bought every unit at this price, and wants to take all items home.</summary>
    /// <param name="reportedBid">If this bid is too low to win, the server charges the lowest winning bid instead.</param>
    protected static FinishAuctionRequest CreateReport(AuctionUnitsData lot, int reportedBid) => new()
    {
        playerAuctionId = lot.playerAuctionId,
        boughtUnits = [.. lot.units.Select(static _ => 1)],
        unitsFinalBids = [.. lot.units.Select(_ => reportedBid)],
        chosenItemsData = [.. lot.units.SelectMany(static unit => unit.items).Select(static item => item.playerItemId)],
    };

    /// <summary>Creates a report in which the player has bought only one unit, and wants to take all its items home.</summary>
    /// <param name="reportedBid">If this bid is too low to win, the server charges the lowest winning bid instead.</param>
    protected static FinishAuctionRequest CreateReportForOneUnit(AuctionUnitsData lot, int unitIndex, int reportedBid)
    {
        // there is a number for each unit: 1 if the player has bought the unit, otherwise 0
        var boughtUnits = new int[lot.units.Count];
        boughtUnits[unitIndex] = 1;

        var finalBids = new int[lot.units.Count];
        finalBids[unitIndex] = reportedBid;

        return new()
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. boughtUnits],
            unitsFinalBids = [.. finalBids],
            chosenItemsData = [.. lot.units[unitIndex].items.Select(static item => item.playerItemId)],
        };
    }

    /// <summary>Returns the lowest bid with which the player can win a unit against all rivals.</summary>
    protected static int GetLowestWinningBid(AuctionUnitData unit)
    {
        var highestRivalLimit = unit.bids.Values.Max();
        return BiddingSettings.GetLowestWinningBid(unit.initialValue, highestRivalLimit);
    }

    /// <summary>Returns the coins that the player gets for the items left behind.</summary>
    protected static int GetSalePrice(IEnumerable<RuntimeItemData> itemsLeftBehind)
    {
        var totalPrice = itemsLeftBehind.Sum(static item => item.price);
        return LeftoverItemSaleCalculator.GetSalePrice(totalPrice, settings.Get<SettingsHaulScriptable>().Data.normalProfit);
    }

    /// <summary>Gives the player a single task, which counts the auctions in which the player makes the highest profit.</summary>
    protected void StartFirstPlaceTask()
    {
        // the player's first request draws the tasks of the day, so the test can replace them only after it
        SendRequest<GameResponseBase>(PostCollectAllDailyTask);
        Player.Get<PlayerTaskData>().season.tasks = [new() { id = "first", taskConfigId = "first", goal = 3 }];
    }

    protected int FirstPlaceCount => Player.Get<PlayerTaskData>().season.tasks[0].progress;
}
