namespace Vantor.Web;

public class ResponsePostBuyLot : GameResponseBase
{
    public LotSaveData? lotData;
}

/// <summary>Base class for answers that return the new state of one building.</summary>
public abstract class BuildingResponseBase : GameResponseBase
{
    public BuildingSaveData? buildingData;
}

public class ResponsePostRepairBuilding : BuildingResponseBase;

public class ResponsePostCreateBuilding : BuildingResponseBase;

public class ResponsePostUpgradeBuilding : BuildingResponseBase;

public class ResponsePostMinorUpgradeBuilding : BuildingResponseBase;

public class ResponsePostCompleteUpgradeBuilding : BuildingResponseBase;

public class ResponsePostCollectBuilding : BuildingResponseBase;

public class ResponsePostCompleteBuilding : BuildingResponseBase
{
    /// <summary>True if the player paid hard currency (gems) instead of missing coins or materials.</summary>
    public bool boughtHC;
    public int boughtHcValue;

    /// <summary>The total duration of the construction, in seconds.</summary>
    public int secondsToBuild;
}

public class ResponsePostHurryUpBuilding : GameResponseBase
{
    public string playerBuildingId = "";
    public BuildingType buildingType;
    public bool watchedAd;
    public DateTime? endDateTime;
    public int hurryUpAds;
    public int hurryUpHC;
    public int hurryUpHcTotalSpent;
}

public class ResponsePostArchiveBuilding : GameResponseBase
{
    public List<BuildingSaveData> archivedBuildingsData = [];
}

public class ResponsePostUnarchiveBuilding : BuildingResponseBase
{
    public List<BuildingSaveData> archivedBuildingsData = [];
}

public class ResponsePostCollectAllBuildings : GameResponseBase
{
    public PlayerCityData playerCity = new();
}

/// <summary>An answer that contains the player's city.</summary>
public class CityResponse : GameResponseBase
{
    // PlayerData, the complete record of a player, uses the same JSON name for the city
    [JsonPropertyName("currentCity")] public PlayerCityData? playerCity;
}

/// <summary>Base class for answers about a statue square.</summary>
public abstract class StatueSquareResponseBase : GameResponseBase
{
    public BuildingSaveData? statueSquareBuilding;
    public SquareStatueSaveData[] statueSquareData = [];
}

public class ResponsePostAddSquareStatueBuilding : StatueSquareResponseBase;

public class ResponsePostRemoveSquareStatueBuilding : StatueSquareResponseBase;

public class ResponsePostUpgradeStatue : StatueSquareResponseBase;

public class ResponsePostCollectSquareStatueBuilding : StatueSquareResponseBase;

public class ResponsePostRepairStatue : GameResponseBase
{
    public StatueBuildingSaveData? statueData;
}

public class VisitCityResponse : GameResponseBase
{
    public VisitCityData? cityVisit;
}

public class VisitPlayerListResponse : GameResponseBase
{
    public List<string> userIds = [];
}

/// <summary>Base class for answers that list everything in the city that needs repair.</summary>
public abstract class CityMaintenanceResponseBase : GameResponseBase
{
    public PlayerCityMaintenanceData playerCityMaintenance = new();
}

public class ResponsePostRepairPlayerRoadMaintenance : CityMaintenanceResponseBase;

public class ResponseGetUpgradeMaintenances : CityMaintenanceResponseBase;

public class ResponsePostRepairVisitRoadMaintenance : GameResponseBase
{
    public ActiveRoadMaintenance[] maintenancePoints = [];
}

/// <summary>Base class for answers that return all of the player's parking spots.</summary>
public abstract class ParkingSpotsResponseBase : GameResponseBase
{
    public List<ParkingSpotSaveData> parkingSpotsSaveData = [];
}

public class ResponsePostParkingSpotBuy : ParkingSpotsResponseBase;

public class ResponsePostParkingSpotAddItem : ParkingSpotsResponseBase;

public class ResponsePostParkingSpotRemoveItem : ParkingSpotsResponseBase;
