namespace Vantor;

/// <summary>Tip that points at the button with which the player collects the reward of the notice board's pinned goal.</summary>
public class MissionToastTip : TipComponent
{
    public PinnedToastNotificationController toastsController = null!;

    SceneObject? collectButton;

    /// <summary>
    /// Returns the button that collects the reward of the pinned goal. While the card with this goal is hidden, returns a collect button of the open page.
    /// </summary>
    SceneObject? FindCollectButton()
    {
        if (toastsController.CurrentView is not { CanCollect: true } pinnedCard)
            return null;
        if (pinnedCard.Object.IsActiveInHierarchy)
            return pinnedCard.CollectButton.Object;

        // keeps pointing at the same button as long as it is visible
        if (collectButton is { IsActiveInHierarchy: true })
            return collectButton;

        // all pages of the notice board give their collect buttons this name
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

        // shows the tip at the new button, or hides the tip if there is no button any more
        collectButton = foundButton;
        controller.UpdateNotificationState();
    }

    protected override void OnDisabled() => collectButton = null;

    public override bool CheckActiveTip() => collectButton is not null;

    public static void AddToBoard(SceneObject board, PinnedToastNotificationController pinned)
    {
        var tipObject = board.AddChild("tip");
        var tip = tipObject.Add<MissionToastTip>(tip =>
        {
            tip.toastsController = pinned;

            // while the tip is shown, a hand points at the button
            tip.enableTipFeedbacks = tipObject.AddPointingHand(() => tip.collectButton);

            // lets the tip appear again for another button
            tip.canTransitionWhenIsTheSame = true;
        });
        tipObject.Add<TipsNotificationTriggerComponent>(trigger => trigger.tipComponents = [tip]);
    }
}
