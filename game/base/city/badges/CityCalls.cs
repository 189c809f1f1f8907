namespace Vantor;

/// <summary>Lets few buildings call at a time: if all that can be done shouted, nothing would help. The others whisper until one is answered.</summary>
public sealed class CityCalls : Component
{
    public const int Most = 3;

    const float BetweenCalls = 0.28f, Tone = 0.12f, SecondsBetweenSounds = 10;

    /// <summary>Who may call first.</summary>
    public static readonly NotificationIndicatorType[] order =
    [
        NotificationIndicatorType.COLLECTION, NotificationIndicatorType.PAWNSHOP_OFFER, NotificationIndicatorType.COMPLETE,
        NotificationIndicatorType.EXCLAMATION, NotificationIndicatorType.DUMPSTER_FREE, NotificationIndicatorType.CITY_REWARD_VIDEO,
    ];

    sealed class Place
    {
        public CityCalls? Calls;
    }

    readonly List<BuildingNotificationsTriggerComponent> badges = [];

    /// <summary>What can be repaired now, with its price.</summary>
    readonly Dictionary<UIBuildingView, int> ruins = [];
    readonly Listeners listeners = new();
    List<BuildingNotificationsTriggerComponent> calling = [], before = [];
    bool isDue, isHomecoming;
    double lastSound = double.NegativeInfinity;

    /// <summary>None where no city stands.</summary>
    public static CityCalls? Of(World world) => world.Slot<Place>().Calls.OrNone();

    public int Count => calling.Count;

    /// <summary>To whom the last arrow led that the player has tapped.</summary>
    public BuildingNotificationsTriggerComponent? Followed { get; set; }

    protected override void OnCreated()
    {
        World.Slot<Place>().Calls = this;
        listeners.Add<TriggerChangePage>(change =>
        {
            if (CityPages.IsTown(change.pageState))
                isHomecoming = isDue = true;
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Add(BuildingNotificationsTriggerComponent badge) => badges.Add(badge);

    public void Remove(BuildingNotificationsTriggerComponent badge)
    {
        badges.Remove(badge);
        calling.Remove(badge);
        LookAgain();
    }

    public void LookAgain() => isDue = true;

    /// <summary>One ruin that the player can pay for may call, the cheapest, if the others leave it a place.</summary>
    /// <param name="price">None when it can't be repaired, or no longer needs it.</param>
    public void Hear(UIBuildingView ruin, int? price)
    {
        isDue |= price is { } now ? !ruins.TryGetValue(ruin, out var known) || known != now : ruins.ContainsKey(ruin);
        if (price is { } coins)
            ruins[ruin] = coins;
        else
            ruins.Remove(ruin);
    }

    protected override void OnLateStep()
    {
        if (isDue && CityPages.IsTown(Containers.Get<RuntimePagesScriptable>().Data.currentPage))
            Arrange();
    }

    void Arrange()
    {
        isDue = false;
        (calling, before) = (before, calling);
        calling.Clear();
        foreach (var kind in order)
            foreach (var badge in badges)
                if (calling.Count < Most && badge.Call == kind)
                    calling.Add(badge);
        foreach (var badge in badges)
            if (!calling.Contains(badge))
                badge.Speak(isCalling: false);
        // who comes home hears them one after another, each a tone higher; nobody talks over the guide
        var (speaker, isQuiet) = (0, HelperCore.HasTutorial());
        foreach (var badge in calling)
        {
            var isNew = !before.Contains(badge);
            var isHeard = isNew && !isQuiet && (isHomecoming || World.Time.Now - lastSound > SecondsBetweenSounds);
            badge.Speak(isCalling: true, isNew ? speaker * BetweenCalls : 0, isHeard ? 1 + speaker * Tone : 0);
            if (isHeard)
                lastSound = World.Time.Now;
            speaker += isNew ? 1 : 0;
        }
        var next = calling.Count < Most && ruins.Count > 0 ? ruins.MinBy(static one => one.Value).Key : null;
        foreach (var ruin in ruins.Keys)
            ruin.CallForRepair(ruin == next);
        isHomecoming = false;
        if (before.Count > 0 && calling.Count == 0)
            Send(new OnCityFellSilent());
    }
}
