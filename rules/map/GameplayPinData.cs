namespace Vantor.SettingsData;

/// <summary>One pin of the world map.</summary>
public class GameplayPinData
{
    public string id = "";

    /// <summary>A pin without it is never created.</summary>
    public bool enableOnMap;

    /// <summary>On the map's plane.</summary>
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
}
