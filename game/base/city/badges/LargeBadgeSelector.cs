namespace Vantor;

/// <summary>
/// Decides which buildings show a large notification badge. At most <see cref="MaxLargeBadges"/> buildings show one.
/// Other buildings with a notification show a small badge.
/// </summary>
public sealed class LargeBadgeSelector : Component
{
    public const int MaxLargeBadges = 3;

    const float SecondsBetweenBadges = 0.28f, SecondsBetweenSounds = 10;

    /// <summary>How much higher the sound of each new badge is than that of the badge before. 1 is the sound's normal pitch.</summary>
    const float PitchStep = 0.12f;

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
    bool needsUpdate, hasJustReturnedToCity;
    double lastSoundTime = double.NegativeInfinity;

    /// <summary>Returns the badge selector of the current city; null if no city is loaded.</summary>
    public static LargeBadgeSelector? Find(World world) => world.GetSingleton<CurrentLargeBadgeSelector>().Selector.NullIfDestroyed();

    public int LargeBadgeCount => largeBadges.Count;

    /// <summary>Whether the camera still shows the map. All badges are switched off until it shows the city.</summary>
    static bool IsMapShown => GameData.Get<RuntimeCurrentCameraScriptable>().Data.currentCamera == MyCameraType.MAP;

    /// <summary>The badge to which the camera is moving, because the player has tapped the arrow that points to this badge.</summary>
    public BuildingNotificationsTriggerComponent? BadgeFollowedByCamera { get; set; }

    protected override void OnCreated()
    {
        // the method Find returns this selector from now on
        World.GetSingleton<CurrentLargeBadgeSelector>().Selector = this;
        listeners.Add<TriggerChangePage>(change =>
        {
            if (CityPages.IsCityMainPage(change.pageState))
            {
                hasJustReturnedToCity = true;
                RequestUpdate();
            }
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
    /// Sets the price for a broken building that the player can repair now. Of all these buildings, only the one with the lowest price can show a large repair
    /// pin.
    /// </summary>
    public void SetRepairPrice(UIBuildingView brokenBuilding, int price)
    {
        if (repairPrices.TryGetValue(brokenBuilding, out var previousPrice) && previousPrice == price)
            return;

        repairPrices[brokenBuilding] = price;
        needsUpdate = true;
    }

    /// <summary>Call this when the player can't repair the building any more, or if it isn't broken.</summary>
    public void RemoveRepairPrice(UIBuildingView building)
    {
        if (repairPrices.Remove(building))
            needsUpdate = true;
    }

    protected override void OnLateStep()
    {
        if (needsUpdate && CityPages.IsCityMainPage(GameData.Pages.currentPage) && !IsMapShown)
            UpdateBadges();
    }

    /// <summary>Chooses the buildings with a large badge, and updates all badges.</summary>
    void UpdateBadges()
    {
        needsUpdate = false;
        ChooseLargeBadges();

        // the other buildings show a small badge, or none if they have no notification
        foreach (var badge in badges)
            if (!largeBadges.Contains(badge))
                badge.ShowBadge(isLarge: false);

        ShowLargeBadges();
        hasJustReturnedToCity = false;

        UpdateRepairPins();
        var wasLastBadgeRemoved = previousLargeBadges.Count > 0 && largeBadges.Count == 0;
        if (wasLastBadgeRemoved)
            Send(new OnCityBadgesCleared());
    }

    /// <summary>Chooses the badges with the most important notifications, up to the maximum number.</summary>
    void ChooseLargeBadges()
    {
        // swap the two lists instead of creating a new one
        (largeBadges, previousLargeBadges) = (previousLargeBadges, largeBadges);
        largeBadges.Clear();
        foreach (var type in badgeTypesByPriority)
            foreach (var badge in badges)
                if (largeBadges.Count < MaxLargeBadges && badge.LargeBadgeType == type)
                    largeBadges.Add(badge);
    }

    /// <summary>Shows the large badges. New ones appear one after another, and their sounds get higher and higher.</summary>
    void ShowLargeBadges()
    {
        const float noSound = 0;
        var newBadgeCount = 0;
        foreach (var badge in largeBadges)
        {
            var isNew = !previousLargeBadges.Contains(badge);
            if (!isNew)
            {
                badge.ShowBadge(isLarge: true);
                continue;
            }

            var playsSound = CanPlaySound();
            var delay = newBadgeCount * SecondsBetweenBadges;
            var pitch = playsSound ? 1 + newBadgeCount * PitchStep : noSound;
            badge.ShowBadge(isLarge: true, delay, pitch);
            if (playsSound)
                lastSoundTime = World.Time.ScaledSeconds;
            newBadgeCount++;
        }
    }

    /// <summary>
    /// Returns whether a new badge plays a sound. Each one does when the player returns to the city. While the player stays there, sounds are rare.
    /// </summary>
    bool CanPlaySound()
    {
        if (HelperCore.HasTutorial())
            return false;
        return hasJustReturnedToCity || World.Time.ScaledSeconds - lastSoundTime > SecondsBetweenSounds;
    }

    /// <summary>
    /// Shows a large pin above the broken building with the cheapest repair, and small pins above the other broken buildings. If the city already has the
    /// maximum number of large badges, all pins are small.
    /// </summary>
    void UpdateRepairPins()
    {
        UIBuildingView? buildingWithLargePin = null;
        if (largeBadges.Count < MaxLargeBadges && repairPrices.Count > 0)
            buildingWithLargePin = repairPrices.MinBy(static repair => repair.Value).Key;

        foreach (var brokenBuilding in repairPrices.Keys)
            brokenBuilding.SetHasLargeRepairPin(brokenBuilding == buildingWithLargePin);
    }

    sealed class CurrentLargeBadgeSelector
    {
        public LargeBadgeSelector? Selector;
    }
}
