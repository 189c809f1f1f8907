namespace Vantor;

/// <summary>
/// Decides which buildings show a large notification badge. At most <see cref="MaxLargeBadges"/> buildings show one.
/// Other buildings with a notification show a small badge.
/// </summary>
public sealed class LargeBadgeSelector : Component
{
    public const int MaxLargeBadges = 3;

    const float SecondsBetweenBadges = 0.28f, PitchStep = 0.12f, SecondsBetweenSounds = 10;

    /// <summary>The types of large badges in the order of their importance.</summary>
    public static readonly NotificationIndicatorType[] badgeTypesByPriority =
    [
        NotificationIndicatorType.COLLECTION, NotificationIndicatorType.PAWNSHOP_OFFER, NotificationIndicatorType.COMPLETE,
        NotificationIndicatorType.EXCLAMATION, NotificationIndicatorType.DUMPSTER_FREE, NotificationIndicatorType.CITY_REWARD_VIDEO,
    ];

    readonly List<BuildingNotificationsTriggerComponent> badges = [];

    /// <summary>The signs of all broken buildings that the player can repair now, with the price of each repair.</summary>
    readonly Dictionary<UIBuildingView, int> repairPrices = [];
    readonly Listeners listeners = new();
    List<BuildingNotificationsTriggerComponent> largeBadges = [], previousLargeBadges = [];
    bool needsUpdate, hasReturnedToCity;
    double lastSoundTime = double.NegativeInfinity;

    /// <summary>Returns the badge selector of the current city; null if no city is loaded.</summary>
    public static LargeBadgeSelector? Find(World world) => world.GetSingleton<CurrentLargeBadgeSelector>().Selector.NullIfDestroyed();

    public int LargeBadgeCount => largeBadges.Count;

    /// <summary>The badge to which the camera is moving, because the player has tapped the arrow that points to this badge.</summary>
    public BuildingNotificationsTriggerComponent? BadgeFollowedByCamera { get; set; }

    protected override void OnCreated()
    {
        World.GetSingleton<CurrentLargeBadgeSelector>().Selector = this;
        listeners.Add<TriggerChangePage>(change =>
        {
            if (CityPages.IsCityMainPage(change.pageState))
                hasReturnedToCity = needsUpdate = true;
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void AddBadge(BuildingNotificationsTriggerComponent badge) => badges.Add(badge);

    public void RemoveBadge(BuildingNotificationsTriggerComponent badge)
    {
        badges.Remove(badge);
        largeBadges.Remove(badge);
        RequestUpdate();
    }

    public void RequestUpdate() => needsUpdate = true;

    /// <summary>
    /// Sets the price for repairing a broken building. Of all broken buildings, only the one with the lowest price can show a large repair pin.
    /// </summary>
    /// <param name="price">Null if the player can't repair the building now, or if it isn't broken.</param>
    public void SetRepairPrice(UIBuildingView brokenBuilding, int? price)
    {
        needsUpdate |= price is { } newPrice
            ? !repairPrices.TryGetValue(brokenBuilding, out var oldPrice) || oldPrice != newPrice
            : repairPrices.ContainsKey(brokenBuilding);
        if (price is { } coins)
            repairPrices[brokenBuilding] = coins;
        else
            repairPrices.Remove(brokenBuilding);
    }

    protected override void OnLateStep()
    {
        if (needsUpdate && CityPages.IsCityMainPage(GameData.Pages.currentPage))
            UpdateBadges();
    }

    void UpdateBadges()
    {
        needsUpdate = false;
        (largeBadges, previousLargeBadges) = (previousLargeBadges, largeBadges);
        largeBadges.Clear();
        foreach (var type in badgeTypesByPriority)
            foreach (var badge in badges)
                if (largeBadges.Count < MaxLargeBadges && badge.LargeBadgeType == type)
                    largeBadges.Add(badge);
        foreach (var badge in badges)
            if (!largeBadges.Contains(badge))
                badge.ShowBadge(isLarge: false);

        // new badges appear one after another. When the player returns to the city, each plays a higher sound than the one before.
        // Otherwise, only the first one plays a sound, at most every 10 seconds. Tutorials mute the sounds
        var newBadges = 0;
        var isMuted = HelperCore.HasTutorial();
        foreach (var badge in largeBadges)
        {
            var isNew = !previousLargeBadges.Contains(badge);
            var playsSound = isNew && !isMuted && (hasReturnedToCity || World.Time.ScaledSeconds - lastSoundTime > SecondsBetweenSounds);
            badge.ShowBadge(isLarge: true, isNew ? newBadges * SecondsBetweenBadges : 0, playsSound ? 1 + newBadges * PitchStep : 0);
            if (playsSound)
                lastSoundTime = World.Time.ScaledSeconds;
            newBadges += isNew ? 1 : 0;
        }

        var next = largeBadges.Count < MaxLargeBadges && repairPrices.Count > 0 ? repairPrices.MinBy(static repair => repair.Value).Key : null;
        foreach (var brokenBuilding in repairPrices.Keys)
            brokenBuilding.SetIsNextToRepair(brokenBuilding == next);
        hasReturnedToCity = false;
        if (previousLargeBadges.Count > 0 && largeBadges.Count == 0)
            Send(new OnCityBadgesCleared());
    }

    sealed class CurrentLargeBadgeSelector
    {
        public LargeBadgeSelector? Selector;
    }
}
