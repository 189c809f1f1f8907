namespace Vantor;

/// <summary>Shows the gallery building in a visited city as broken if the server returns no gallery. The player then can't enter it.</summary>
sealed class VisitedCityGalleryPreparation : ICityVisitPreparation
{
    const string GALLERY_BUILDING_ID = "gallery_path";

    public async Task PrepareVisitedCity(VisitCityData visit)
    {
        if (await GalleryRequests.GetOthersGalleryInfo(visit.playerId, canFail: true, isUncounted: true) is { isSuccess: true, Result.galleryList.Count: > 0 })
            return;
        visit.playerCity.buildingsData.Find(static building => building.buildingConfigId == GALLERY_BUILDING_ID)?.cityBuildingStatus = BuildingStatus.BROKEN;
    }
}
