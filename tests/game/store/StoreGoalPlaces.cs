namespace Tests.Game.Goals;

sealed class StoreGoalPlaces : GoalPlaces
{
    protected override (string Page, string Goals)[] Places => [("IN_MAIN_MENU IN_GAME_STORE", "IapPurchaseXTimesDailyTask")];
}
