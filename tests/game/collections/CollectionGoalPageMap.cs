namespace Tests.Game.Goals;

sealed class CollectionGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages =>
        [("IN_GAMEPLAY_INFO", "CompleteXCollectionYTimes"), ($"{CityPages.Main} {CityPages.VisitPopup}", "VisitXGalleries")];
}
