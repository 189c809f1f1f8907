namespace Vantor.SettingsData;

/// <summary>The neighbour whom a player visits while he learns how visits work; no server is asked.</summary>
public class DefaultCityVisitData : BaseData
{
    public PlayerCityData playerCity = new();
    public PlayerSkinsData playerSkins = new();
    public GalleryData playerGallery = new();
    public List<CollectionSaveData> collections = [];
    public string username = "";
    public int avatarIndex;
    public string playerId = "";
    public long networth;
}
