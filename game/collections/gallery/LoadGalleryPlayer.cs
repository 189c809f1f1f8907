namespace Vantor;

/// <summary>Fetches the player's own gallery before its scene opens.</summary>
public class LoadGalleryPlayer : Component, ILoadPage
{
    public async Task Load()
    {
        var preload = GameData.PreloadState;
        preload.LoadBuildingDependencies(BuildingType.GALLERY);
        if (GetBuilding(BuildingType.GALLERY) is not { } building)
            throw new InvalidOperationException("the player has no gallery");
        await GameData.Galleries.LoadPlayerGallery(building, setSelectedPlayerGallery: true, canFail: false);
        preload.SetSuccessfulLoad(EndpointType.GetGallery);
    }

    public static BuildingSaveData? GetBuilding(BuildingType type) =>
        type == BuildingType.NONE ? null : GameData.PlayerCity.GetBuildingSaveData(type);
}
