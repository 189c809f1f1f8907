namespace Vantor.SettingsData;

/// <summary>The city that the player visits to learn how visits work. It replaces the city in the server's answer.
/// Only the trash on its roads comes from that answer.</summary>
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
