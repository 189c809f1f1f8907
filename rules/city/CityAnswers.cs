namespace Vantor.Web;

public class ResponsePostBuyLot : GameResponseBase
{
    public LotSaveData? lotData;
}

/// <summary>Base class for answers that return the new state of one building.</summary>
public abstract class BuildingAnswer : GameResponseBase
{
    public BuildingSaveData? buildingData;
}

public class ResponsePostRepairBuilding : BuildingAnswer;

public class ResponsePostCreateBuilding : BuildingAnswer;

public class ResponsePostUpgradeBuilding : BuildingAnswer;

public class ResponsePostMinorUpgradeBuilding : BuildingAnswer;

public class ResponsePostCompleteUpgradeBuilding : BuildingAnswer;

public class ResponsePostCollectBuilding : BuildingAnswer;

public class ResponsePostCompleteBuilding : BuildingAnswer
{
    /// <summary>True if the player paid hard currency for missing coins or materials.</summary>
    public bool boughtHC;
    public int boughtHcValue;

    /// <summary>The total duration of the construction.</summary>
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

public class ResponsePostUnarchiveBuilding : BuildingAnswer
{
    public List<BuildingSaveData> archivedBuildingsData = [];
}

public class ResponsePostCollectAllBuildings : GameResponseBase
{
    public PlayerCityData playerCity = new();
}

/// <summary>Contains the player's city under the same JSON name as the complete player record.</summary>
public class CityAnswer : GameResponseBase
{
    [JsonPropertyName("currentCity")] public PlayerCityData? playerCity;
}

/// <summary>Base class for answers about a statue square.</summary>
public abstract class StatueSquareAnswer : GameResponseBase
{
    public BuildingSaveData? statueSquareBuilding;
    public SquareStatueSaveData[] statueSquareData = [];
}

public class ResponsePostAddSquareStatueBuilding : StatueSquareAnswer;

public class ResponsePostRemoveSquareStatueBuilding : StatueSquareAnswer;

public class ResponsePostUpgradeStatue : StatueSquareAnswer;

public class ResponsePostCollectSquareStatueBuilding : StatueSquareAnswer;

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
public abstract class MaintenanceAnswer : GameResponseBase
{
    public PlayerCityMaintenanceData playerCityMaintenance = new();
}

public class ResponsePostRepairPlayerRoadMaintenance : MaintenanceAnswer;

public class ResponseGetUpgradeMaintenances : MaintenanceAnswer;

public class ResponsePostRepairVisitRoadMaintenance : GameResponseBase
{
    public ActiveRoadMaintenance[] maintenancePoints = [];
}

/// <summary>Base class for answers that return all of the player's parking spots.</summary>
public abstract class ParkingSpotsAnswer : GameResponseBase
{
    public List<ParkingSpotSaveData> parkingSpotsSaveData = [];
}

public class ResponsePostParkingSpotBuy : ParkingSpotsAnswer;

public class ResponsePostParkingSpotAddItem : ParkingSpotsAnswer;

public class ResponsePostParkingSpotRemoveItem : ParkingSpotsAnswer;
