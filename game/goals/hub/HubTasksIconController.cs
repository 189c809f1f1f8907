namespace Vantor.UI;

/// <summary>The button on the city's page that opens the notice board. Its badge shows the number of rewards that can be collected there.</summary>
public sealed class HubTasksIconController : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() =>
        HubTasksPageDefinition.AllPages.Where(static page => page.IsUnlocked()).Sum(static page => page.CountCollectableRewards());

    public static void AddBoardButton(SceneObject column) =>
        AddToButton<HubTasksIconController>(column.AddScreenEdgeButton("tasks", new(TextTables.HubTasks, "board"),
            static () => HubTasksController.OpenBoard()));
}
