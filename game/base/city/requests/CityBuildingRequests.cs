namespace Vantor.Web;

/// <summary>Sends requests about lots, buildings and statues, and about the cities of other players.</summary>
public static class CityBuildingRequests
{
    /// <summary>How often a request is repeated if its answer is lost. A repeated request returns the answer of the first one, if that was processed.</summary>
    const int collectRepeats = 2;

    public static Task<WebResult<ResponsePostBuyLot>> RequestPostBuyLot(string lotConfigId) =>
        new PostAPIWebRequest(EndpointType.PostUnlockLot) { Body = new LotRequest { lotConfigId = lotConfigId } }.Request<ResponsePostBuyLot>();

    public static Task<WebResult<ResponsePostRepairBuilding>> RequestPostRepairBuilding(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostRepairBuilding) { Body = new BuildingRequest { playerBuildingId = playerBuildingId } }
            .Request<ResponsePostRepairBuilding>();

    /// <param name="buildingConfigId">The id of the building path.</param>
    public static Task<WebResult<ResponsePostCreateBuilding>> RequestPostPostCreateBuilding(string buildingConfigId, string lotConfigId) =>
        new PostAPIWebRequest(EndpointType.PostPurchaseBuilding)
        {
            Body = new CreateBuildingRequest { buildingConfigId = buildingConfigId, lotConfigId = lotConfigId },
        }
            .Request<ResponsePostCreateBuilding>();

    /// <param name="boughtHC">Whether hard currency replaces the missing part of the price.</param>
    public static Task<WebResult<ResponsePostCompleteBuilding>> RequestPostCompleteBuilding(string playerBuildingId, bool boughtHC) =>
        new PostAPIWebRequest(EndpointType.PostCompleteBuilding) { Body = new PaidBuildingRequest { playerBuildingId = playerBuildingId, boughtHC = boughtHC } }
            .Request<ResponsePostCompleteBuilding>();

    public static Task<WebResult<ResponsePostHurryUpBuilding>> RequestPostHurryUpBuilding(string playerBuildingId, bool watchedAd) =>
        new PostAPIWebRequest(EndpointType.PostHurryUpBuilding) { Body = new HurryUpRequest { playerBuildingId = playerBuildingId, watchedAd = watchedAd } }
            .Request<ResponsePostHurryUpBuilding>();

    public static Task<WebResult<ResponsePostArchiveBuilding>> RequestPostArchiveBuilding(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostArchiveBuilding) { Body = new BuildingRequest { playerBuildingId = playerBuildingId } }
            .Request<ResponsePostArchiveBuilding>();

    public static Task<WebResult<ResponsePostUnarchiveBuilding>> RequestPostUnarchiveBuilding(string playerBuildingId, string lotConfigId) =>
        new PostAPIWebRequest(EndpointType.PostUnarchiveBuilding)
        {
            Body = new UnarchiveRequest { playerBuildingId = playerBuildingId, lotConfigId = lotConfigId },
        }
            .Request<ResponsePostUnarchiveBuilding>();

    /// <param name="boughtHC">Whether hard currency replaces the missing part of the price.</param>
    public static Task<WebResult<ResponsePostUpgradeBuilding>> RequestPostUpgradeBuilding(string playerBuildingId, bool boughtHC) =>
        new PostAPIWebRequest(EndpointType.PostUpgradeBuilding)
        {
            Body = new PaidBuildingRequest
            {
                playerBuildingId = playerBuildingId,
                boughtHC = boughtHC,
                owedSC = DataContainers.Get<RuntimePlayerWalletScriptable>().Data.OwedSC,
            },
            gameUpdateSettings = GainsLater(),
        }.Request<ResponsePostUpgradeBuilding>();

    /// <param name="targetLevel">The minor level to reach, not the number of steps.</param>
    public static Task<WebResult<ResponsePostMinorUpgradeBuilding>> RequestPostMinorUpgradeBuilding(string playerBuildingId, int targetLevel) =>
        new PostAPIWebRequest(EndpointType.PostMinorUpgradeBuilding)
        {
            Body = new MinorUpgradeRequest { playerBuildingId = playerBuildingId, targetLevel = targetLevel },
            gameUpdateSettings = GainsLater(),
        }.Request<ResponsePostMinorUpgradeBuilding>();

    public static Task<WebResult<ResponsePostCompleteUpgradeBuilding>> RequestPostCompleteUpgradeBuilding(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostCompleteUpgradeBuilding)
        {
            Body = new BuildingRequest { playerBuildingId = playerBuildingId },
            gameUpdateSettings = GainsLater(),
        }.Request<ResponsePostCompleteUpgradeBuilding>();

    /// <summary>Collects the income of a building. The wallet in the answer is ignored, because the building has already added the income.</summary>
    public static Task<WebResult<ResponsePostCollectBuilding>> RequestPostCollectBuilding(string playerBuildingId)
    {
        var updates = new GameUpdateSettings();
        updates.RemoveGameUpdate(GameUpdateType.Wallet);
        return new PostAPIWebRequest(EndpointType.PostCollectBuilding)
        {
            Body = new BuildingRequest { playerBuildingId = playerBuildingId },
            canFail = true,
            canFailAutoRetriesCount = collectRepeats,
            hasLoading = false,
            gameUpdateSettings = updates,
        }.Request<ResponsePostCollectBuilding>();
    }

    /// <summary>Collects the income of the whole city. An ad or hard currency increases the amount.</summary>
    public static Task<WebResult<ResponsePostCollectAllBuildings>> RequestPostCollectAllBuildings(bool useAd, bool useHC, int? shownCoins = null) =>
        new PostAPIWebRequest(EndpointType.PostBuildingCollectAll)
        {
            Body = new CollectAllRequest { paidBonus = useAd ? CollectAllRequest.Ad : useHC ? CollectAllRequest.HC : null, shownCoins = shownCoins },
        }
            .Request<ResponsePostCollectAllBuildings>();

    public static Task<WebResult<ResponsePostAddSquareStatueBuilding>> RequestPostAddSquareStatueBuilding(string statueConfigId, string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostAddSquareStatueBuilding)
        {
            Body = new PlaceStatueRequest { statueConfigId = statueConfigId, placementBuildingId = placementBuildingId },
        }
            .Request<ResponsePostAddSquareStatueBuilding>();

    public static Task<WebResult<ResponsePostRemoveSquareStatueBuilding>> RequestPostResponsePostRemoveSquareStatueBuilding(string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostRemoveSquareStatueBuilding) { Body = new StatueSquareRequest { placementBuildingId = placementBuildingId } }
            .Request<ResponsePostRemoveSquareStatueBuilding>();

    public static Task<WebResult<ResponsePostUpgradeStatue>> RequestPostUpgradeSquareStatueBuilding(string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostUpgradeSquareStatueBuilding) { Body = new StatueSquareRequest { placementBuildingId = placementBuildingId } }
            .Request<ResponsePostUpgradeStatue>();

    public static Task<WebResult<ResponsePostCollectSquareStatueBuilding>> RequestPostCollectSquareStatueBuilding(string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostCollectSquareStatueBuilding)
        {
            Body = new StatueSquareRequest { placementBuildingId = placementBuildingId },
            canFail = true,
            canFailAutoRetriesCount = collectRepeats,
            hasLoading = false,
        }.Request<ResponsePostCollectSquareStatueBuilding>();

    /// <param name="playerBuildingId">The id of the statue, which is a building of its own.</param>
    public static Task<WebResult<ResponsePostRepairStatue>> RequestPostRepairStatue(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PosRepairStatueBuilding) { Body = new BuildingRequest { playerBuildingId = playerBuildingId } }
            .Request<ResponsePostRepairStatue>();

    /// <summary>Requests the city of another player. If the id is null or empty, the server chooses a player.</summary>
    public static Task<WebResult<VisitCityResponse>> VisitCity(string? playerId, string? rideId = null) =>
        new PostAPIWebRequest(EndpointType.PostVisitCity)
        {
            Body = new VisitCityRequest { playerId = string.IsNullOrEmpty(playerId) ? null : playerId, rideId = rideId },
            canFail = true,
            canFailAutoRetriesCount = 2,
        }.Request<VisitCityResponse>();

    public static Task<WebResult<VisitPlayerListResponse>> GetVisitPlayerList() =>
        new GetAPIWebRequest(EndpointType.GetVisitPlayerList).Request<VisitPlayerListResponse>();

    /// <summary>Updates only the wallet, to find out whether the player has new bus tickets.</summary>
    public static Task<WebResult<GameResponseBase>> GetPlayerGameStateFocusedOnTickets() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState) { gameUpdateSettings = GameUpdateSettings.Only(GameUpdateType.Wallet).DelayMysteryBoxes() }
            .Request<GameResponseBase>();

    /// <summary>Requests the current wallet and city of the player.</summary>
    public static Task<WebResult<CityResponse>> GetCity() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState)
        {
            canFail = true,
            hasLoading = false,
            gameUpdateSettings = GameUpdateSettings.Only(GameUpdateType.Wallet).DelayMysteryBoxes(),
        }.Request<CityResponse>();

    /// <summary>Returns settings that hold back the costs and rewards of an upgrade until the building has changed its look.</summary>
    static GameUpdateSettings GainsLater() => new GameUpdateSettings().Delay(GameUpdateType.Status, GameUpdateType.Wallet);
}
