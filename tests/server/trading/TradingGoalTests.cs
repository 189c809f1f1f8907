using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class TradingGoalTests : GoalCountingTest
{
    /// <summary>The goal that is set, its parameters, the goals that must count the action, and the action. A number after a goal says how often it counts the
    /// action. "much" stands for more than 60 times.</summary>
    public static TheoryData<Enum, string, string, Action<TradingGoalTests>> CountedActions => new()
    {
        { MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y, "NORMAL", $"mission, {SaleGoals}", static test => test.SellItem() },
        { MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y, "AUTHENTIC", $"mission, {SaleGoals}", static test => test.SellItem(AppraisalStatus.AUTHENTIC) },
        { MissionType.EARN_X_SC_PAWNSHOP, "", $"mission much, {SaleGoals}", static test => test.SellItem() },
        { BigTaskType.OWN_X_SC, "", $"great find much, {SaleGoals}", static test => test.SellItem() },
        { MissionType.NONE, "", "season TRADE_WITH_X_ITEMS, season TRADE_WITH_X_ITEMS_RARITY, season TRADE_X_TIMES, today TRADE_X_TIMES",
            static test => test.BargainWithItem() },
        { MissionType.NONE, "", "season TRADE_WITH_X_MATERIAL 20, season TRADE_X_TIMES, today TRADE_X_TIMES", static test => test.BargainWithBricks(20) },
        { MissionType.USE_COLLECTOR_SCOUT, "", "mission", static test => test.SendScout() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Trading_and_scout_actions_count_for_the_expected_goals(
        Enum goal, string goalParameters, string expectedGoals, Action<TradingGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    /// <summary>Sells a watch in the pawnshop for more than its price.</summary>
    /// <param name="appraisalStatus">The result of the watch's appraisal; null leaves it as it is.</param>
    void SellItem(AppraisalStatus? appraisalStatus = null)
    {
        var shopId = OpenBuilding("pawnshop_path");
        var watch = GiveItem("pocket_watch");
        if (appraisalStatus is { } status)
            watch.appraisalStatus = status;
        SendRequest<object>(PostPawnshopAddItem, new { playerBuildingId = shopId, slotNumber = 1, watch.playerItemId });

        // five hours later, a buyer makes an offer when the player looks at the pawnshop
        Now = Now.AddHours(5);
        SendRequest<GetPawnshopResponse>(GetPawnshopInfo, headers: new { playerBuildingId = shopId });

        // raises the offer to 1.5 times the watch's price, because one of the goals counts only sales with a profit
        var offer = Player.Get<PawnshopsRecord>().places[0].slots[0].offer!;
        offer.priceDiff = 0.5f;

        // the repeated request must not count again
        for (var time = 0; time < 2; time++)
            SendRequest<object>(PostPawnshopAcceptOffer, new { playerBuildingId = shopId, slotNumber = 1, offer.offerId });
    }

    void BargainWithItem()
    {
        Player.Wallet.RemoveAllMaterials(); // makes room for the seller's goods
        var armchair = GiveItem("wing_armchair");
        Bargain(new() { bargainType = EnumType.ITEM, bargainSubType = armchair.playerItemId, amount = 1 });
    }

    void BargainWithBricks(int amount)
    {
        Player.Wallet.RemoveAllMaterials(); // makes room for the seller's goods
        Player.AddToWallet(CurrencyType.BRICK, amount);
        Bargain(new() { bargainType = EnumType.MATERIAL, bargainSubType = "BRICK", amount = amount });
    }

    /// <summary>Gives a flea market seller enough to get the seller's goods.</summary>
    void Bargain(FleaMarketBagainOfferData payment)
    {
        var marketId = OpenBuilding("fleamarket_path", level: 5);
        var market = SendRequest<ResponseFleaMarket>(GetFleaMarketFair, headers: new { playerBuildingId = marketId }).playerFleaMarket!;
        var response = SendRequest<ResponseBargainFleaMarket>(PostFleaMarketAttemptBargain,
            new { playerBuildingId = marketId, market.slots[0].offerId, bargain = new[] { payment } });
        Assert.Equal(BargainState.SUCCESS, response.bargainResult);
    }

    void SendScout() =>
        SendRequest<ResponseBuyScoutCollector>(PostPurchaseScout, new { scoutType = ScoutType.COLLECTION, scoutSubType = "garage_band" });
}
