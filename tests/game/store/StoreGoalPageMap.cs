namespace Tests.Game.Goals;

sealed class StoreGoalPageMap : GoalPageMap
{
    protected override (string Page, string Goals)[] GoalPages => [("IN_MAIN_MENU IN_GAME_STORE", "IapPurchaseXTimesDailyTask")];
}
