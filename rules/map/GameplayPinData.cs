namespace Vantor.SettingsData;

/// <summary>The settings of one pin on the world map, which marks a place with auctions.</summary>
public class GameplayPinData
{
    public string id = "";

    /// <summary>True if the pin can appear on the map.</summary>
    public bool enableOnMap;

    /// <summary>The position of the pin on the map. X increases to the east, and Y to the south.</summary>
    public Vector2 pinPosition;
    public MapPinType mapPinType = MapPinType.NONE;

    /// <summary>The name under which the pin's icon and title are found. If it is empty, they are chosen by the type of the pin.</summary>
    public string specificAdressableId = "";

    /// <summary>The collection, item category or investment range to which the pin belongs. Which of them it is depends on the type of the pin.</summary>
    public string trackingId = "";

    /// <summary>The pin is shown only if all these requirements are met.</summary>
    public List<RequirementData> showWhen = [];

    /// <summary>The pin is hidden as soon as one of these requirements is met.</summary>
    public List<RequirementData> hideWhen = [];
    public List<MapPinAuctionData> auctionsData = [];
    public PinEffectStateType pinEffectStateType;

    /// <summary>True if the map also shows this pin in its menu of featured pins.</summary>
    public bool promoted;

    /// <summary>The number of the pin on the main trail of the map, or 0 if it isn't on the trail.</summary>
    public int progressionPinNumber;
    public ScavengeHuntData? scavengeHunt;
    public RequirementData? levelGoal;
    public CostData? unlockCost;
    public CityLocation cityLocation;
    public CityPlace cityPlace;

    // --- calculated when the pin is set up

    /// <summary>When the pin disappears from the map, or null if it stays.</summary>
    [JsonIgnore]
    public DateTime? timeToHide { get; private set; }

    /// <summary>The player level that the pin's first auction requires, or null if it requires none.</summary>
    [JsonIgnore]
    public int? levelToPlay { get; private set; }

    /// <summary>When the pin's first auction opens, or null if it is always open.</summary>
    [JsonIgnore]
    public DateTime? timeToPlay { get; private set; }

    /// <summary>Finds out when the pin disappears, and from which level and time the player can enter its first auction.</summary>
    public void InitializeReferencesRequirements()
    {
        var hideDate = GetHideRequirement();
        timeToHide = hideDate?.GetDateTimeValue();

        var firstAuction = FirstAuction;
        if (firstAuction is null)
            return;

        if (FindRequiredLevel() is { } requiredLevel)
            levelToPlay = requiredLevel;
        var openingDate = firstAuction.GetStartsInRequirement();
        timeToPlay = openingDate?.GetDateTimeValue();
    }

    SettingsAuctionData? FirstAuction => GetAuctionByOrder(1).Auction?.auction;

    /// <summary>Returns the player level that the pin's first auction requires, or null if it requires none.
    /// Unlike levelToPlay, this works before the pin is created.</summary>
    public int? FindRequiredLevel()
    {
        var requirements = FirstAuction?.playableWhen ?? [];
        var levelRequirement = RequirementChecker.GetRequirement(requirements, EnumType.STATUS, RequirementsType.LEVEL);
        if (levelRequirement is null)
            return null;

        // an invalid number counts as level 0
        var isNumber = int.TryParse(levelRequirement.value, CultureInfo.InvariantCulture, out var level);
        return isNumber ? level : 0;
    }

    /// <summary>Returns the requirement with the date on which the pin disappears, or null if there is none.</summary>
    public RequirementData? GetHideRequirement() => hideWhen.Find(IsDateRequirement);

    /// <summary>Returns the requirement with the date on which the pin appears, or null if there is none.</summary>
    public RequirementData? GetShowRequirement() => showWhen.Find(IsDateRequirement);

    static bool IsDateRequirement(RequirementData requirement) =>
        requirement is { requirementType: EnumType.OTHER, requirementSubType: RequirementsType.DATE };

    /// <summary>Lets the pin disappear when an invitation to its auctions ends.</summary>
    public void SetAuctionInviteHideRequirement(DateTime date) => timeToHide = date;

    public bool HasTimers() => timeToPlay is not null || timeToHide is not null;

    /// <summary>Returns true if the pin has a timer, and doesn't wait for the time at which it disappears.</summary>
    public bool CheckTimerCanHide(DateTime now)
    {
        var disappearsLater = timeToHide >= now;
        return HasTimers() && !disappearsLater;
    }

    public bool HasAuction(string auctionId) => auctionsData.Exists(auction => auction.auctionId == auctionId);

    /// <summary>Returns the auction with this order, and its index in the list. If the pin has no such auction, returns -1 and null.</summary>
    public (int Index, MapPinAuctionData? Auction) GetAuctionByOrder(int order)
    {
        var index = auctionsData.FindIndex(auction => auction.order == order);
        return index >= 0 ? (index, auctionsData[index]) : (-1, null);
    }

    public string? GetBigTaskIdByAuctionOrder(int order) => GetAuctionByOrder(order).Auction?.bigTasksId;

    /// <summary>Checks whether there is a picture of the place where the pin's auctions take place.</summary>
    public bool HasCityImage() => cityLocation != CityLocation.NONE && cityPlace != CityPlace.NONE;

    public bool IsMainTrail() => progressionPinNumber > 0;
}
