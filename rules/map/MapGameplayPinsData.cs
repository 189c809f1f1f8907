namespace Vantor.SettingsData;

/// <summary>The pins of the world map.</summary>
public class MapGameplayPinsData : BaseData
{
    public List<GameplayPinData> gameplayPinsData = [];
    public List<PinTypeShowLimitData> pinTypesShowLimitData = [];
    public MapBaseCameraConfig mapBaseCameraConfig = new();

    public GameplayPinData? GetGameplayPinDataById(string pinId) => gameplayPinsData.Find(pin => pin.id == pinId);

    /// <summary>Where an auction is held.</summary>
    public GameplayPinData? GetPinByAuctionId(string auctionId) => gameplayPinsData.Find(pin => pin.auctionsData.Exists(auction => auction.auctionId == auctionId));
}

/// <summary>Pins of one type stand at fixed places, and only so many at a time.</summary>
public class PinTypeShowLimitData
{
    public MapPinType mapPinType = MapPinType.NONE;
    public bool useFixedPinPosition;
    public List<PinShowLimit> showLimit = [];

    /// <summary>The place of a scout's pin when all others are taken.</summary>
    public PinShowLimit? scoutShowLimit;
}

public class PinShowLimit
{
    public int order;
    public Vector2 fixedPinPosition;
}
