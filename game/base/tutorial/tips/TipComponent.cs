namespace Vantor;

/// <summary>Base class for a hint that shows a new player what to do next.</summary>
public abstract class TipComponent : Component
{
    /// <summary>True to show the tip again if it is chosen while it is already shown.</summary>
    public bool canTransitionWhenIsTheSame;
    public FeedbacksSystem? enableTipFeedbacks, disableTipFeedbacks;

    protected TipsNotificationTriggerComponent controller { get; private set; } = null!;
    public bool enable { get; private set; }

    public virtual void Initialize(TipsNotificationTriggerComponent controller) => this.controller = controller;

    public abstract bool CheckActiveTip();

    public virtual void SetActiveTip(bool enable)
    {
        this.enable = enable;
        (enable ? disableTipFeedbacks : enableTipFeedbacks)?.StopFeedbacks();
        (enable ? enableTipFeedbacks : disableTipFeedbacks)?.PlayFeedbacks();
        if (enable)
            HelperCore.TriggerAudio("tip");
    }
}

/// <summary>Base class for tips that point the player at objects. When a tip ends, its effects are removed.</summary>
public abstract class PointingTip : TipComponent
{
    TriggerObjectEffect? triggerObjectEffect;

    protected void ShowTargetEffects(params TargetObjectSettingsData[] targets)
    {
        RemoveTargetEffects();
        triggerObjectEffect = new TriggerObjectEffect(new TargetObjectsSettings { targetSettingsData = targets });
        triggerObjectEffect.DispatchEvent();
    }

    protected bool HasVisibleEffects => triggerObjectEffect is { effectIsEnded: false };

    protected void RemoveTargetEffects()
    {
        if (HasVisibleEffects && EventManager.InstanceOrNull is not null)
            triggerObjectEffect!.ReleaseEffect();
        triggerObjectEffect = null;
    }

    protected override void OnDestroyed() => RemoveTargetEffects();
}
