namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the pinned notification shows a certain kind of goal.</summary>
public class WaitRequirementPinnedToast : WaitRequirementsBase
{
    public ToastNotificationType toastNotificationType;

    protected override bool CheckRequirementIsComplete() => DataContainers.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast == toastNotificationType;
}
