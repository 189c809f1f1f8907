namespace Vantor.UI;

/// <summary>Says "New" on a button until the player has opened what it leads to.</summary>
public class NotificationUI : Component
{
    /// <summary>Under it the device remembers that he has.</summary>
    public string key = "";

    /// <summary>The page or popup that is new. Whoever has found it by another way knows it as well.</summary>
    public string page = "";
    public RequirementData[] requirementsData = [];
    public SceneObject notificationPin = null!;

    readonly Listeners listeners = new();

    /// <summary>It says so now; a number on the same button waits meanwhile.</summary>
    public bool IsNew { get; private set; }

    public bool hasOpenNotification
    {
        get => bool.TryParse(PlayerPrefs.GetString(key), out var has) && has;
        private set => PlayerPrefs.SetString(key, value.ToString());
    }

    protected override void OnCreated()
    {
        if (key.Length == 0)
            throw new InvalidOperationException("key is empty or null!");
        listeners.Add<TriggerChangePage>(change => Hear(change.pageState)).Add<TriggerOpenPopup>(open => Hear(open.targetPopup));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Hear(string opened)
    {
        if (opened == page && page.Length > 0)
            TriggerOpenNotification();
    }

    /// <summary>Whoever has just come to this device with a town that stands knows the ways that are open to him.</summary>
    sealed class KnownWays : IFirstTimes
    {
        public bool AreKnown;

        public void MarkSeen() => World.Current.Slot<KnownWays>().AreKnown = true;
    }

    protected override void OnStarted()
    {
        if (World.Slot<KnownWays>().AreKnown && MeetsRequirements())
            TriggerOpenNotification();
    }

    protected override void OnEnabled() => StartRoutine(Watch());

    IEnumerator Watch()
    {
        Refresh();
        yield return new WaitUntil(() => hasOpenNotification || MeetsRequirements());
        Refresh();
    }

    bool MeetsRequirements() => Containers.Get<RuntimePlayerStatusScriptable>().Data.CheckRequirements(requirementsData);

    void Refresh()
    {
        IsNew = !hasOpenNotification && MeetsRequirements();
        notificationPin.SetActive(IsNew);
        Object.Get<NotificationWithNumberTriggerComponent>()?.UpdateNotificationState();
    }

    public void TriggerOpenNotification()
    {
        if (hasOpenNotification)
            return;
        hasOpenNotification = true;
        Refresh();
    }

    /// <summary>Adds the mark to a button of the city's page.</summary>
    public static NotificationUI AddTo(Button button, string key, string page = "")
    {
        var pin = button.Object.NewMark(Vector2.One, new(9, 7));
        var mark = button.Object.Add<NotificationUI>(one => (one.key, one.page, one.notificationPin) = (key, page, pin));
        button.Clicked.Add(mark.TriggerOpenNotification);
        return mark;
    }
}
