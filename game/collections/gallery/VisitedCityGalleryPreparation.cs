namespace Vantor;

/// <summary>Shows the gallery building in a visited city as broken if the server returns no gallery. The player then can't enter it.</summary>
sealed class VisitedCityGalleryPreparation : ICityVisitPreparation
{
    const string GALLERY_BUILDING_ID = "gallery_path";

    public async Task PrepareVisitedCity(VisitCityData visit)
    {
        // this request doesn't count as a visit, because the player only looks at the city
        var result = await GalleryRequests.GetOthersGalleryInfo(visit.playerId, canFail: true, isUncounted: true);
        var hasGallery = result.TryGetResponse(out var response) && response.galleryList is { Count: > 0 };
        if (!hasGallery)
            PreventEnteringGallery(visit.playerCity);
    }

    /// <summary>Shows the gallery building as broken, because the player can't enter a broken building.</summary>
    static void PreventEnteringGallery(PlayerCityData city)
    {
        var galleryBuilding = city.buildingsData.Find(static building => building.buildingConfigId == GALLERY_BUILDING_ID);
        galleryBuilding?.cityBuildingStatus = BuildingStatus.BROKEN;
    }
}
