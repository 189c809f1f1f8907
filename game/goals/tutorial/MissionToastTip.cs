namespace Vantor;

/// <summary>A tip that points at the reward of the pinned goal.</summary>
public class MissionToastTip : TipComponent
{
    public PinnedToastNotificationController toastsController = null!;

    SceneObject? reward;

    /// <summary>Returns the button that collects the reward: the one on the card, or the one on the open page if that shows the same goal.</summary>
    SceneObject? FindReward()
    {
        if (toastsController.Shown is not { IsReady: true } card)
            return null;
        if (card.Object.ActiveInHierarchy)
            return card.CollectButton.Object;
        return reward is { ActiveInHierarchy: true } ? reward : toastsController.Object.Parent!.GetAllInBranch<ButtonUI>().Find(static one => one.Object.Name == "collect")?.Object;
    }

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate() || FindReward() is var found && found == reward)
            return;
        reward = found;
        controller.UpdateNotificationState();
    }

    protected override void OnDisabled() => reward = null;

    public override bool CheckActiveTip() => reward is not null;

    public static void Build(SceneObject board, PinnedToastNotificationController pinned)
    {
        var place = board.Child("tip");
        var tip = place.Add<MissionToastTip>(one =>
        {
            (one.toastsController, one.canTransitionWhenIsTheSame) = (pinned, true);
            one.enableTipFeedbacks = place.GloveOn(() => one.reward);
        });
        place.Add<TipsNotificationTriggerComponent>(trigger => trigger.tipComponents = [tip]);
    }
}
