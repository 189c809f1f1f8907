using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class StoreGoalTests : GoalCountingTest
{
    public static TheoryData<Enum, string, string, Action<StoreGoalTests>> CountedActions => new()
    {
        { MissionType.NONE, "", "today IAP_PURCHASE_X_TIMES", static test =>
        {
            var receipt = test.SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = "hc_pack_1" }).order!.receipt;
            foreach (var _ in (int[])[1, 2])
                test.SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = "hc_pack_1", receipt = receipt });
        } },
        { MissionType.NONE, "", "today DIRECT_AD_CONTROL",
            static test => test.SendRequest<GetCleaningResponse>(PostRentSlotCleaning, new { playerBuildingId = test.OpenBuilding("cleaning_path") }) },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Purchases_and_ads_count_for_the_expected_goals(Enum goal, string goalParameters, string expectedGoals, Action<StoreGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));
}
