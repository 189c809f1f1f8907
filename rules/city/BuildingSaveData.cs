namespace Vantor.RuntimeData;

/// <summary>One building of a player, in the city or in the archive.</summary>
public class BuildingSaveData
{
    public bool immobile;
    public GridCell startGridCellPosition;
    public string defaultBuildingId = "";

    /// <summary>The very building; every operation names it.</summary>
    public string playerBuildingId = "";

    /// <summary>The building's path.</summary>
    public string buildingConfigId = "";
    public int level = -1;
    public int minorLevel = -1;
    public int nwValue;
    public BuildingType buildingType;
    public BuildingStatus cityBuildingStatus;
    public string? lotConfigId;

    /// <summary>The end of the construction, upgrade or cycle that runs.</summary>
    public DateTime? endDateTime;
    public string? parameterBuilding;

    /// <summary>Ads that have hurried what runs.</summary>
    public int hurryUpAds;

    /// <summary>Payments that have hurried what runs.</summary>
    public int hurryUpHC;
    public int hurryUpHcTotalSpent;
    public DateTime? createDateTime;

    /// <summary>Since when income has been gathering.</summary>
    public DateTime? collectDataStartTime;
}
