namespace Vantor.RuntimeData;

/// <summary>
/// Adds methods to the player's city that ask the server to change it. They don't change the city themselves: the caller must apply the server's answer.
/// </summary>
public static class CityRequestExtensions
{
    extension(PlayerCityData city)
    {
        public Task<WebResult<ResponsePostBuyLot>> RequestPostBuyLot(string lotConfigId) => CityBuildingRequests.RequestPostBuyLot(lotConfigId);

        public Task<WebResult<ResponsePostRepairBuilding>> PostRepairBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostRepairBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostCreateBuilding>> PostPurchaseBuilding(string configId, string lotID) =>
            CityBuildingRequests.RequestPostPostCreateBuilding(configId, lotID);

        public Task<WebResult<ResponsePostHurryUpBuilding>> PostHurryUpBuilding(string playerBuildingId, bool watchedAd) =>
            CityBuildingRequests.RequestPostHurryUpBuilding(playerBuildingId, watchedAd);

        public Task<WebResult<ResponsePostCompleteBuilding>> PostPostCompleteBuilding(string playerBuildingId, bool boughtHC) =>
            CityBuildingRequests.RequestPostCompleteBuilding(playerBuildingId, boughtHC);

        public Task<WebResult<ResponsePostUpgradeBuilding>> RequestPostUpgradeBuilding(string playerBuildingId, bool boughtHC) =>
            CityBuildingRequests.RequestPostUpgradeBuilding(playerBuildingId, boughtHC);

        public Task<WebResult<ResponsePostMinorUpgradeBuilding>> RequestPostMinorUpgradeBuilding(string playerBuildingId, int minorLevel) =>
            CityBuildingRequests.RequestPostMinorUpgradeBuilding(playerBuildingId, minorLevel);

        public Task<WebResult<ResponsePostCompleteUpgradeBuilding>> RequestPostCompleteUpgradeBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostCompleteUpgradeBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostCollectBuilding>> RequestPostCollectBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostCollectBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostArchiveBuilding>> RequestPostArchiveBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostArchiveBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostUnarchiveBuilding>> RequestPostUnarchiveBuilding(string playerBuildingId, string lotId) =>
            CityBuildingRequests.RequestPostUnarchiveBuilding(playerBuildingId, lotId);

        public Task<WebResult<ResponsePostAddSquareStatueBuilding>> RequestPosAddSquareStatueBuilding(string statueConfigId, string placementBuildingId) =>
            CityBuildingRequests.RequestPostAddSquareStatueBuilding(statueConfigId, placementBuildingId);

        public Task<WebResult<ResponsePostRemoveSquareStatueBuilding>> RequestPosRemoveSquareStatueBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostResponsePostRemoveSquareStatueBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostCollectSquareStatueBuilding>> RequestPostCollectSquareStatueBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostCollectSquareStatueBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostUpgradeStatue>> RequestPostUpgradeSquareStatueBuilding(string playerBuildingId) =>
            CityBuildingRequests.RequestPostUpgradeSquareStatueBuilding(playerBuildingId);

        public Task<WebResult<ResponsePostRepairStatue>> RequestPostRepairStatue(string playerBuildingId) =>
            CityBuildingRequests.RequestPostRepairStatue(playerBuildingId);

        public Task<WebResult<ResponsePostCollectAllBuildings>> RequestPostCollectAllBuildings(bool useAd, bool useHC, int? shownCoins = null) =>
            CityBuildingRequests.RequestPostCollectAllBuildings(useAd, useHC, shownCoins);

        public Task<WebResult<ResponsePostParkingSpotBuy>> RequestPostParkingSpotBuy(string parkingSpotId) =>
            CityParkingSpotRequests.RequestPostParkingSpotBuy(parkingSpotId);

        public Task<WebResult<ResponsePostParkingSpotAddItem>> RequestPostParkingSpotAddItem(string playerItemId, string parkingSpotId) =>
            CityParkingSpotRequests.RequestPostParkingSpotAddItem(playerItemId, parkingSpotId);

        public Task<WebResult<ResponsePostParkingSpotRemoveItem>> RequestPostParkingSpotRemoveItem(string parkingSpotId) =>
            CityParkingSpotRequests.RequestPostParkingSpotRemoveItem(parkingSpotId);
    }

    extension(PlayerCityMaintenanceData maintenance)
    {
        public Task<WebResult<ResponsePostRepairPlayerRoadMaintenance>> RequestPostRepairPlayerRoadMaintenance(string maintenanceId) =>
            CityMaintenanceRequests.RequestPostRepairPlayerRoadMaintenance(maintenanceId);

        public Task<WebResult<ResponsePostRepairVisitRoadMaintenance>> RequestPostRepairVisitRoadMaintenance(string maintenanceId) =>
            CityMaintenanceRequests.RequestPostRepairVisitRoadMaintenance(maintenanceId);

        public Task<WebResult<ResponseGetUpgradeMaintenances>> RequestGetUpdateMaintenances() => CityMaintenanceRequests.RequestGetUpdateMaintenances();
    }
}
