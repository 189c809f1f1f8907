namespace Vantor;

/// <summary>A tip that points at the reward of the pinned goal.</summary>
public class MissionToastTip : TipComponent
{
    public PinnedToastNotificationController toastsController = null!;

    SceneObject? collectButton;

    /// <summary>Returns the button that collects the reward: the one on the card, or the one on the open page if that shows the same goal.</summary>
    SceneObject? FindCollectButton()
    {
        if (toastsController.CurrentView is not { CanCollect: true } card)
            return null;
        if (card.Object.ActiveInHierarchy)
            return card.CollectButton.Object;
        return collectButton is { ActiveInHierarchy: true } ? collectButton
            : toastsController.Object.Parent!.GetAllInBranch<ButtonUI>().Find(static one => one.Object.Name == "collect")?.Object;
    }

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate() || FindCollectButton() is var found && found == collectButton)
            return;
        collectButton = found;
        controller.UpdateNotificationState();
    }

    protected override void OnDisabled() => collectButton = null;

    public override bool CheckActiveTip() => collectButton is not null;

    public static void Build(SceneObject board, PinnedToastNotificationController pinned)
    {
        var place = board.Child("tip");
        var tip = place.Add<MissionToastTip>(one =>
        {
            (one.toastsController, one.canTransitionWhenIsTheSame) = (pinned, true);
            one.enableTipFeedbacks = place.AddGloveFeedback(() => one.collectButton);
        });
        place.Add<TipsNotificationTriggerComponent>(trigger => trigger.tipComponents = [tip]);
    }
}
