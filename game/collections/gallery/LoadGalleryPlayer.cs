namespace Vantor;

/// <summary>Fetches the player's own gallery before its scene opens.</summary>
public class LoadGalleryPlayer : Component, ILoadPage
{
    public async Task Load()
    {
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.GALLERY);
        var building = GetBuilding(BuildingType.GALLERY) ?? throw new InvalidOperationException("the player has no gallery");
        await GameData.Galleries.LoadPlayerGallery(building, setSelectedPlayerGallery: true, canFail: false);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetGallery);
    }

    /// <summary>Returns a building of this type in the player's own city, or null.</summary>
    public static BuildingSaveData? GetBuilding(BuildingType type) =>
        type == BuildingType.NONE ? null : GameData.PlayerCity.GetBuildingSaveData(type);
}
