namespace Tests.Game.Goals;

sealed class WorkshopGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages => [("IN_BUILDING_RADIAL_SUB_MENU", "OwnVehiclesOfType")];
}
