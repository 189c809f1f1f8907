using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class StoreGoalTests : GoalCountingTest
{
    /// <summary>The goal that is set, its parameters, the goals that must count the action, and the action. A number after a goal says how often it counts the
    /// action. "much" stands for more than 60 times.</summary>
    public static TheoryData<Enum, string, string, Action<StoreGoalTests>> CountedActions => new()
    {
        { MissionType.NONE, "", "today IAP_PURCHASE_X_TIMES", static test => test.BuyGems() },
        { MissionType.NONE, "", "today DIRECT_AD_CONTROL", static test => test.RentSlotForAd() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Purchases_and_ads_count_for_the_expected_goals(Enum goal, string goalParameters, string expectedGoals, Action<StoreGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    /// <summary>Buys gems, and collects them twice, which must count once.</summary>
    void BuyGems()
    {
        var order = SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = "hc_pack_1" }).order!;
        for (var time = 0; time < 2; time++)
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = "hc_pack_1", receipt = order.receipt });
    }

    void RentSlotForAd() => SendRequest<GetCleaningResponse>(PostRentSlotCleaning, new { playerBuildingId = OpenBuilding("cleaning_path") });
}
