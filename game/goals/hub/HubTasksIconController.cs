namespace Vantor.UI;

/// <summary>The button on the city's page that opens the notice board. Its badge shows the number of rewards that can be collected there.</summary>
public sealed class HubTasksIconController : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() =>
        HubPageDefinition.All.Where(static page => page.IsUnlocked()).Sum(static page => page.CountCollectableRewards());

    public static void Build(SceneObject column) =>
        AddTo<HubTasksIconController>(column.EdgeButton("tasks", new(Texts.HubTasks, "board"), static () => HubTasksController.Open()));
}
