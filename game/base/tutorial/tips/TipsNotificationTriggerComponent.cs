namespace Vantor;

/// <summary>Shows tips to new players, for example when they do nothing for a while. The first tip that fits the situation is chosen.</summary>
public class TipsNotificationTriggerComponent : NotificationsTriggerComponent
{
    /// <summary>True to choose a tip when the player has done nothing for <see cref="idleTimeSeconds"/>.</summary>
    public bool checkIdleTime;
    public float idleTimeSeconds = 10;

    /// <summary>All tips, with the most important one first.</summary>
    public TipComponent[] tipComponents = [];

    /// <summary>The tip that the last search has chosen.</summary>
    TipComponent? activeTip;

    /// <summary>The tip that is shown now.</summary>
    TipComponent? currentTip;

    /// <summary>The seconds for which the player has done nothing.</summary>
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
        var isIdleTimeCounted = checkIdleTime && CanCheckIdleTime();
        if (!isIdleTimeCounted)
            return;

        currentTime += World.Time.DeltaSeconds;
        if (!HasIdleTimeBeenCompleted())
            return;

        // shows the tip that fits the situation, if there is one
        UpdateNotificationState();
        ResetIdleTimer();
    }

    /// <summary>True while a tutorial guides the player. No tips are shown during this time.</summary>
    protected virtual bool IsTutorialActive => HelperCore.HasTutorial();

    /// <summary>Returns whether the idle time is counted now. Called in every frame if <see cref="checkIdleTime"/> is true.</summary>
    protected virtual bool CanCheckIdleTime() => checkIdleTime;

    /// <summary>Chooses the tip that fits the situation. Returns false if there is none, or if the player is too experienced for tips.</summary>
    protected override bool CheckActiveNotification()
    {
        var isExperienced = GameData.PlayerStatus.level > Settings.level;
        if (IsTutorialActive || isExperienced)
            return false;

        var fittingTip = Array.Find(tipComponents, static tip => tip.CheckActiveTip());
        if (fittingTip is null)
            return false;

        activeTip = fittingTip;
        return true;
    }

    /// <summary>Shows the chosen tip, or hides the one that is shown.</summary>
    protected override void SetActive(bool isOn)
    {
        var tipToShow = isOn ? activeTip : null;
        var isAlreadyShown = tipToShow == currentTip;

        // some tips start again if they are chosen while they are visible
        var canStartAgain = tipToShow?.canTransitionWhenIsTheSame == true;
        if (isAlreadyShown && !canStartAgain)
            return;

        currentTip?.SetActiveTip(false);
        currentTip = tipToShow;
        tipToShow?.SetActiveTip(true);
        ResetIdleTimer();
    }

    /// <summary>Starts to count the idle time again. Must be called when the player does something.</summary>
    public void ResetIdleTimer() => currentTime = 0;

    /// <summary>Forgets the shown tip without hiding it, so that it can be shown again.</summary>
    public void ResetTipNotification()
    {
        currentTip = null;
        ResetIdleTimer();
    }

    public bool HasIdleTimeBeenCompleted() => currentTime >= idleTimeSeconds;
}
