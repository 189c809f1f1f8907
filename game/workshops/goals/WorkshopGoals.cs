namespace Vantor.Missions
{
    [GoalType(MissionType.CLEAN_X_ITEMS)]
    public sealed class CleanXItems() : MissionInsideBuilding(BuildingType.CLEANING, MissionNotificationLocation.CLEANING);

    [GoalType(MissionType.REPAIR_X_ITEMS)]
    public sealed class RepairXItems() : MissionInsideBuilding(BuildingType.REPAIRSHOP, MissionNotificationLocation.REPAIR);

    [GoalType(MissionType.DISMANTLE_X_ITEMS)]
    public sealed class DismantleXItems() : MissionInsideBuilding(BuildingType.DISMANTLE, MissionNotificationLocation.DISMANTLE);

    [GoalType(MissionType.APPRAISE_X_ITEMS_COLLEGE)]
    public sealed class AppraiseXItemsCollege() : MissionInsideBuilding(BuildingType.COLLEGE, MissionNotificationLocation.COLLEGE);

    [GoalType(MissionType.COMPLETE_ASSEMBLE)]
    public sealed class CompleteAssemble() : MissionInsideBuilding(BuildingType.ASSEMBLE, MissionNotificationLocation.NONE)
    {
        public override void GoTo() =>
            HelperCity.GoToBuilding(BuildingType.ASSEMBLE, RuntimeAssembleScriptable.FindTypeOfVehicleInProgress(), enterBuildingDirectly: true);
    }

    [GoalType(MissionType.START_X_ASSEMBLE)]
    public sealed class StartAssembleX : MissionBase
    {
        public override MissionNotificationLocation GetNotificationLocation() =>
            Enum.TryParse<MissionNotificationLocation>(FirstParameter, out var place) ? place : MissionNotificationLocation.NONE;

        /// <summary>The kind of vehicle that the mission asks for. The mission names this kind, or the hall in which such vehicles are built.</summary>
        FrameType FrameType
        {
            get
            {
                switch (GetNotificationLocation())
                {
                    case MissionNotificationLocation.ASSEMBLE_VEHICLE:
                        return FrameType.VEHICLE;
                    case MissionNotificationLocation.ASSEMBLE_AIRCRAFT:
                        return FrameType.AIRCRAFT;
                    case MissionNotificationLocation.ASSEMBLE_WATERCRAFT:
                        return FrameType.WATERCRAFT;
                    default:
                        return Enum.TryParse<FrameType>(FirstParameter, out var frameType) ? frameType : FrameType.NONE;
                }
            }
        }

        protected override string GetDescription() =>
            FormatText(settingsMissionData.type.ToString(), HelperCore.GetLocalizedFrameType(FrameType, firstLetterUppercase: false));

        /// <summary>Returns true unless the player is already in the hall for this kind of vehicle.</summary>
        public override bool HasGoTo()
        {
            var hallPage = BuildingPageRegistry.GetPageName(BuildingType.NONE, RuntimeAssembleScriptable.GetHallName(FrameType));
            return GameData.Pages.currentPage != hallPage;
        }

        public override void GoTo() => HelperCity.GoToBuilding(BuildingType.ASSEMBLE, FrameType, enterBuildingDirectly: true);
    }
}

namespace Vantor
{
    [GoalType(TaskType.CLEAN_X_ITEMS)]
    public sealed class CleanXItems() : SeasonTaskInsideBuilding(BuildingType.CLEANING);

    [GoalType(TaskType.START_REPAIR_X_ITEMS)]
    public sealed class StartRepairXItems() : SeasonTaskInsideBuilding(BuildingType.REPAIRSHOP);

    [GoalType(TaskType.COMPLETE_REPAIR_X_ITEMS)]
    public sealed class CompleteRepairXItems() : SeasonTaskInsideBuilding(BuildingType.REPAIRSHOP);

    [GoalType(TaskType.COLLEGE_DISCOVER_X_ITEMS)]
    public sealed class CollegeDiscoverXItems() : SeasonTaskInsideBuilding(BuildingType.COLLEGE);

    [GoalType(TaskType.ASSEMBLE_X_VEHICLES)]
    public sealed class AssembleXVehicles() : SeasonTaskInsideBuilding(BuildingType.ASSEMBLE)
    {
        public override void GoTo(int playerLevel) =>
            HelperCity.GoToBuilding(BuildingType.ASSEMBLE, RuntimeAssembleScriptable.FindTypeOfVehicleInProgress(), enterBuildingDirectly: true);
    }

    [GoalType(TaskType.DISMANTLE_X_ITEMS)]
    public sealed class DismantleXItems() : SeasonTaskInsideBuilding(BuildingType.DISMANTLE);

    [GoalType(TaskType.DISMANTLE_COLLECT_X_MATERIALS)]
    public sealed class DismantleCollectXMaterials() : SeasonTaskInsideBuilding(BuildingType.DISMANTLE)
    {
        public override string GetTaskDescription() => GetCurrencyDescription(ParseSubject<CurrencyType>());
    }
}

namespace Vantor.DailyTasks
{
    [GoalType(DailyTaskType.CLEAN_X_ITEMS)]
    public sealed class CleanXItemsDailyTask() : DailyTaskInsideBuilding(BuildingType.CLEANING);

    [GoalType(DailyTaskType.START_REPAIR_X_ITEMS)]
    public sealed class StartRepairXItemsDailyTask() : DailyTaskInsideBuilding(BuildingType.REPAIRSHOP);

    [GoalType(DailyTaskType.DISMANTLE_X_ITEMS)]
    public sealed class DismantleXItemsDailyTask() : DailyTaskInsideBuilding(BuildingType.DISMANTLE);

    [GoalType(DailyTaskType.COLLEGE_DISCOVER_X_ITEMS)]
    public sealed class CollegeDiscoverXItemsDailyTask() : DailyTaskInsideBuilding(BuildingType.COLLEGE);
}

namespace Vantor.BigTasks
{
    [GoalType(BigTaskType.OWN_N_VEHICLES_TYPE_X)]
    public sealed class OwnVehiclesOfType : BigTaskBase
    {
        FrameType FrameType => Enum.TryParse<FrameType>(FirstParameter, out var type) ? type : FrameType.NONE;

        public override string GetTaskDescription() =>
            FormatText("big_tasks_01", GoalText, HelperCore.GetLocalizedFrameType(FrameType, firstLetterUppercase: true));

        public override void GoTo() => HelperCity.GoToBuilding(BuildingType.ASSEMBLE, FrameType);
    }
}
