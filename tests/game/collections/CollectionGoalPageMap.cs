namespace Tests.Game.Goals;

sealed class CollectionGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] Places =>
        [("IN_GAMEPLAY_INFO", "CompleteXCollectionYTimes"), ($"{CityPages.Main} {CityPages.PopupVisit}", "VisitXGalleries")];
}
