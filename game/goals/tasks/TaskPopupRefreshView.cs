namespace Vantor.UI;

/// <summary>Popup that asks whether the player wants to pay for replacing a task with another one.</summary>
public sealed class TaskPopupRefreshView : Component
{
    GroupTransition transition = null!;
    CostButtonUI refreshTaskButtonCost = null!;

    public void Open() => transition.DoTween(true);

    public void Close() => transition.DoTween(false);

    /// <summary>Hides the popup without an animation, for use when the page below it closes.</summary>
    public void Hide() => transition.SetState(false);

    public void Fill(TasksConfig tasksConfig, Action callbackRefreshButton) =>
        refreshTaskButtonCost.FillCheckCostButton(callbackRefreshButton, null, tasksConfig.replaceCost);

    public static TaskPopupRefreshView Build(SceneObject parent)
    {
        var root = parent.Child("another task").FillParent();
        return root.Add<TaskPopupRefreshView>(popup => popup.transition = (GroupTransition)root.Dialog(new(Texts.HubTasks, "replace_title"), panel =>
        {
            panel.Message(new LocalizedText(Texts.HubTasks, "replace_text"));
            popup.refreshTaskButtonCost = panel.CostButton("", style: ButtonStyle.Buy, name: "another");
        }, width: 440, close: popup.Close));
    }
}
