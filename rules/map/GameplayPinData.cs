namespace Vantor.SettingsData;

/// <summary>One pin of the world map.</summary>
public class GameplayPinData
{
    public string id = "";

    /// <summary>A pin without it is never created.</summary>
    public bool enableOnMap;

    /// <summary>On the map's plane: to the east, and to the south.</summary>
    public Vector2 pinPosition;
    public MapPinType mapPinType = MapPinType.NONE;

    /// <summary>When set, icon and name are found by it.</summary>
    public string specificAdressableId = "";

    /// <summary>A collection, a category or a kind of investment, by the kind of pin.</summary>
    public string trackingId = "";

    /// <summary>All must hold for the pin to show.</summary>
    public List<RequirementData> showWhen = [];

    /// <summary>One is enough to hide it.</summary>
    public List<RequirementData> hideWhen = [];
    public List<MapPinAuctionData> auctionsData = [];
    public PinEffectStateType pinEffectStateType;

    /// <summary>Listed among the featured pins.</summary>
    public bool promoted;

    /// <summary>The pin's number on the main trail; 0 beside it.</summary>
    public int progressionPinNumber;
    public ScavengeHuntData? scavengeHunt;
    public RequirementData? levelGoal;
    public CostData? unlockCost;
    public CityLocation cityLocation;
    public CityPlace cityPlace;

    // --- worked out when the pin is set up

    /// <summary>When it leaves the map.</summary>
    [JsonIgnore] public DateTime? timeToHide { get; private set; }

    /// <summary>The level from which on its first auction can be played.</summary>
    [JsonIgnore] public int? levelToPlay { get; private set; }

    /// <summary>When its first auction opens.</summary>
    [JsonIgnore] public DateTime? timeToPlay { get; private set; }

    public void InitializeReferencesRequirements()
    {
        timeToHide = GetHideRequirement()?.GetDateTimeValue();
        if (First is not { } first)
            return;
        levelToPlay = FindLevelToPlay() ?? levelToPlay;
        timeToPlay = first.GetStartsInRequirement()?.GetDateTimeValue();
    }

    SettingsAuctionData? First => GetAuctionByOrder(1).Auction?.auction;

    /// <summary>The same for a pin that isn't on the map yet.</summary>
    public int? FindLevelToPlay() => Requirements.GetRequirement(First?.playableWhen ?? [], EnumType.STATUS, RequirementsType.LEVEL) is { } level
        ? int.TryParse(level.value, CultureInfo.InvariantCulture, out var number) ? number : 0
        : null;

    public RequirementData? GetHideRequirement() => hideWhen.Find(static one => one is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    public RequirementData? GetShowRequirement() => showWhen.Find(static one => one is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    /// <summary>An invited pin leaves with its invitation.</summary>
    public void SetAuctionInviteHideRequirement(DateTime date) => timeToHide = date;

    public bool HasTimers() => timeToPlay is not null || timeToHide is not null;

    public bool CheckTimerCanHide(DateTime now) => HasTimers() && !(timeToHide >= now);

    public bool Offers(string auctionId) => auctionsData.Exists(offer => offer.auctionId == auctionId);

    public (int Index, MapPinAuctionData? Auction) GetAuctionByOrder(int order) =>
        auctionsData.FindIndex(offer => offer.order == order) is >= 0 and var index ? (index, auctionsData[index]) : (-1, null);

    public string? GetBigTaskIdByAuctionOrder(int order) => GetAuctionByOrder(order).Auction?.bigTasksId;

    /// <summary>Whether there is a picture of the place.</summary>
    public bool HasCityImage() => cityLocation != CityLocation.NONE && cityPlace != CityPlace.NONE;

    public bool IsMainTrail() => progressionPinNumber > 0;
}
