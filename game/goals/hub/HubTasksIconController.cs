namespace Vantor.UI;

/// <summary>Opens the notice board from the city's page, and counts what waits there.</summary>
public sealed class HubTasksIconController : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() => HubSheet.All.Where(static sheet => sheet.IsUnlocked()).Sum(static sheet => sheet.CountReady());

    public static void Build(SceneObject column) => AddTo<HubTasksIconController>(column.EdgeButton("tasks", new(Texts.HubTasks, "board"), static () => HubTasksController.Open()));
}
