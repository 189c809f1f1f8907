namespace Vantor.Missions
{
    /// <summary>A mission in the pawnshop. Its button opens the pawnshop, or shows a place on the map if the mission names one.</summary>
    public abstract class PawnshopMission() : MissionInsideBuilding(BuildingType.PAWNSHOP, MissionNotificationLocation.PAWNSHOP)
    {
        public override void GoTo()
        {
            if (!this.TryOpenMapPin())
                base.GoTo();
        }
    }

    [GoalType(MissionType.SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y)]
    public sealed class SellXItemsAppraisalStatusY : PawnshopMission
    {
        protected override string GetDescription()
        {
            var requiresStatus = Enum.TryParse<AppraisalStatus>(FirstParameter, out var status) && status != AppraisalStatus.NONE;
            return requiresStatus
                ? FormatText(settingsMissionData.type.ToString(), GoalText, HelperCore.GetLocalizedAppraisalStatus(status))
                : FormatText("sell_any_appraise_items_college", GoalText);
        }
    }

    [GoalType(MissionType.SELL_X_ITEMS_PAWNSHOP_STATE_Y)]
    public sealed class SellXItemsStateY : PawnshopMission
    {
        protected override string GetDescription()
        {
            var requiresState = Enum.TryParse<ItemState>(FirstParameter, out var state);
            return requiresState
                ? FormatText(settingsMissionData.type.ToString(), settingsMissionData.goal, HelperCore.GetLocalizedState(state))
                : FormatText("sell_x_items_pawnshop", GoalText);
        }
    }

    [GoalType(MissionType.EARN_X_SC_PAWNSHOP)]
    public sealed class GainXScPawnshop : PawnshopMission;
}

namespace Vantor
{
    [GoalType(TaskType.SELL_X_ITEMS_PROFIT)]
    public sealed class SellXItemsProfit() : SeasonTaskInsideBuilding(BuildingType.PAWNSHOP)
    {
        public override string GetTaskDescription()
        {
            var profitPercent = float.Parse(taskConfigData.param, CultureInfo.InvariantCulture) * 100;
            return FormatText(variant: "", taskSaveData.goal, profitPercent.ToString("0", CultureInfo.InvariantCulture));
        }
    }

    [GoalType(TaskType.SELL_X_ITEMS_CATEGORY)]
    public sealed class SellXItemsCategory() : SeasonTaskInsideBuilding(BuildingType.PAWNSHOP)
    {
        public override string GetTaskDescription() => GetCategoryDescription(taskSaveData.extra);
    }

    [GoalType(TaskType.SELL_X_ITEMS_RARITY)]
    public sealed class SellXItemsRarity() : SeasonTaskInsideBuilding(BuildingType.PAWNSHOP)
    {
        public override string GetTaskDescription() => GetRarityDescription(ParseSubject<TaskRarityType>());
    }

    [GoalType(TaskType.TRADE_X_TIMES)]
    public sealed class TradeXTimes() : SeasonTaskInsideBuilding(BuildingType.FLEAMARKET);

    [GoalType(TaskType.TRADE_WITH_X_ITEMS)]
    public sealed class TradeWithXItems() : SeasonTaskInsideBuilding(BuildingType.FLEAMARKET);

    [GoalType(TaskType.TRADE_WITH_X_ITEMS_RARITY)]
    public sealed class TradeWithXItemsRarity() : SeasonTaskInsideBuilding(BuildingType.FLEAMARKET)
    {
        public override string GetTaskDescription() => GetRarityDescription(ParseSubject<TaskRarityType>());
    }

    [GoalType(TaskType.TRADE_WITH_X_MATERIAL)]
    public sealed class TradeWithXMaterial() : SeasonTaskInsideBuilding(BuildingType.FLEAMARKET)
    {
        public override string GetTaskDescription() => GetCurrencyDescription(ParseSubject<CurrencyType>());
    }
}

namespace Vantor.DailyTasks
{
    [GoalType(DailyTaskType.SELL_X_ITEMS_PAWNSHOP)]
    public sealed class SellXItemsPawnshopDailyTask() : DailyTaskInsideBuilding(BuildingType.PAWNSHOP);

    [GoalType(DailyTaskType.TRADE_X_TIMES)]
    public sealed class TradeXTimesDailyTask() : DailyTaskInsideBuilding(BuildingType.FLEAMARKET);
}

namespace Vantor.BigTasks
{
    [GoalType(BigTaskType.OWN_X_SC)]
    public sealed class OwnSCAmount : BigTaskBase
    {
        public override string GetTaskDescription()
        {
            var isNumber = int.TryParse(FirstParameter, CultureInfo.InvariantCulture, out var amount);
            return FormatText("big_tasks_03", isNumber ? HelperConvertAndFormat.FormatNumber(amount) : FirstParameter);
        }

        public override bool HasGoTo() => !HelperCity.IsPlayerInside(BuildingType.PAWNSHOP);

        public override void GoTo() => HelperCity.GoToBuilding(BuildingType.PAWNSHOP, enterBuildingDirectly: true);
    }
}
