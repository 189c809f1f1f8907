namespace Vantor;

/// <summary>Tip that points at the button with which the player collects the reward of the notice board's pinned goal.</summary>
public class MissionToastTip : TipComponent
{
    public PinnedToastNotificationController toastsController = null!;

    SceneObject? collectButton;

    /// <summary>
    /// Returns the button that collects the reward of the pinned goal. While the pinned card is hidden, returns a collect button of the open page instead.
    /// </summary>
    SceneObject? FindCollectButton()
    {
        if (toastsController.CurrentView is not { CanCollect: true } card)
            return null;
        if (card.Object.IsActiveInHierarchy)
            return card.CollectButton.Object;

        // keeps pointing at the same button as long as it is visible
        if (collectButton is { IsActiveInHierarchy: true })
            return collectButton;

        var board = toastsController.Object.Parent!;
        return board.GetAllInBranch<ButtonUI>().Find(static button => button.Object.Name == "collect")?.Object;
    }

    protected override void OnStep()
    {
        // the search needn't run in each frame
        if (!HelperCore.IsFrameToUpdate())
            return;

        var foundButton = FindCollectButton();
        if (foundButton == collectButton)
            return;

        collectButton = foundButton;
        controller.UpdateNotificationState();
    }

    protected override void OnDisabled() => collectButton = null;

    public override bool CheckActiveTip() => collectButton is not null;

    public static void AddToBoard(SceneObject board, PinnedToastNotificationController pinned)
    {
        var tipObject = board.AddChild("tip");
        var tip = tipObject.Add<MissionToastTip>(component =>
        {
            component.toastsController = pinned;

            // when there is another button to collect a reward, the same tip is shown again and points at that button
            component.canTransitionWhenIsTheSame = true;
            component.enableTipFeedbacks = tipObject.AddPointingHand(() => component.collectButton);
        });
        tipObject.Add<TipsNotificationTriggerComponent>(trigger => trigger.tipComponents = [tip]);
    }
}
