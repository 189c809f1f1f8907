namespace Tests.Game.Goals;

sealed class CityGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages =>
    [
        ("IN_CITY_INCOME", "CollectXTimesRentalHouse"),
        ("IN_PARKING_SPOT", "OwnXVehiclesTypeYHouse OwnXVehiclesTypeYGarage"),
        ("IN_BUILDING_UPGRADE IN_POPUP_UPGRADE", "UpgradeBuildingXToLevelY"),
        ("IN_MAIN_MENU", "OwnXVehicles"),
        ("IN_COLLECTIONS", "ReformBuildingX"),
    ];
}
