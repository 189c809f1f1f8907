namespace Vantor;

/// <summary>A badge that stores whether it is on, and is updated when one of the selected triggers occurs.</summary>
public abstract class NotificationsTriggerComponent : Component
{
    /// <summary>The pages whose opening updates the badge. They can also be sub-pages if <see cref="checkSubPages" /> is true.</summary>
    public string[] showOn = [];

    /// <summary>The triggers of an update. Each flag adds one.</summary>
    public bool checkSubPages, checkOnUpdate, checkOnEnable, checkOnLoadedEndpoints, checkOnCompleteEndpoints, checkOnTutorialChange;
    public List<EndpointType> endpoints = [];
    public List<TutorialStageType> tutorials = [];

    protected readonly Listeners listeners = new();

    /// <summary>Raised with the new state when the badge is switched on or off.</summary>
    public event Action<bool>? OnChangeState;

    public bool isActive { get; private set; }

    protected override void OnCreated() => listeners
        .Add<TriggerChangePage>(CheckPage)
        .Add<TriggerChangeSubPage>(CheckSubPage)
        .Add<OnLoadedEndpoints>(_ => UpdateIf(checkOnLoadedEndpoints))
        .Add<OnWebRequestCompleted>(request => UpdateIf(checkOnCompleteEndpoints && endpoints.Contains(request.endpoint)))
        .Add<OnTutorialChange>(change => UpdateIf(checkOnTutorialChange && tutorials.Contains(change.tutorialId.tutorialStageType)));

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnEnabled() => UpdateIf(checkOnEnable);

    protected override void OnDisabled()
    {
        // a badge that is updated when it appears again must not show its old state before
        if (checkOnEnable)
            SetActive(false);
    }

    protected override void OnStep() => UpdateIf(checkOnUpdate && HelperCore.IsFrameToUpdate());

    /// <summary>Called when another page opens. Updates the badge if the page is in <see cref="showOn"/>. An override can select other pages.</summary>
    protected virtual void CheckPage(TriggerChangePage change) => UpdateIf(showOn.Contains(change.pageState));

    /// <summary>Called when another sub-page opens. An override can select other sub-pages than those in <see cref="showOn"/>.</summary>
    protected virtual void CheckSubPage(TriggerChangeSubPage change) => UpdateIf(checkSubPages && showOn.Contains(change.subPageState));

    void UpdateIf(bool isDue)
    {
        if (isDue)
            UpdateNotificationState();
    }

    /// <summary>Checks whether the badge must be on, and shows or hides it.</summary>
    public void UpdateNotificationState()
    {
        var isOn = CheckActiveNotification();
        if (isOn != isActive)
        {
            isActive = isOn;
            OnChangeState?.Invoke(isOn);
        }

        // also if the state hasn't changed, because a "New" mark on the same button may have hidden the badge
        SetActive(isOn);
    }

    /// <summary>Returns whether the badge must be on. Called at each update, so it must be fast.</summary>
    protected abstract bool CheckActiveNotification();

    /// <summary>Shows or hides the badge. Called at each update, even if the state hasn't changed.</summary>
    protected abstract void SetActive(bool isOn);
}

/// <summary>A badge with a number. It is updated whenever a server response has changed the player's records.</summary>
public abstract class NotificationWithNumberTriggerComponent : NotificationsTriggerComponent
{
    public SceneObject? notificationGameObject;
    public Text? numberText;

    /// <summary>
    /// The next time at which the number can change by itself, for example when a waiting time ends. Set by <see cref="GetNotificationAmount" />.
    /// </summary>
    protected NextBadgeUpdateTime nextUpdateTime;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnPlayerDataChanged>(_ => UpdateNotificationState());
    }

    protected override void OnStep()
    {
        base.OnStep();
        if (nextUpdateTime.IsDue)
            UpdateNotificationState();
    }

    /// <summary>
    /// Returns the number on the badge. 0 hides the badge. Called at each update. An override also adds the times at which the number changes by itself to
    /// <see cref="nextUpdateTime"/>, which is empty before.
    /// </summary>
    protected abstract int GetNotificationAmount();

    protected override bool CheckActiveNotification()
    {
        nextUpdateTime.Clear();
        var amount = GetNotificationAmount();
        numberText?.Content = HelperConvertAndFormat.FormatNumberMax9(amount);
        return amount > 0;
    }

    /// <summary>Shows or hides the badge. It stays hidden while the same button has a "New" mark.</summary>
    protected override void SetActive(bool isOn)
    {
        var hasNewMark = Object.Get<NotificationUI>() is { IsNew: true };
        notificationGameObject?.SetActive(isOn && !hasNewMark);
    }

    /// <summary>Adds a badge with a number to a button or a tab.</summary>
    /// <param name="configure">Changes the badge's settings before it is updated for the first time.</param>
    public static T AddToButton<T>(Component button, Action<T>? configure = null) where T : NotificationWithNumberTriggerComponent, new()
    {
        var text = button.Object.AddNumberBadge("");
        return button.Object.Add<T>(badge =>
        {
            badge.numberText = text;
            badge.notificationGameObject = text.Object.Parent;

            // updates the badge when the city's main page opens, when the button appears, and when data has been loaded
            badge.showOn = [CityPages.Main];
            badge.checkOnEnable = true;
            badge.checkOnLoadedEndpoints = true;
            configure?.Invoke(badge);
        });
    }
}

/// <summary>A badge that is on while at least one of its child badges is on.</summary>
public class NotificationGroupComponent : NotificationsTriggerComponent
{
    public NotificationsTriggerComponent[] notifications = [];
    public SceneObject notification = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var child in notifications)
            child.OnChangeState += OnChildChanged;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var child in notifications)
            child.OnChangeState -= OnChildChanged;
    }

    void OnChildChanged(bool isOn)
    {
        if (isOn != isActive)
            UpdateNotificationState();
    }

    protected override bool CheckActiveNotification() => Array.Exists(notifications, static child => child.isActive);

    protected override void SetActive(bool isOn) => notification.SetActive(isOn);
}
