namespace Vantor.SettingsData;

/// <summary>One pin on the world map.</summary>
public class GameplayPinData
{
    public string id = "";

    /// <summary>If this is false, the pin isn't created.</summary>
    public bool enableOnMap;

    /// <summary>The position on the map. X increases to the east, and Y to the south.</summary>
    public Vector2 pinPosition;
    public MapPinType mapPinType = MapPinType.NONE;

    /// <summary>If this isn't empty, the pin's icon and name are found with it.</summary>
    public string specificAdressableId = "";

    /// <summary>A collection, an item category or an investment range, depending on the type of the pin.</summary>
    public string trackingId = "";

    /// <summary>The pin is shown only if all these requirements are met.</summary>
    public List<RequirementData> showWhen = [];

    /// <summary>The pin is hidden if one of these requirements is met.</summary>
    public List<RequirementData> hideWhen = [];
    public List<MapPinAuctionData> auctionsData = [];
    public PinEffectStateType pinEffectStateType;

    /// <summary>True if the pin is in the list of featured pins.</summary>
    public bool promoted;

    /// <summary>The position of the pin on the main trail, or 0 if it isn't on it.</summary>
    public int progressionPinNumber;
    public ScavengeHuntData? scavengeHunt;
    public RequirementData? levelGoal;
    public CostData? unlockCost;
    public CityLocation cityLocation;
    public CityPlace cityPlace;

    // --- worked out when the pin is set up

    /// <summary>When the pin disappears from the map.</summary>
    [JsonIgnore] public DateTime? timeToHide { get; private set; }

    /// <summary>The player level that the pin's first auction requires.</summary>
    [JsonIgnore] public int? levelToPlay { get; private set; }

    /// <summary>When the pin's first auction opens.</summary>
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

    /// <summary>Returns the player level that the pin's first auction requires. Unlike levelToPlay, this also works before the pin is on the map.</summary>
    public int? FindLevelToPlay() => RequirementChecker.GetRequirement(First?.playableWhen ?? [], EnumType.STATUS, RequirementsType.LEVEL) is { } level
        ? int.TryParse(level.value, CultureInfo.InvariantCulture, out var number) ? number : 0
        : null;

    public RequirementData? GetHideRequirement() =>
        hideWhen.Find(static one => one is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    public RequirementData? GetShowRequirement() =>
        showWhen.Find(static one => one is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE });

    /// <summary>Sets the end of an invitation as the time at which the pin disappears.</summary>
    public void SetAuctionInviteHideRequirement(DateTime date) => timeToHide = date;

    public bool HasTimers() => timeToPlay is not null || timeToHide is not null;

    public bool CheckTimerCanHide(DateTime now) => HasTimers() && !(timeToHide >= now);

    public bool Offers(string auctionId) => auctionsData.Exists(offer => offer.auctionId == auctionId);

    public (int Index, MapPinAuctionData? Auction) GetAuctionByOrder(int order) =>
        auctionsData.FindIndex(offer => offer.order == order) is >= 0 and var index ? (index, auctionsData[index]) : (-1, null);

    public string? GetBigTaskIdByAuctionOrder(int order) => GetAuctionByOrder(order).Auction?.bigTasksId;

    /// <summary>Checks whether there is an image of the pin's location.</summary>
    public bool HasCityImage() => cityLocation != CityLocation.NONE && cityPlace != CityPlace.NONE;

    public bool IsMainTrail() => progressionPinNumber > 0;
}
