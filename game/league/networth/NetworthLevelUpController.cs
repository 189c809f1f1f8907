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
        });

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (!isTriggerLevelUp || !Pending.IsAvailableToLevelUp() || !ignoreTutorial && Containers.Get<RuntimePlayerTutorialScriptable>().Data.currentTutorial != TutorialStageType.None)
            return;
        Send(new TriggerQueuedUIPage(NetworthPages.LevelUp, canAccumulate: false, ignoreTutorial));
        (isTriggerLevelUp, ignoreTutorial) = (false, false);
    }
}
