namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: the notice board's pinned goal is of a certain kind.</summary>
public class WaitRequirementPinnedToast : WaitRequirementsBase
{
    public ToastNotificationType toastNotificationType;

    protected override bool CheckRequirementIsComplete() => GameData.NoticeBoard.currentPinnedToast == toastNotificationType;
}
