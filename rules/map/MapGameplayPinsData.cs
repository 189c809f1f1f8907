namespace Vantor.SettingsData;

/// <summary>The settings of all pins on the world map. A pin marks a place with auctions.</summary>
public class MapGameplayPinsData : BaseData
{
    /// <summary>The highest possible result of <see cref="GetBig5UnlockLevel"/>. It is also the result if the map has no big-five auctions.</summary>
    const int FallbackBig5Level = 100;

    public List<GameplayPinData> gameplayPinsData = [];
    public List<PinTypeShowLimitData> pinTypesShowLimitData = [];
    public MapBaseCameraConfig mapBaseCameraConfig = new();

    public GameplayPinData? GetGameplayPinDataById(string pinId) => gameplayPinsData.Find(pin => pin.id == pinId);

    public List<GameplayPinData> GetPinsByType(MapPinType mapPinType) => gameplayPinsData.FindAll(pin => pin.mapPinType == mapPinType);

    /// <summary>Returns the settings that limit the pins of this type, and how many such pins can be on the map at once.
    /// If there is no limit, returns null and -1.</summary>
    public (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShowByPinType(MapPinType mapPinType)
    {
        var limitSettings = pinTypesShowLimitData.Find(limit => limit.mapPinType == mapPinType);
        return limitSettings is null ? (null, -1) : (limitSettings, limitSettings.showLimit.Count);
    }

    /// <summary>Returns the pin with the scavenge hunt for this item, or null if there is none.</summary>
    public GameplayPinData? FindScavengeHuntPin(DatabaseAuctionPoolsScriptable pools, string itemConfigId)
    {
        foreach (var pin in gameplayPinsData)
        {
            var itemPoolId = pin.scavengeHunt?.id;
            if (string.IsNullOrEmpty(itemPoolId))
                continue;

            var huntedItems = pools.GetPoolById(itemPoolId)?.items ?? [];
            if (huntedItems.Exists(item => item.itemConfigId == itemConfigId))
                return pin;
        }

        return null;
    }

    // --- pins with big-five auctions

    /// <summary>The pins with big-five auctions that can appear on the map.</summary>
    public IEnumerable<GameplayPinData> EnabledBig5Pins => gameplayPinsData.Where(static pin => pin is { enableOnMap: true, mapPinType: MapPinType.BIG_FIVE });

    public GameplayPinData? GetBig5PinData(string collectionId) => EnabledBig5Pins.FirstOrDefault(pin => pin.trackingId == collectionId);

    /// <summary>Returns the player level from which the first big-five auction can be played.</summary>
    public int GetBig5UnlockLevel()
    {
        var lowestLevel = FallbackBig5Level;
        foreach (var pin in EnabledBig5Pins)
            if (pin.auctionsData.FirstOrDefault()?.auction is { } firstAuction)
                lowestLevel = Math.Min(lowestLevel, firstAuction.GetLevel());
        return lowestLevel;
    }
}

/// <summary>Limits how many pins of one type are on the map at once, and defines their positions.</summary>
public class PinTypeShowLimitData
{
    public MapPinType mapPinType = MapPinType.NONE;
    public bool useFixedPinPosition;
    public List<PinShowLimit> showLimit = [];

    /// <summary>An additional position on the map for the auction that a scout has found. It is used if all positions in showLimit are occupied.</summary>
    public PinShowLimit? scoutShowLimit;

    public Vector2? GetFixedPinPositionByOrder(int? order) => showLimit.Find(place => place.order == order)?.fixedPinPosition;
}

public class PinShowLimit
{
    public int order;
    public Vector2 fixedPinPosition;
}
