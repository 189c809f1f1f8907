namespace Tests.Game.Goals;

/// <summary>Names the page to which the game must lead the player for each goal of the workshops.</summary>
sealed class WorkshopGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages => [("IN_BUILDING_RADIAL_SUB_MENU", "OwnVehiclesOfType")];
}
