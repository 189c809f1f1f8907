namespace Vantor;

/// <summary>Names a building of the player.</summary>
public class BuildingRequest
{
    public string playerBuildingId = "";
}

/// <summary>Asks for something that has a price.</summary>
public sealed class PaidBuildingRequest : BuildingRequest
{
    /// <summary>Hard currency replaces what is missing.</summary>
    public bool boughtHC;

    /// <summary>Coins that the player owes for an auction of which the server has no account yet: they are missing, too.</summary>
    public int owedSC;
}

/// <summary>Shortens the time that a building takes.</summary>
public sealed class HurryUpRequest : BuildingRequest
{
    public bool watchedAd;
}

/// <summary>Buys the steps up to a minor level.</summary>
public sealed class MinorUpgradeRequest : BuildingRequest
{
    public int targetLevel;
}

/// <summary>Brings a building back from the archive.</summary>
public sealed class UnarchiveRequest : BuildingRequest
{
    public string lotConfigId = "";
}

/// <summary>Names a lot of the city.</summary>
public class LotRequest
{
    public string lotConfigId = "";
}

/// <summary>Puts a new building on a lot.</summary>
public sealed class CreateBuildingRequest : LotRequest
{
    /// <summary>The building's path.</summary>
    public string buildingConfigId = "";
}

/// <summary>Collects the whole city's income.</summary>
public sealed class CollectAllRequest
{
    public const string Ad = "ad";
    public const string HC = "hc";

    /// <summary>What makes it more; nothing for the plain income.</summary>
    public string? paidBonus;
}

/// <summary>Names a statue square.</summary>
public class SquareRequest
{
    public string placementBuildingId = "";
}

/// <summary>Puts a statue on a square.</summary>
public sealed class PlaceStatueRequest : SquareRequest
{
    public string statueConfigId = "";
}

/// <summary>Asks for the city of a player, or of anybody.</summary>
public sealed class VisitCityRequest
{
    public string? playerId;

    /// <summary>The same until the player has arrived somewhere: he pays for it once.</summary>
    public string? rideId;
}

/// <summary>Mends one thing.</summary>
public sealed class MaintenanceRequest
{
    /// <summary>A building, or a point of the road.</summary>
    public string cityMaintenanceId = "";
}
