namespace Vantor.NetworthViews;

/// <summary>Lets a new level of net worth be celebrated once the player is home and nothing else wants him.</summary>
public sealed class NetworthLevelUpController : Component
{
    readonly Listeners listeners = new();
    bool isTriggerLevelUp, ignoreTutorial;

    static RuntimeNetworthLevelUpData Pending => Containers.Get<RuntimeNetworthLevelUpScriptable>().Data;

    protected override void OnCreated() => listeners
        .Add<TriggerNetworthIgnoreTutorial>(_ => ignoreTutorial = true)
        .Add<TriggerNetworthLevelUpFeedback>(e =>
        {
            isTriggerLevelUp = true;
            Pending.SetLevelUp(e.levelUpData);
        })
        .Add<OnRoadBoxTaken>(box =>
        {
            if (box.level == Pending.GetLevelUpData()?.newLevel)
                Forget();
        })
        // another popup may take the page along when it closes
        .Add<TriggerClosePopup>(_ => isTriggerLevelUp = true);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Nothing is left to celebrate.</summary>
    void Forget()
    {
        isTriggerLevelUp = false;
        Pending.ResetlevelUp();
        Send(new TriggerCancelQueuedUIPage(NetworthPages.LevelUp));
        Send(new OnEndNetworthLevelUp());
    }

    /// <summary>Who rises again while he is being celebrated finds that box on the road.</summary>
    static bool IsCelebrating => Containers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(NetworthPages.LevelUp);

    protected override void OnStep()
    {
        if (!isTriggerLevelUp || !Pending.IsAvailableToLevelUp() || IsCelebrating || !ignoreTutorial && Containers.Get<RuntimePlayerTutorialScriptable>().Data.currentTutorial != TutorialStageType.None)
            return;
        Send(new TriggerQueuedUIPage(NetworthPages.LevelUp, canAccumulate: false, ignoreTutorial));
        (isTriggerLevelUp, ignoreTutorial) = (false, false);
    }
}
