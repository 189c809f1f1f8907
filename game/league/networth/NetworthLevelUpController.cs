namespace Vantor.NetworthViews;

/// <summary>Opens the page for a new net worth level as soon as the player is in the city and no tutorial is running.</summary>
public sealed class NetworthLevelUpController : Component
{
    readonly Listeners listeners = new();

    bool isTriggerLevelUp;

    /// <summary>True if the page for a new net worth level must open as soon as this is possible.</summary>
    bool MustOpenPage { get => isTriggerLevelUp; set => isTriggerLevelUp = value; }

    /// <summary>True to open this page even while a tutorial is running.</summary>
    bool ignoreTutorial;

    static RuntimeNetworthLevelUpData PendingLevelUp => GameData.Get<RuntimeNetworthLevelUpScriptable>().Data;

    protected override void OnCreated() => listeners
        .Add<TriggerNetworthIgnoreTutorial>(_ => ignoreTutorial = true)
        .Add<TriggerNetworthLevelUpFeedback>(StoreLevelUp)
        .Add<OnNetworthBoxCollected>(CancelCelebration)

        // lets OnStep open the page for the new level again, because another popup may have closed it before the player saw it
        .Add<TriggerClosePopup>(_ => MustOpenPage = true);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void StoreLevelUp(TriggerNetworthLevelUpFeedback trigger)
    {
        MustOpenPage = true;
        PendingLevelUp.SetLevelUp(trigger.levelUpData);
    }

    /// <summary>Cancels the celebration of a new net worth level if the player has already collected the mystery box for this level.</summary>
    void CancelCelebration(OnNetworthBoxCollected collectedBox)
    {
        if (collectedBox.networthLevel != PendingLevelUp.GetLevelUpData()?.newLevel)
            return;

        // the page for the new level doesn't open any more
        MustOpenPage = false;
        PendingLevelUp.ResetlevelUp();
        Send(new TriggerCancelQueuedUIPage(NetworthPageNames.LevelUp));

        // the top bar now shows the progress in the new level
        Send(new OnEndNetworthLevelUp());
    }

    /// <summary>True while the page that celebrates a new net worth level is open.</summary>
    static bool IsCelebrating => GameData.Pages.popupStack.Contains(NetworthPageNames.LevelUp);

    /// <summary>Opens the page for a new level as soon as this is possible.</summary>
    protected override void OnStep()
    {
        if (!MustOpenPage)
            return;

        var hasNewLevel = PendingLevelUp.IsAvailableToLevelUp();
        if (!hasNewLevel || IsCelebrating)
            return;

        // some tutorials let the page open although they are still running
        var isTutorialRunning = GameData.Get<RuntimePlayerTutorialScriptable>().Data.currentTutorial != TutorialStageType.None;
        if (isTutorialRunning && !ignoreTutorial)
            return;

        QueuePage();
        MustOpenPage = false;
        ignoreTutorial = false;
    }

    /// <summary>Lets the page open as soon as nothing else needs the player's attention. A page that is already waiting for this isn't queued twice.</summary>
    void QueuePage() => Send(new TriggerQueuedUIPage(NetworthPageNames.LevelUp, canAccumulate: false, ignoreTutorial));
}
