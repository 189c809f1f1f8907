namespace Vantor.Missions
{
    /// <summary>A mission that is done inside a building.</summary>
    public abstract class BuildingMission(BuildingType building, MissionNotificationLocation location) : MissionBase
    {
        public override MissionNotificationLocation GetNotificationLocation() => location;

        public override void GoTo() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
    }
}

namespace Vantor
{
    /// <summary>A task that is done inside a building.</summary>
    public abstract class BuildingTask(BuildingType building) : TaskBase
    {
        public override void GoTo(int playerLevel) => HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
    }
}

namespace Vantor.DailyTasks
{
    /// <summary>A daily task that is done inside a building.</summary>
    public abstract class BuildingDailyTask(BuildingType building) : DailyTaskBase
    {
        public override void GoTo() => HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
    }
}
