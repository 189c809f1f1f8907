namespace Vantor.RuntimeData;

/// <summary>The city of another player, and the state of the current visit to it.</summary>
public class VisitCityData
{
    public string username = "";
    public int avatarIndex;
    public string playerId = "";
    public long networth;

    /// <summary>The trash that lies on the roads of the visited city.</summary>
    public ActiveRoadMaintenance[] maintenancePoints = [];
    public PlayerCityData playerCity = new();
    public PlayerSkinsData playerSkins = new();
    public List<CollectionSaveData> collections = [];

    /// <summary>True while the player is visiting another player's city.</summary>
    [JsonIgnore]
    public bool isVisiting;
    [JsonIgnore] public CityVisitOrigin origin = CityVisitOrigin.NONE;

    /// <summary>True if the player has entered the gallery during the visit to this city.</summary>
    [JsonIgnore]
    public bool hasVisitedGallery;
    [JsonIgnore] public DateTime visitStartTime;

    /// <summary>The ids of the players whose cities can be chosen for a visit.</summary>
    [JsonIgnore]
    public List<string> visitPlayerIds = [];

    /// <summary>The ids of the players whose cities were already visited.</summary>
    [JsonIgnore]
    public List<string> alreadyVisitedPlayerIds = [];
}
