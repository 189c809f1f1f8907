namespace Vantor;

/// <summary>Fetches the player's own gallery before its scene opens.</summary>
public class LoadGalleryPlayer : Component, ILoadPage
{
    public async Task Load()
    {
        var preload = DataContainers.Get<RuntimePreloadScriptable>().Data;
        preload.LoadBuildingDependencies(BuildingType.GALLERY);
        if (GetBuilding(BuildingType.GALLERY) is not { } building)
            throw new InvalidOperationException("the player has no gallery");
        await DataContainers.Get<RuntimeGalleryScriptable>().Data.LoadPlayerGallery(building, setSelectedPlayerGallery: true, canFail: false);
        preload.SetSuccessfulLoad(EndpointType.GetGallery);
    }

    public static BuildingSaveData? GetBuilding(BuildingType type) =>
        type == BuildingType.NONE ? null : DataContainers.Get<RuntimePlayerCityScriptable>().Data.GetBuildingSaveData(type);
}
