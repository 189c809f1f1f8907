using static Vantor.EndpointType;

namespace Tests.Server;

public sealed class WorkshopGoalTests : GoalCountingTest
{
    /// <summary>The goal that is set, its parameters, the goals that must count the action, and the action. A number after a goal says how often it counts the
    /// action. "much" stands for more than 60 times.</summary>
    public static TheoryData<Enum, string, string, Action<WorkshopGoalTests>> CountedActions => new()
    {
        { MissionType.CLEAN_X_ITEMS, "", "mission, season CLEAN_X_ITEMS, today CLEAN_X_ITEMS", static test => test.CleanItem() },
        { MissionType.APPRAISE_X_ITEMS_COLLEGE, "", "mission, season COLLEGE_DISCOVER_X_ITEMS, today COLLEGE_DISCOVER_X_ITEMS",
            static test => test.AppraiseItem() },
        { MissionType.REPAIR_X_ITEMS, "", "mission, season COMPLETE_REPAIR_X_ITEMS, season START_REPAIR_X_ITEMS, today START_REPAIR_X_ITEMS",
            static test => test.RepairItem() },
        { MissionType.DISMANTLE_X_ITEMS, "", "mission, season DISMANTLE_COLLECT_X_MATERIALS, season DISMANTLE_X_ITEMS, today DISMANTLE_X_ITEMS",
            static test => test.DismantleItem() },
        { MissionType.START_X_ASSEMBLE, "ASSEMBLE_VEHICLE", "mission, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
        { MissionType.COMPLETE_ASSEMBLE, "", "mission, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
        { MissionType.OWN_X_VEHICLES, "", "mission, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
        { BigTaskType.OWN_N_VEHICLES_TYPE_X, "VEHICLE", "great find, season ASSEMBLE_X_VEHICLES", static test => test.AssembleVehicle() },
    };

    [Theory]
    [MemberData(nameof(CountedActions))]
    public void Workshop_actions_count_for_the_expected_goals(
        Enum goal, string goalParameters, string expectedGoals, Action<WorkshopGoalTests> performAction) =>
        AssertGoalsProgress(goal, goalParameters, expectedGoals, () => performAction(this));

    /// <param name="hoursUntilEnd">When the assembly ends; null if the player hasn't started one.</param>
    [Theory]
    [InlineData(null, false)]
    [InlineData(-1, false)]
    [InlineData(3, true)]
    public void Daily_vehicle_speed_up_task_is_possible_only_during_an_assembly(int? hoursUntilEnd, bool isPossible)
    {
        SendRequest<object>(GetAssembleInfo, new { playerBuildingId = OpenBuilding("assemble_path") }); // creates the hall's slots
        Player.Get<VehicleHallsRecord>().places[0].slots[0].assembleEndTime = hoursUntilEnd is { } hours ? Now.AddHours(hours) : null;

        var speedUpGoal = new Goal(DailyTaskType.DIRECT_AD_CONTROL, [AdLocationIds.HurryAssembly], Player, settings, Now);
        Assert.Equal(isPossible, GoalTracker.CanProgress(speedUpGoal));
    }

    void CleanItem() => ProcessItem("cleaning_path", ItemState.DIRTY, PostAddItemCleaning, PostHurryUpCleaning, PostCollectCleaning);

    void AppraiseItem() => ProcessItem("college_path", ItemState.NORMAL, PostItemToCollege, PostCollegeHurryUpItem, PostCollegeCollectItem);

    void RepairItem() =>
        ProcessItem("repairshop_path", ItemState.BROKEN, PostItemToRepairShop, PostRepairHurryUpItem, PostRepairResult, PostRepairCollectItem);

    /// <summary>Lets a workshop process an item. The last operation is the one with which the player collects the item.</summary>
    void ProcessItem(string buildingConfigId, ItemState state, params EndpointType[] operations)
    {
        // each operation reads only the values that it needs
        var request = new
        {
            playerBuildingId = OpenBuilding(buildingConfigId),
            slotNumber = 1,
            GiveItem("tin_robot", state).playerItemId,
            id = "coins", // the chance of success that the player buys in the repair shop
            boughtHC = true, // pays gems to end the work at once
            payToCollect = true, // pays gems to keep the item, even if its repair fails
        };

        // the repeated requests must not count again
        foreach (var operation in operations[..^1])
        {
            SendRequest<object>(operation, request);
            SendRequest<object>(operation, request);
        }

        var collectOperation = operations[^1];
        SendRequest<object>(collectOperation, request);
    }

    /// <summary>Dismantles an item, and collects one piece of material.</summary>
    void DismantleItem()
    {
        var scrapyardId = OpenBuilding("dismantle_path");
        SendRequest<GetDismantleInfoResponse>(PostDismantleAdd,
            new { playerBuildingId = scrapyardId, tab = "ITEM", GiveItem("wing_armchair").playerItemId, slotNumber = 1 });

        // one of the goals counts each piece of material, so this leaves only one
        var reward = Player.Get<ScrapyardsRecord>().places[0].slots[0].rewards![0];
        reward.amount = 1;

        Now = Now.AddHours(1);
        Player.Wallet.RemoveAllMaterials(); // makes room for the material
        SendRequest<object>(GetDismantleCollectItem, new { playerBuildingId = scrapyardId, slotNumber = 1, reward.materialType });
    }

    void AssembleVehicle()
    {
        var request = new { playerBuildingId = OpenBuilding("assemble_path"), slotNumber = 1, GiveItem("scooter_frame").playerItemId };
        var slot = SendRequest<ResponseGetAssembleInfo>(PostAssembleAddFrame, request).playerAssemble.slots![0];

        // buys all missing parts; the server sells only as many as the frame needs, even if the player asks for nine
        foreach (var part in slot.parts)
            SendRequest<object>(PostAssemblePurchasePart,
                new { request.playerBuildingId, request.slotNumber, partItemConfigId = part.itemConfigId, amount = 9 });

        // the repeated request must not count again
        SendRequest<object>(PostAssembleStart, request);
        SendRequest<object>(PostAssembleStart, request);

        Now = Now.AddHours(6);
        SendRequest<object>(PostAssembleCollectItem, request);
    }
}
