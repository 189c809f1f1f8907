namespace Vantor.UI;

/// <summary>Shows a "New" mark on a button until the player has opened the feature behind it.</summary>
public class NotificationUI : Component
{
    /// <summary>The preference key under which the device saves that the player has opened the feature.</summary>
    public string key = "";

    /// <summary>The name of a page or popup. When the player opens it, the "New" mark on the button disappears.</summary>
    public string page = "";
    public RequirementData[] requirementsData = [];
    public SceneObject notificationPin = null!;

    readonly Listeners listeners = new();

    /// <summary>True while the button shows the "New" mark. The number on the same button is hidden meanwhile.</summary>
    public bool IsNew { get; private set; }

    /// <summary>True once the player has opened the feature, so that it isn't new any more.</summary>
    public bool hasOpenNotification
    {
        get => bool.TryParse(PlayerPrefs.GetString(key), out var isOpened) && isOpened;
        private set => PlayerPrefs.SetString(key, value.ToString());
    }

    protected override void OnCreated()
    {
        var hasPreferenceKey = key.Length > 0;
        if (!hasPreferenceKey)
            throw new InvalidOperationException("key is empty or null!");

        listeners
            .Add<TriggerChangePage>(change => RemoveMarkIfOpened(change.pageState))
            .Add<TriggerOpenPopup>(open => RemoveMarkIfOpened(open.targetPopup));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Removes the "New" mark if this is the page or popup of the feature.</summary>
    void RemoveMarkIfOpened(string openedPage)
    {
        if (openedPage == page && page.Length > 0)
            RemoveMark();
    }

    protected override void OnStarted()
    {
        if (World.GetSingleton<FeatureOneTimeHints>().AreAllSeen && MeetsRequirements())
            RemoveMark();
    }

    protected override void OnEnabled() => StartRoutine(WaitForRequirements());

    /// <summary>Shows the "New" mark as soon as the player can use the feature.</summary>
    IEnumerator WaitForRequirements()
    {
        Refresh();
        yield return new WaitUntil(() => hasOpenNotification || MeetsRequirements());
        Refresh();
    }

    bool MeetsRequirements() => GameData.PlayerStatus.CheckRequirements(requirementsData);

    void Refresh()
    {
        IsNew = !hasOpenNotification && MeetsRequirements();
        notificationPin.SetActive(IsNew);

        // the number on the same button is only visible without the "New" mark
        Object.Get<NotificationWithNumberTriggerComponent>()?.UpdateNotificationState();
    }

    /// <summary>Removes the "New" mark for good, because the player has opened the feature.</summary>
    public void TriggerOpenNotification()
    {
        if (hasOpenNotification)
            return;

        hasOpenNotification = true;
        Refresh();
    }

    /// <summary>Removes the "New" mark for good.</summary>
    void RemoveMark() => TriggerOpenNotification();

    /// <summary>Adds a "New" mark to a button of the city's main page.</summary>
    /// <param name="key">The preference key under which the device saves that the player has opened the feature.</param>
    /// <param name="page">The page or popup that the button opens. If it is empty, only a tap on the button removes the mark.</param>
    public static NotificationUI AddToButton(Button button, string key, string page = "")
    {
        var visibleMark = button.Object.AddNewTag(Anchor.TopRight, new(9, 7));
        var mark = button.Object.Add<NotificationUI>(mark =>
        {
            mark.key = key;
            mark.page = page;
            mark.notificationPin = visibleMark;
        });
        button.Clicked.Add(mark.RemoveMark);
        return mark;
    }

    /// <summary>Removes the "New" marks of all available features when a player who already has a city starts the game on a new device.</summary>
    sealed class FeatureOneTimeHints : IOneTimeHints
    {
        public bool AreAllSeen;

        public void MarkAllHintsAsSeen() => World.Current.GetSingleton<FeatureOneTimeHints>().AreAllSeen = true;
    }
}
