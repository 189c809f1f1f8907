using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class TradingGoalTests : GoalCountingTest
{
    public static TheoryData<Enum, string, string, Action<TradingGoalTests>> CountedActions => new()
    {
        { MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y, "NORMAL", $"mission, {SaleGoals}", static test => test.SellItem() },
        { MissionType.USE_COLLECTOR_SCOUT, "", "mission", static test => test.SendRequest<ResponseBuyScoutCollector>(PostPurchaseScout,
            new { scoutType = ScoutType.COLLECTION, scoutSubType = "garage_band" }) },
        { MissionType.NONE, "", "season TRADE_WITH_X_ITEMS, season TRADE_WITH_X_ITEMS_RARITY, season TRADE_X_TIMES, today TRADE_X_TIMES",
            static test => test.Bargain(EnumType.ITEM, test.GiveItem("wing_armchair").playerItemId) },
        { MissionType.NONE, "", "season TRADE_WITH_X_MATERIAL 20, season TRADE_X_TIMES, today TRADE_X_TIMES",
            static test => test.Bargain(EnumType.MATERIAL, "BRICK") },
        { MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y, "AUTHENTIC", $"mission, {SaleGoals}", static test => test.SellItem(AppraisalStatus.AUTHENTIC) },
        { MissionType.EARN_X_SC_PAWNSHOP, "", $"mission much, {SaleGoals}", static test => test.SellItem() },
        { BigTaskType.OWN_X_SC, "", $"great find much, {SaleGoals}", static test => test.SellItem() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Trading_and_scout_actions_count_for_the_expected_goals(Enum goal, string goalParameters, string expectedGoals, Action<TradingGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    void SellItem(AppraisalStatus status = AppraisalStatus.NONE)
    {
        var (shop, item) = (OpenBuilding("pawnshop_path"), GiveItem("pocket_watch"));
        if (status != AppraisalStatus.NONE)
            item.appraisalStatus = status;
        SendRequest<object>(PostPawnshopAddItem, new { playerBuildingId = shop, slotNumber = 1, item.playerItemId });
        Now = Now.AddHours(5);
        var offer = SendRequest<GetPawnshopResponse>(GetPawnshopInfo, headers: new { playerBuildingId = shop }).playerPawnshop!.pawnshopSlots![0].offer!;
        offer.priceDiff = 0.5f;
        SendRequest<object>(PostPawnshopAcceptOffer, new { playerBuildingId = shop, slotNumber = 1, offer.offerId });
        SendRequest<object>(PostPawnshopAcceptOffer, new { playerBuildingId = shop, slotNumber = 1, offer.offerId });
    }

    void Bargain(EnumType type, string subType)
    {
        var market = OpenBuilding("fleamarket_path", level: 5);
        Player.Wallet.RemoveAllMaterials();
        Player.AddToWallet(CurrencyType.BRICK, 20);
        var stall = SendRequest<ResponseFleaMarket>(GetFleaMarketFair, headers: new { playerBuildingId = market }).playerFleaMarket!.slots![0];
        var done = SendRequest<ResponseBargainFleaMarket>(PostFleaMarketAttemptBargain, new
        {
            playerBuildingId = market,
            stall.offerId,
            bargain = new[] { new FleaMarketBagainOfferData { bargainType = type, bargainSubType = subType, amount = type == EnumType.ITEM ? 1 : 20 } },
        });
        Assert.Equal(BargainState.SUCCESS, done.bargainResult);
    }
}
