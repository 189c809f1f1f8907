namespace Vantor.Missions
{
    /// <summary>A mission that is done inside a building, or first at the pin that it names.</summary>
    public abstract class BuildingMission(BuildingType building, MissionNotificationLocation location) : MissionBase
    {
        public override MissionNotificationLocation GetNotificationLocation() => location;

        public override bool HasGoTo() => settingsMissionData.temporaryPin.Length > 0 || !HelperCity.IsInside(building);

        public override void GoTo() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
    }
}

namespace Vantor
{
    /// <summary>A task that is done inside a building.</summary>
    public abstract class BuildingTask(BuildingType building) : TaskBase
    {
        public override bool HasGoTo() => !HelperCity.IsInside(building);

        public override void GoTo(int playerLevel) => HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
    }
}

namespace Vantor.DailyTasks
{
    /// <summary>A daily task that is done inside a building.</summary>
    public abstract class BuildingDailyTask(BuildingType building) : DailyTaskBase
    {
        public override bool HasGoTo() => !HelperCity.IsInside(building);

        public override void GoTo() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
    }
}
