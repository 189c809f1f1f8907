namespace Vantor.UI;

/// <summary>Popup that asks whether the player wants to pay for replacing a task with another one.</summary>
public sealed class TaskPopupRefreshView : Component
{
    /// <summary>Shows and hides the popup.</summary>
    BaseTransition transition = null!;
    CostButtonUI refreshTaskButtonCost = null!;

    public void Open() => transition.Show();

    public void Close() => transition.Hide();

    /// <summary>Hides the popup without an animation, for use when the page below it closes.</summary>
    public void HideWithoutAnimation() => transition.SetState(doEnable: false);

    public void Fill(TasksConfig tasksConfig, Action callbackRefreshButton) =>
        refreshTaskButtonCost.FillCheckCostButton(callbackRefreshButton, null, tasksConfig.replaceCost);

    public static TaskPopupRefreshView Build(SceneObject parent)
    {
        var root = parent.AddChild("another task").FillParent();
        return root.Add<TaskPopupRefreshView>(popup =>
            popup.transition = root.AddDialog(new(TextTables.HubTasks, "replace_title"), popup.FillDialog, width: 440, close: popup.Close));
    }

    void FillDialog(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.HubTasks, "replace_text"));
        refreshTaskButtonCost = panel.AddCostButton("", style: ButtonStyle.Primary, name: "another");
    }
}
