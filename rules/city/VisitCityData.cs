namespace Vantor.RuntimeData;

/// <summary>Another player's city, as a visitor sees it, and how far his visit is.</summary>
public class VisitCityData
{
    public string username = "";
    public int avatarIndex;
    public string playerId = "";
    public long networth;

    /// <summary>The trash on the roads.</summary>
    public ActiveRoadMaintenance[] maintenancePoints = [];
    public PlayerCityData playerCity = new();
    public PlayerSkinsData playerSkins = new();
    public List<CollectionSaveData> collections = [];

    /// <summary>The visitor is there.</summary>
    [JsonIgnore] public bool isVisiting;
    [JsonIgnore] public CityVisitOrigin origin = CityVisitOrigin.NONE;

    /// <summary>He has been in the gallery, too.</summary>
    [JsonIgnore] public bool hasVisitedGallery;
    [JsonIgnore] public DateTime visitStartTime;

    /// <summary>Among whom chance chooses, and whom it has chosen already.</summary>
    [JsonIgnore] public List<string> visitPlayerIds = [], alreadyVisitedPlayerIds = [];
}
