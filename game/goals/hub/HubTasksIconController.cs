namespace Vantor.UI;

/// <summary>Opens the notice board from the city's page, and counts what waits there.</summary>
public sealed class HubTasksIconController : Component
{
    readonly Listeners listeners = new();
    Text count = null!;

    bool isStale;

    protected override void OnCreated() => listeners.Add<OnLevelUp>(_ => isStale = true).Add<OnUpdateTasks>(_ => isStale = true).Add<OnUpdateDailyTasks>(_ => isStale = true)
        .Add<OnPlayerMissionChange>(_ => isStale = true).Add<OnBigTasksChange>(_ => isStale = true);

    protected override void OnEnabled() => Show();

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Changes are announced before the records have them.</summary>
    protected override void OnStep()
    {
        if (isStale)
            Show();
    }

    void Show()
    {
        isStale = false;
        var open = HubSheet.All.Where(static sheet => sheet.IsUnlocked()).ToArray();
        var ready = open.Sum(static sheet => sheet.CountReady());
        count.Content = HelperConvertAndFormat.FormatNumberMax9(ready);
        count.Object.Parent!.SetActive(ready > 0);
    }

    public static void Build(SceneObject column)
    {
        var button = column.EdgeButton("tasks", new(Texts.HubTasks, "board"), static () => HubTasksController.Open());
        var badge = button.Object.Badge("");
        button.Object.Add<HubTasksIconController>(one => one.count = badge);
    }
}
