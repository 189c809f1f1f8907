namespace Vantor.Missions
{
    /// <summary>Base class of missions that the player completes inside a building. The mission has a button that takes the player to this building.</summary>
    public abstract class MissionInsideBuilding(GoalBuilding building, MissionNotificationLocation location = MissionNotificationLocation.NONE) : MissionBase
    {
        public override MissionNotificationLocation GetNotificationLocation() => location;

        public override bool HasGoTo() => settingsMissionData.temporaryPin.Length > 0 || !building.IsPlayerInside;

        public override void GoTo() => building.EnterBuilding();
    }
}

namespace Vantor
{
    /// <summary>Base class of tasks that the player completes inside a building. The task has a button that takes the player to this building.</summary>
    public abstract class SeasonTaskInsideBuilding(GoalBuilding building) : TaskBase
    {
        public override bool HasGoTo() => !building.IsPlayerInside;

        public override void GoTo(int playerLevel) => building.EnterBuilding();
    }
}

namespace Vantor.DailyTasks
{
    /// <summary>Base class of daily tasks that the player completes inside a building. The task has a button that takes the player to this building.</summary>
    public abstract class DailyTaskInsideBuilding(GoalBuilding building) : DailyTaskBase
    {
        public override bool HasGoTo() => !building.IsPlayerInside;

        public override void GoTo() => building.EnterBuilding();
    }
}
