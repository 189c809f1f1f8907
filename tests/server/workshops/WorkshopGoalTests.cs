using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class WorkshopGoalTests : GoalCountingTest
{
    public static TheoryData<Enum, string, string, Action<WorkshopGoalTests>> CountedActions => new()
    {
        { MissionType.CLEAN_X_ITEMS, "", "mission, season CLEAN_X_ITEMS, today CLEAN_X_ITEMS",
            static test => test.ProcessItem("cleaning_path", ItemState.DIRTY, PostAddItemCleaning, PostHurryUpCleaning, PostCollectCleaning) },
        { MissionType.APPRAISE_X_ITEMS_COLLEGE, "", "mission, season COLLEGE_DISCOVER_X_ITEMS, today COLLEGE_DISCOVER_X_ITEMS",
            static test => test.ProcessItem("college_path", ItemState.NORMAL, PostItemToCollege, PostCollegeHurryUpItem, PostCollegeCollectItem) },
        { MissionType.REPAIR_X_ITEMS, "", "mission, season COMPLETE_REPAIR_X_ITEMS, season START_REPAIR_X_ITEMS, today START_REPAIR_X_ITEMS", static test =>
            test.ProcessItem("repairshop_path", ItemState.BROKEN, PostItemToRepairShop, PostRepairHurryUpItem, PostRepairResult, PostRepairCollectItem) },
        { MissionType.DISMANTLE_X_ITEMS, "", "mission, season DISMANTLE_COLLECT_X_MATERIALS, season DISMANTLE_X_ITEMS, today DISMANTLE_X_ITEMS",
            static test => test.DismantleItem() },
        { MissionType.START_X_ASSEMBLE, "ASSEMBLE_VEHICLE", "mission, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
        { MissionType.COMPLETE_ASSEMBLE, "", "mission, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
        { MissionType.OWN_X_VEHICLES, "", "mission, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
        { BigTaskType.OWN_N_VEHICLES_TYPE_X, "VEHICLE", "great find, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Workshop_actions_count_for_the_expected_goals(Enum goal, string goalParameters, string expectedGoals, Action<WorkshopGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    [Theory]
    [InlineData(null, false)]
    [InlineData(-1, false)]
    [InlineData(3, true)]
    public void Daily_vehicle_speed_up_task_is_possible_only_during_an_assembly(int? hoursLeft, bool isPossible)
    {
        SendRequest<object>(GetAssembleInfo, new { playerBuildingId = OpenBuilding("assemble_path") });
        Player.Get<AssemblyHallsRecord>().places[0].slots[0].assembleEndTime = hoursLeft is { } hours ? Now.AddHours(hours) : null;
        Assert.Equal(isPossible, GoalTracker.CanProgress(new(DailyTaskType.DIRECT_AD_CONTROL, [AdLocationIds.HurryAssembly], Player, settings, Now)));
    }

    /// <summary>Sends each request of a workshop twice, and checks that the action is counted once.</summary>
    void ProcessItem(string buildingConfigId, ItemState state, params EndpointType[] steps)
    {
        var request = new
        {
            playerBuildingId = OpenBuilding(buildingConfigId),
            slotNumber = 1,
            GiveItem("tin_robot", state).playerItemId,
            id = "coins",
            boughtHC = true,
            payToCollect = true,
        };
        foreach (var step in steps)
        {
            SendRequest<object>(step, request);
            if (step != steps[^1])
                SendRequest<object>(step, request);
        }
    }

    void DismantleItem()
    {
        var request = new { playerBuildingId = OpenBuilding("dismantle_path"), tab = "ITEM", GiveItem("wing_armchair").playerItemId, slotNumber = 1 };
        var slot = SendRequest<GetDismantleInfoResponse>(PostDismantleAdd, request).playerDismantle.itemDismantle!.slots[0];
        Now = Now.AddHours(1);
        Player.Wallet.RemoveAllMaterials();
        var reward = slot.rewards![0];
        reward.amount = 1;
        SendRequest<object>(GetDismantleCollectItem, new { request.playerBuildingId, request.tab, request.slotNumber, reward.materialType });
    }

    void AssembleVehicle()
    {
        var request = new { playerBuildingId = OpenBuilding("assemble_path"), slotNumber = 1, GiveItem("scooter_frame").playerItemId };
        var slot = SendRequest<ResponseGetAssembleInfo>(PostAssembleAddFrame, request).playerAssemble.slots![0];
        foreach (var part in slot.parts)
            SendRequest<object>(PostAssemblePurchasePart,
                new { request.playerBuildingId, request.slotNumber, partItemConfigId = part.itemConfigId, amount = 9 });
        SendRequest<object>(PostAssembleStart, request);
        SendRequest<object>(PostAssembleStart, request);
        Now = Now.AddHours(6);
        SendRequest<object>(PostAssembleCollectItem, request);
    }
}
