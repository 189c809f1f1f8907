namespace Vantor;

/// <summary>Base class for requests about one of the player's buildings.</summary>
public class RequestWithBuildingId
{
    public string playerBuildingId = "";
}

/// <summary>Requests that a building is completed or upgraded, and says how the player pays for it.</summary>
public sealed class CompleteOrUpgradeBuildingRequest : RequestWithBuildingId
{
    /// <summary>True to pay hard currency (gems) instead of missing coins or materials.</summary>
    public bool boughtHC;

    /// <summary>Coins that the player has spent in an auction, but that the server hasn't subtracted yet.
    /// The server doesn't use them to pay for the building.</summary>
    public int owedSC;
}

/// <summary>Shortens the current construction or upgrade of a building.</summary>
public sealed class HurryUpBuildingRequest : RequestWithBuildingId
{
    public bool watchedAd;
}

/// <summary>Upgrades a building to a certain minor level, and pays for all minor levels up to it. These are small upgrades within a building level.</summary>
public sealed class UpgradeMinorLevelsRequest : RequestWithBuildingId
{
    public int targetLevel;
}

/// <summary>Places a building in the city again that the player had put away into the archive.</summary>
public sealed class UnarchiveBuildingRequest : RequestWithBuildingId
{
    public string lotConfigId = "";
}

/// <summary>Base class for requests about a lot in the city.</summary>
public class RequestWithLotId
{
    public string lotConfigId = "";
}

/// <summary>Places a new building on a lot.</summary>
public sealed class CreateBuildingRequest : RequestWithLotId
{
    /// <summary>The id of the building in the settings. It is the same for all levels of the building.</summary>
    public string buildingConfigId = "";
}

/// <summary>Collects the income of all buildings in the city.</summary>
public sealed class CollectCityIncomeRequest
{
    public const string PaidByAd = "ad";
    public const string PaidByGems = "hc";

    /// <summary>How the player pays for a bonus on the income: <see cref="PaidByAd" /> or <see cref="PaidByGems" />.
    /// It is null if the player takes the normal income.</summary>
    public string? paidBonus;

    /// <summary>The income that the game showed when the player chose a bonus on it. The price of the bonus depends on this income.</summary>
    public int? shownCoins;
}

/// <summary>Base class for requests about a statue square.</summary>
public class RequestWithStatueSquareId
{
    public string placementBuildingId = "";
}

/// <summary>Puts a statue on a square.</summary>
public sealed class PlaceStatueRequest : RequestWithStatueSquareId
{
    public string statueConfigId = "";
}

/// <summary>Requests another player's city to visit. Without an id, the server chooses the player.</summary>
public sealed class VisitCityRequest
{
    public string? playerId;

    /// <summary>Identifies this bus trip. The client sends the same id until the player arrives in a city, so that the player pays only once.</summary>
    public string? rideId;
}

/// <summary>Repairs a building, or removes trash from a road.</summary>
public sealed class RepairCityDamageRequest
{
    /// <summary>The id of the damaged building, or of the place on the road where the trash lies.</summary>
    public string cityMaintenanceId = "";
}
