namespace Vantor.Tutorial;

/// <summary>The tutorial step that pauses parts of the auction or changes its course. The end of the tutorial undoes these changes.</summary>
public class AuctionControllerState : ImmediatelyEndingTutorialState
{
    // each field that begins with "set" says whether this step applies the values that follow it in the same line
    public bool setAuctionPause, pauseEverything, pauseBidBot;
    public bool setInspectPause, pauseInspect;
    public bool setCannotOpenAuction, cannotOpenAuction;
    public bool setForceBidAuction, forceBidAuction;
    public bool setInpectAnimation, skipInspectInitialAnimation;

    /// <summary>Applies the chosen values. Before each change, registers the action that undoes it at the end of the tutorial.</summary>
    protected override void RunCommand()
    {
        if (setAuctionPause)
        {
            tutorialStage.EnsureUndoAction(nameof(TriggerAuctionPause),
                static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerAuctionPause(new())));
            new AuctionPauseSettings { pauseEverything = pauseEverything, pauseBidBot = pauseBidBot }.Trigger();
        }

        if (setInspectPause)
        {
            tutorialStage.EnsureUndoAction(nameof(TriggerAuctionInspectPause),
                static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerAuctionInspectPause(pauseInspect: false)));
            Send(new TriggerAuctionInspectPause(pauseInspect));
        }

        var gameplay = GameData.Gameplay;
        if (setCannotOpenAuction)
        {
            tutorialStage.EnsureUndoAction(nameof(cannotOpenAuction), static () => GameData.Gameplay.cannotOpenAuction = false);
            gameplay.cannotOpenAuction = cannotOpenAuction;
        }

        if (setForceBidAuction)
        {
            tutorialStage.EnsureUndoAction(nameof(forceBidAuction), static () => GameData.Gameplay.forceBidAuction = false);
            gameplay.forceBidAuction = forceBidAuction;
        }

        if (setInpectAnimation)
        {
            tutorialStage.EnsureUndoAction(nameof(skipInspectInitialAnimation), static () => GameData.Gameplay.skipInspectInitialAnimation = false);
            gameplay.skipInspectInitialAnimation = skipInspectInitialAnimation;
        }
    }
}
