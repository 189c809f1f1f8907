namespace Tests.Game.Goals;

sealed class MapGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages =>
    [
        ("IN_GAMEPLAY_INFO", "PlayAuctionIdX PlayAuctionTypeX HaulXItemsRarity HaulXItemsCategory HaulXItemsState PlayAuctionXDailyTask"),
        ("IN_GAMEPLAY_MAP", "GetXItemsStatusY OwnXCatalogItems GainXScAuctionTypeY PlayAuctionX PlayAuctionXFinish1Place "
            + "PlayAuctionWinXUnits PlayAuctionWinXUnitsDailyTask PlayAuctionWinXItemsDailyTask OwnCatalogItems"),
    ];
}
