namespace Vantor;

/// <summary>Decides which buildings show a large badge. Only <see cref="Most"/> do at a time, so that they stand out; the others show a small one.</summary>
public sealed class CityCalls : Component
{
    public const int Most = 3;

    const float BetweenCalls = 0.28f, Tone = 0.12f, SecondsBetweenSounds = 10;

    /// <summary>The types of large badges, the most important first.</summary>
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

    /// <summary>The broken buildings that the player can repair now, with the price of the repair.</summary>
    readonly Dictionary<UIBuildingView, int> ruins = [];
    readonly Listeners listeners = new();
    List<BuildingNotificationsTriggerComponent> calling = [], before = [];
    bool isDue, isHomecoming;
    double lastSound = double.NegativeInfinity;

    /// <summary>Returns the instance of the current city; null if no city is loaded.</summary>
    public static CityCalls? Of(World world) => world.Slot<Place>().Calls.OrNone();

    public int Count => calling.Count;

    /// <summary>The badge whose arrow the player tapped last.</summary>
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

    /// <summary>
    /// Updates the repair price of a broken building. The cheapest one gets a large repair pin if there are fewer than <see cref="Most"/> large badges.
    /// </summary>
    /// <param name="price">Null if the player can't repair the building now, or if it isn't broken.</param>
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
                badge.Speak(isLarge: false);
        // when the player returns to the city, the badges appear one after another, each with a higher sound; tutorials mute the sounds
        var (newBadges, isMuted) = (0, HelperCore.HasTutorial());
        foreach (var badge in calling)
        {
            var isNew = !before.Contains(badge);
            var playsSound = isNew && !isMuted && (isHomecoming || World.Time.Now - lastSound > SecondsBetweenSounds);
            badge.Speak(isLarge: true, isNew ? newBadges * BetweenCalls : 0, playsSound ? 1 + newBadges * Tone : 0);
            if (playsSound)
                lastSound = World.Time.Now;
            newBadges += isNew ? 1 : 0;
        }
        var next = calling.Count < Most && ruins.Count > 0 ? ruins.MinBy(static one => one.Value).Key : null;
        foreach (var ruin in ruins.Keys)
            ruin.CallForRepair(ruin == next);
        isHomecoming = false;
        if (before.Count > 0 && calling.Count == 0)
            Send(new OnCityFellSilent());
    }
}
