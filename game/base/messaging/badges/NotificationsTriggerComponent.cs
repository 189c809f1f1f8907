namespace Vantor;

/// <summary>A badge that remembers whether it is on, and looks again whenever one of its triggers says so.</summary>
public abstract class NotificationsTriggerComponent : Component
{
    /// <summary>Pages that make it look again when they open; with <see cref="checkSubPages"/> their parts, too.</summary>
    public string[] showOn = [];
    public bool checkSubPages, checkOnUpdate, checkOnEnable, checkOnLoadedEndpoints, checkOnCompleteEndpoints, checkOnTutorialChange;
    public List<EndpointType> endpoints = [];
    public List<TutorialStageType> tutorials = [];

    protected readonly Listeners listeners = new();

    /// <summary>Told of each change.</summary>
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
        if (checkOnEnable)
            SetActive(false);
    }

    protected override void OnStep() => UpdateIf(checkOnUpdate && HelperCore.IsFrameToUpdate());

    protected virtual void CheckPage(TriggerChangePage change) => UpdateIf(showOn.Contains(change.pageState));

    protected virtual void CheckSubPage(TriggerChangeSubPage change) => UpdateIf(checkSubPages && showOn.Contains(change.subPageState));

    void UpdateIf(bool isDue)
    {
        if (isDue)
            UpdateNotificationState();
    }

    public void UpdateNotificationState()
    {
        var isOn = CheckActiveNotification();
        if (isOn != isActive)
        {
            isActive = isOn;
            OnChangeState?.Invoke(isOn);
        }
        SetActive(isOn);
    }

    protected abstract bool CheckActiveNotification();

    protected abstract void SetActive(bool isOn);
}

/// <summary>A badge that counts, and counts again whenever an answer may have changed what it tells.</summary>
public abstract class NotificationWithNumberTriggerComponent : NotificationsTriggerComponent
{
    public SceneObject? notificationGameObject;
    public Text? numberText;

    /// <summary>Counting says when there may be more, or less, by itself.</summary>
    protected NextLook nextLook;

    protected override void OnCreated()
    {
        base.OnCreated();
        listeners.Add<OnRecordsChanged>(_ => UpdateNotificationState());
    }

    protected override void OnStep()
    {
        base.OnStep();
        if (nextLook.IsDue)
            UpdateNotificationState();
    }

    protected abstract int GetNotificationAmount();

    protected override bool CheckActiveNotification()
    {
        nextLook.Forget();
        var amount = GetNotificationAmount();
        numberText?.Content = HelperConvertAndFormat.FormatNumberMax9(amount);
        return amount > 0;
    }

    /// <summary>One mark on a button is enough: what is new as a whole needs no number.</summary>
    protected override void SetActive(bool isOn) => notificationGameObject?.SetActive(isOn && Object.Get<NotificationUI>() is not { IsNew: true });

    /// <summary>Puts a counting badge on a button of the city's page.</summary>
    public static T AddTo<T>(Component button, Action<T>? fill = null) where T : NotificationWithNumberTriggerComponent, new()
    {
        var text = button.Object.Badge("");
        return button.Object.Add<T>(badge =>
        {
            (badge.numberText, badge.notificationGameObject) = (text, text.Object.Parent);
            badge.showOn = [CityPages.Main];
            badge.checkOnEnable = badge.checkOnLoadedEndpoints = true;
            fill?.Invoke(badge);
        });
    }
}

/// <summary>Is on while any of its children is.</summary>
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
