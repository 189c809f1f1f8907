namespace Vantor;

/// <summary>Closes the gallery building in a visited city if its owner shows nothing there.</summary>
sealed class VisitedCityGalleryPreparation : ICityVisitPreparation
{
    const string GALLERY_BUILDING_ID = "gallery_path";

    public async Task PrepareVisitedCity(VisitCityData visit)
    {
        if (await GalleryRequests.GetOthersGalleryInfo(visit.playerId, canFail: true, isArrival: true) is { isSuccess: true, Result.galleryList.Count: > 0 })
            return;
        visit.playerCity.buildingsData.Find(static building => building.buildingConfigId == GALLERY_BUILDING_ID)?.cityBuildingStatus = BuildingStatus.BROKEN;
    }
}
