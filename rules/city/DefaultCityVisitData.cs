namespace Vantor.SettingsData;

/// <summary>The city that the player visits to learn how visits work. It is stored with the game, so the server isn't asked.</summary>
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
