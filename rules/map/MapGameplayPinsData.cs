namespace Vantor.SettingsData;

/// <summary>The pins of the world map.</summary>
public class MapGameplayPinsData : BaseData
{
    /// <summary>No great find is ever unlocked by a higher level.</summary>
    const int NoBig5Level = 100;

    public List<GameplayPinData> gameplayPinsData = [];
    public List<PinTypeShowLimitData> pinTypesShowLimitData = [];
    public MapBaseCameraConfig mapBaseCameraConfig = new();

    public GameplayPinData? GetGameplayPinDataById(string pinId) => gameplayPinsData.Find(pin => pin.id == pinId);

    public List<GameplayPinData> GetPinsByType(MapPinType mapPinType) => gameplayPinsData.FindAll(pin => pin.mapPinType == mapPinType);

    /// <summary>How many pins of a type may show; -1 when there is no limit.</summary>
    public (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShowByPinType(MapPinType mapPinType) =>
        pinTypesShowLimitData.Find(limit => limit.mapPinType == mapPinType) is { } found ? (found, found.showLimit.Count) : (null, -1);

    /// <summary>The pin whose hunt asks for a kind.</summary>
    public GameplayPinData? FindHunt(DatabaseAuctionPoolsScriptable pools, string itemConfigId) => gameplayPinsData.Find(pin =>
        pin.scavengeHunt is { id.Length: > 0 } hunt && pools.GetPoolById(hunt.id)?.items.Any(item => item.itemConfigId == itemConfigId) == true);

    // --- great finds

    /// <summary>The pins that lead to them.</summary>
    public IEnumerable<GameplayPinData> Big5OnMap => gameplayPinsData.Where(static pin => pin is { enableOnMap: true, mapPinType: MapPinType.BIG_FIVE });

    public GameplayPinData? GetBig5PinData(string collectionId) => Big5OnMap.FirstOrDefault(pin => pin.trackingId == collectionId);

    /// <summary>The level at which the first great find can be won.</summary>
    public int GetBig5UnlockLevel() => Big5OnMap.Select(static pin => pin.auctionsData.FirstOrDefault()?.auction?.GetLevel() ?? NoBig5Level).Append(NoBig5Level).Min();
}

/// <summary>Pins of one type stand at fixed places, and only so many at a time.</summary>
public class PinTypeShowLimitData
{
    public MapPinType mapPinType = MapPinType.NONE;
    public bool useFixedPinPosition;
    public List<PinShowLimit> showLimit = [];

    /// <summary>The place of a scout's pin when all others are taken.</summary>
    public PinShowLimit? scoutShowLimit;

    public Vector2? GetFixedPinPositionByOrder(int? order) => showLimit.Find(place => place.order == order)?.fixedPinPosition;
}

public class PinShowLimit
{
    public int order;
    public Vector2 fixedPinPosition;
}
