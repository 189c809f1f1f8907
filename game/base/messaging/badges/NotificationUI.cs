namespace Vantor.UI;

/// <summary>Says "New" on a button until the player has opened what it leads to.</summary>
public class NotificationUI : Component
{
    /// <summary>Under it the device remembers that he has.</summary>
    public string key = "";
    public RequirementData[] requirementsData = [];
    public SceneObject notificationPin = null!;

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
    public static NotificationUI AddTo(Button button, string key)
    {
        var pin = button.Object.NewMark(Vector2.One, new(9, 7));
        var mark = button.Object.Add<NotificationUI>(one => (one.key, one.notificationPin) = (key, pin));
        button.Clicked.Add(mark.TriggerOpenNotification);
        return mark;
    }
}
