namespace Vantor.Tutorial.Requirements;

/// <summary>The pinned toast tells of goals of a kind.</summary>
public class WaitRequirementPinnedToast : WaitRequirementsBase
{
    public ToastNotificationType toastNotificationType;

    protected override bool CheckRequirementIsComplete() => Containers.Get<RuntimeHubTasksScriptable>().Data.currentPinnedToast == toastNotificationType;
}
