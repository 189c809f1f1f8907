namespace Vantor;

/// <summary>Shows tips to new players, for example when they do nothing for a while. The first tip that fits the situation is chosen.</summary>
public class TipsNotificationTriggerComponent : NotificationsTriggerComponent
{
    public bool checkIdleTime;
    public float idleTimeSeconds = 10;
    public TipComponent[] tipComponents = [];

    TipComponent? activeTip, currentTip;

    protected float currentTime { get; private set; }

    protected static CityBuildingTip Settings => GameData.TutorialSettings.tutorialTips.cityBuildingTip;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var tip in tipComponents)
            tip.Initialize(this);
        listeners.Add<TriggerOpenPopup>(_ => ResetIdleTimer()).Add<OnTutorialChange>(_ => OnTutorialChanged());
    }

    protected virtual void OnTutorialChanged()
    {
        if (currentTip is not null)
            UpdateNotificationState();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        SetActive(false);
    }

    protected override void CheckPage(TriggerChangePage change)
    {
        base.CheckPage(change);
        ResetIdleTimer();
    }

    protected override void OnStep()
    {
        base.OnStep();
        if (!checkIdleTime || !CanCheckIdleTime())
            return;

        currentTime += World.Time.DeltaSeconds;
        if (!HasIdleTimeBeenCompleted())
            return;

        UpdateNotificationState();
        ResetIdleTimer();
    }

    /// <summary>True while a tutorial guides the player. No tips are shown during this time.</summary>
    protected virtual bool IsTutorialActive => HelperCore.HasTutorial();

    protected virtual bool CanCheckIdleTime() => checkIdleTime;

    protected override bool CheckActiveNotification()
    {
        if (IsTutorialActive || GameData.PlayerStatus.level > Settings.level
            || Array.Find(tipComponents, static tip => tip.CheckActiveTip()) is not { } tip)
            return false;

        activeTip = tip;
        return true;
    }

    protected override void SetActive(bool isOn)
    {
        if (isOn ? currentTip == activeTip && activeTip?.canTransitionWhenIsTheSame != true : currentTip is null)
            return;

        currentTip?.SetActiveTip(false);
        currentTip = isOn ? activeTip : null;
        currentTip?.SetActiveTip(true);
        ResetIdleTimer();
    }

    public void ResetIdleTimer() => currentTime = 0;

    public void ResetTipNotification()
    {
        currentTip = null;
        ResetIdleTimer();
    }

    public bool HasIdleTimeBeenCompleted() => currentTime >= idleTimeSeconds;
}
