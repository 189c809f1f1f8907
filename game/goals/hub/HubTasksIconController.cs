namespace Vantor.UI;

/// <summary>The button on the city page that opens the notice board. Its badge counts the rewards that can be collected.</summary>
public sealed class HubTasksIconController : NotificationWithNumberTriggerComponent
{
    protected override int GetNotificationAmount() =>
        HubPageDefinition.All.Where(static sheet => sheet.IsUnlocked()).Sum(static sheet => sheet.CountCollectableRewards());

    public static void Build(SceneObject column) =>
        AddTo<HubTasksIconController>(column.EdgeButton("tasks", new(Texts.HubTasks, "board"), static () => HubTasksController.Open()));
}
