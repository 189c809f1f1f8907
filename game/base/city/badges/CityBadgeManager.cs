namespace Vantor;

/// <summary>Decides which buildings show a large badge.
/// Only <see cref="MaxLargeBadges"/> do at a time, so that they stand out; the others show a small one.</summary>
public sealed class CityBadgeManager : Component
{
    public const int MaxLargeBadges = 3;

    const float BadgeDelay = 0.28f, PitchStep = 0.12f, SecondsBetweenSounds = 10;

    /// <summary>The types of large badges, the most important first.</summary>
    public static readonly NotificationIndicatorType[] priorities =
    [
        NotificationIndicatorType.COLLECTION, NotificationIndicatorType.PAWNSHOP_OFFER, NotificationIndicatorType.COMPLETE,
        NotificationIndicatorType.EXCLAMATION, NotificationIndicatorType.DUMPSTER_FREE, NotificationIndicatorType.CITY_REWARD_VIDEO,
    ];

    sealed class Holder
    {
        public CityBadgeManager? Instance;
    }

    readonly List<BuildingNotificationsTriggerComponent> badges = [];

    /// <summary>The broken buildings that the player can repair now, with the price of the repair.</summary>
    readonly Dictionary<UIBuildingView, int> repairPrices = [];
    readonly Listeners listeners = new();
    List<BuildingNotificationsTriggerComponent> largeBadges = [], previousLargeBadges = [];
    bool needsUpdate, isReturning;
    double lastSound = double.NegativeInfinity;

    /// <summary>Returns the instance of the current city; null if no city is loaded.</summary>
    public static CityBadgeManager? Find(World world) => world.GetSingleton<Holder>().Instance.OrNull();

    public int LargeBadgeCount => largeBadges.Count;

    /// <summary>The badge whose arrow the player tapped last.</summary>
    public BuildingNotificationsTriggerComponent? FollowedBadge { get; set; }

    protected override void OnCreated()
    {
        World.GetSingleton<Holder>().Instance = this;
        listeners.Add<TriggerChangePage>(change =>
        {
            if (CityPages.IsCityMainPage(change.pageState))
                isReturning = needsUpdate = true;
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Add(BuildingNotificationsTriggerComponent badge) => badges.Add(badge);

    public void Remove(BuildingNotificationsTriggerComponent badge)
    {
        badges.Remove(badge);
        largeBadges.Remove(badge);
        RequestUpdate();
    }

    public void RequestUpdate() => needsUpdate = true;

    /// <summary>
    /// Updates the repair price of a broken building. The cheapest one gets a large
    /// repair pin if there are fewer than <see cref="MaxLargeBadges"/> large badges.
    /// </summary>
    /// <param name="price">Null if the player can't repair the building now, or if it isn't broken.</param>
    public void SetRepairPrice(UIBuildingView ruin, int? price)
    {
        needsUpdate |= price is { } now ? !repairPrices.TryGetValue(ruin, out var known) || known != now : repairPrices.ContainsKey(ruin);
        if (price is { } coins)
            repairPrices[ruin] = coins;
        else
            repairPrices.Remove(ruin);
    }

    protected override void OnLateStep()
    {
        if (needsUpdate && CityPages.IsCityMainPage(DataContainers.Get<RuntimePagesScriptable>().Data.currentPage))
            UpdateBadges();
    }

    void UpdateBadges()
    {
        needsUpdate = false;
        (largeBadges, previousLargeBadges) = (previousLargeBadges, largeBadges);
        largeBadges.Clear();
        foreach (var kind in priorities)
            foreach (var badge in badges)
                if (largeBadges.Count < MaxLargeBadges && badge.LargeBadgeType == kind)
                    largeBadges.Add(badge);
        foreach (var badge in badges)
            if (!largeBadges.Contains(badge))
                badge.ShowBadge(isLarge: false);
        // when the player returns to the city, the badges appear one after another, each with a higher sound; tutorials mute the sounds
        var (newBadges, isMuted) = (0, HelperCore.HasTutorial());
        foreach (var badge in largeBadges)
        {
            var isNew = !previousLargeBadges.Contains(badge);
            var playsSound = isNew && !isMuted && (isReturning || World.Time.Now - lastSound > SecondsBetweenSounds);
            badge.ShowBadge(isLarge: true, isNew ? newBadges * BadgeDelay : 0, playsSound ? 1 + newBadges * PitchStep : 0);
            if (playsSound)
                lastSound = World.Time.Now;
            newBadges += isNew ? 1 : 0;
        }
        var next = largeBadges.Count < MaxLargeBadges && repairPrices.Count > 0 ? repairPrices.MinBy(static one => one.Value).Key : null;
        foreach (var ruin in repairPrices.Keys)
            ruin.SetNextRepair(ruin == next);
        isReturning = false;
        if (previousLargeBadges.Count > 0 && largeBadges.Count == 0)
            Send(new OnCityBadgesCleared());
    }
}
