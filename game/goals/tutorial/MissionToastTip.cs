namespace Vantor;

/// <summary>Tip that points at the button with which the player collects the reward of the notice board's pinned goal.</summary>
public class MissionToastTip : TipComponent
{
    public PinnedToastNotificationController toastsController = null!;

    SceneObject? collectButton;

    /// <summary>
    /// Returns the button that collects the reward of the pinned goal, on its card or on the open page. Returns null if there is no reward, or while another
    /// reward is being collected.
    /// </summary>
    SceneObject? FindCollectButton()
    {
        if (toastsController.CurrentView is not { CanCollect: true } pinnedCard)
            return null;

        // the card is hidden while the open page has a collect button of its own
        var isCardVisible = pinnedCard.Object.IsActiveInHierarchy;
        if (isCardVisible)
            return pinnedCard.CollectButton.Object;
        return toastsController.HasOpenPageRewards ? FindCollectButtonOnPage() : null;
    }

    /// <summary>Returns the first collect button of the open page. As long as a found button is visible, returns the same one again.</summary>
    SceneObject? FindCollectButtonOnPage()
    {
        if (collectButton is { IsActiveInHierarchy: true } && collectButton.Get<ButtonUI>() is { button.IsInteractable: true })
            return collectButton;

        // the collect buttons of all pages have this name. A button is disabled while its reward is being collected
        const string buttonName = "collect";
        var board = toastsController.Object.Parent!;
        return board.GetAllInBranch<ButtonUI>().Find(static button => button.Object.Name == buttonName && button.button.IsInteractable)?.Object;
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

        // shows the tip at the new button, or hides the tip if there is no button any more
        controller.UpdateNotificationState();
    }

    protected override void OnDisabled() => collectButton = null;

    public override bool CheckActiveTip() => collectButton is not null;

    /// <summary>Adds a hand that points at the button with the reward of the pinned goal. It appears only while the player is new to the game.</summary>
    public static void AddToBoard(SceneObject board, PinnedToastNotificationController pinned)
    {
        var tip = board.AddChild("tip").Add<MissionToastTip>(tip =>
        {
            tip.toastsController = pinned;
            tip.AddHand();
        });
        ShowOnlyToNewPlayers(tip);
    }

    void AddHand()
    {
        enableTipFeedbacks = Object.AddPointingHand(() => collectButton);

        // lets the hand move when the tip changes to another button
        canTransitionWhenIsTheSame = true;
    }

    static void ShowOnlyToNewPlayers(MissionToastTip tip) =>
        tip.Object.Add<TipsNotificationTriggerComponent>(trigger => trigger.tipComponents = [tip]);
}
