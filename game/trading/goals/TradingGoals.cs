namespace Vantor.Missions
{
    /// <summary>A mission in the pawnshop. Its button leads to the pawnshop, or to a pin on the map if the mission names one.</summary>
    public abstract class PawnshopMission() : BuildingMission(BuildingType.PAWNSHOP, MissionNotificationLocation.PAWNSHOP)
    {
        public override void GoTo()
        {
            if (!this.GoToTemporaryPin())
                base.GoTo();
        }
    }

    [DescribesGoal(MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y)]
    public sealed class SellXItemsAppraisalStatusY : PawnshopMission
    {
        protected override string Describe() => Enum.TryParse<AppraisalStatus>(Parameter, out var status) && status != AppraisalStatus.NONE
            ? Say(settingsMissionData.type.ToString(), Goal, HelperCore.GetLocalizedAppraisalStatus(status))
            : Say("sell_any_appraise_items_college", Goal);
    }

    [DescribesGoal(MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y)]
    public sealed class SellXItemsStateY : PawnshopMission
    {
        protected override string Describe() => Enum.TryParse<ItemState>(Parameter, out var state)
            ? Say(settingsMissionData.type.ToString(), settingsMissionData.goal, HelperCore.GetLocalizedState(state))
            : Say("sell_x_items_pawnshop", Goal);
    }

    [DescribesGoal(MissionType.EARN_X_SC_PAWNSHOP)]
    public sealed class GainXScPawnshop : PawnshopMission;
}

namespace Vantor
{
    [DescribesGoal(TaskType.SELL_X_ITEMS_PROFIT)]
    public sealed class SellXItemsProfit() : BuildingTask(BuildingType.PAWNSHOP)
    {
        public override string GetTaskDescription() =>
            Say("", taskSaveData.goal, (float.Parse(taskConfigData.param, CultureInfo.InvariantCulture) * 100).ToString("0", CultureInfo.InvariantCulture));
    }

    [DescribesGoal(TaskType.SELL_X_ITEMS_CATEGORY)]
    public sealed class SellXItemsCategory() : BuildingTask(BuildingType.PAWNSHOP)
    {
        public override string GetTaskDescription() => GetCategoryDescription(taskSaveData.extra);
    }

    [DescribesGoal(TaskType.SELL_X_ITEMS_RARITY)]
    public sealed class SellXItemsRarity() : BuildingTask(BuildingType.PAWNSHOP)
    {
        public override string GetTaskDescription() => GetRarityDescription(ReadExtra<TaskRarityType>());
    }

    [DescribesGoal(TaskType.TRADE_X_TIMES)]
    public sealed class TradeXTimes() : BuildingTask(BuildingType.FLEAMARKET);

    [DescribesGoal(TaskType.TRADE_WITH_X_ITEMS)]
    public sealed class TradeWithXItems() : BuildingTask(BuildingType.FLEAMARKET);

    [DescribesGoal(TaskType.TRADE_WITH_X_ITEMS_RARITY)]
    public sealed class TradeWithXItemsRarity() : BuildingTask(BuildingType.FLEAMARKET)
    {
        public override string GetTaskDescription() => GetRarityDescription(ReadExtra<TaskRarityType>());
    }

    [DescribesGoal(TaskType.TRADE_WITH_X_MATERIAL)]
    public sealed class TradeWithXMaterial() : BuildingTask(BuildingType.FLEAMARKET)
    {
        public override string GetTaskDescription() => GetCurrencyDescription(ReadExtra<CurrencyType>());
    }
}

namespace Vantor.DailyTasks
{
    [DescribesGoal(DailyTaskType.SELL_X_ITEMS_PAWNSHOP)]
    public sealed class SellXItemsPawnshopDailyTask() : BuildingDailyTask(BuildingType.PAWNSHOP);

    [DescribesGoal(DailyTaskType.TRADE_X_TIMES)]
    public sealed class TradeXTimesDailyTask() : BuildingDailyTask(BuildingType.FLEAMARKET);
}

namespace Vantor.BigTasks
{
    [DescribesGoal(BigTaskType.OWN_X_SC)]
    public sealed class OwnSCAmount : BigTaskBase
    {
        public override string GetTaskDescription() => Say("big_tasks_03",
            int.TryParse(Parameter, CultureInfo.InvariantCulture, out var amount) ? HelperConvertAndFormat.FormatNumber(amount) : Parameter);

        public override bool HasGoTo() => !HelperCity.IsPlayerInside(BuildingType.PAWNSHOP);

        public override void GoTo() => HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
    }
}
