namespace Vantor;

/// <summary>Base class for a hint that shows a new player what to do next.</summary>
public abstract class TipComponent : Component
{
    /// <summary>True to show the tip again if it is chosen while it is already shown.</summary>
    public bool canTransitionWhenIsTheSame;

    /// <summary>Played when the tip appears, and when it disappears.</summary>
    public FeedbacksSystem? enableTipFeedbacks, disableTipFeedbacks;

    /// <summary>The component that decides when this tip is shown.</summary>
    protected TipsNotificationTriggerComponent controller { get; private set; } = null!;

    /// <summary>True while the tip is shown.</summary>
    public bool enable { get; private set; }

    public virtual void Initialize(TipsNotificationTriggerComponent controller) => this.controller = controller;

    /// <summary>Returns whether the tip fits the situation, so that it can be shown now.
    /// Called when the player has been idle, or when something has changed.</summary>
    public abstract bool CheckActiveTip();

    /// <summary>Shows or hides the tip. Overrides call this method first. To show the tip, it is called right after <see cref="CheckActiveTip"/>.</summary>
    public virtual void SetActiveTip(bool enable)
    {
        this.enable = enable;
        if (enable)
        {
            disableTipFeedbacks?.StopFeedbacks();
            enableTipFeedbacks?.PlayFeedbacks();
            if (AppearsAtOnce)
                PlaySound();
        }
        else
        {
            enableTipFeedbacks?.StopFeedbacks();
            disableTipFeedbacks?.PlayFeedbacks();
        }
    }

    /// <summary>False if nothing is visible yet when the tip is shown. The subclass then calls <see cref="PlaySound"/> later.</summary>
    protected virtual bool AppearsAtOnce => true;

    protected static void PlaySound() => HelperCore.TriggerAudio("tip");
}

/// <summary>Base class for tips that point the player at objects. When a tip ends, its effects are removed.</summary>
public abstract class PointingTip : TipComponent
{
    TriggerObjectEffect? triggerObjectEffect;

    /// <summary>Points at these objects, instead of those at which the tip has pointed before.</summary>
    protected void PointAt(params TargetObjectSettingsData[] targets)
    {
        StopPointing();
        triggerObjectEffect = new TriggerObjectEffect(new TargetObjectsSettings { targetSettingsData = targets });
        triggerObjectEffect.DispatchEvent();
    }

    protected bool HasVisibleEffects => triggerObjectEffect is { effectIsEnded: false };

    protected void StopPointing()
    {
        triggerObjectEffect?.ReleaseIfRunning();
        triggerObjectEffect = null;
    }

    protected override void OnDestroyed() => StopPointing();
}
