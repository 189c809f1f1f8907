namespace Vantor.Web;

/// <summary>Sends requests about lots, buildings, statues and the cities of other players.</summary>
public static class CityBuildingRequests
{
    /// <summary>How often a request to collect income is sent again if its answer is lost. The server still collects the income only once.</summary>
    const int maxCollectRetries = 2;

    public static Task<WebResult<ResponsePostBuyLot>> RequestPostBuyLot(string lotConfigId) =>
        new PostAPIWebRequest(EndpointType.PostUnlockLot) { Body = new RequestWithLotId { lotConfigId = lotConfigId } }.Request<ResponsePostBuyLot>();

    public static Task<WebResult<ResponsePostRepairBuilding>> RequestPostRepairBuilding(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostRepairBuilding) { Body = new RequestWithBuildingId { playerBuildingId = playerBuildingId } }
            .Request<ResponsePostRepairBuilding>();

    /// <param name="buildingConfigId">The id of the new building, such as "pawnshop_path".</param>
    public static Task<WebResult<ResponsePostCreateBuilding>> RequestPostPostCreateBuilding(string buildingConfigId, string lotConfigId) =>
        new PostAPIWebRequest(EndpointType.PostPurchaseBuilding)
        {
            Body = new CreateBuildingRequest { buildingConfigId = buildingConfigId, lotConfigId = lotConfigId },
        }.Request<ResponsePostCreateBuilding>();

    /// <param name="boughtHC">Whether the player pays the missing part of the price with gems.</param>
    public static Task<WebResult<ResponsePostCompleteBuilding>> RequestPostCompleteBuilding(string playerBuildingId, bool boughtHC) =>
        new PostAPIWebRequest(EndpointType.PostCompleteBuilding)
        {
            Body = new CompleteOrUpgradeBuildingRequest { playerBuildingId = playerBuildingId, boughtHC = boughtHC },
        }.Request<ResponsePostCompleteBuilding>();

    public static Task<WebResult<ResponsePostHurryUpBuilding>> RequestPostHurryUpBuilding(string playerBuildingId, bool watchedAd) =>
        new PostAPIWebRequest(EndpointType.PostHurryUpBuilding)
        {
            Body = new HurryUpBuildingRequest { playerBuildingId = playerBuildingId, watchedAd = watchedAd },
        }.Request<ResponsePostHurryUpBuilding>();

    public static Task<WebResult<ResponsePostArchiveBuilding>> RequestPostArchiveBuilding(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostArchiveBuilding) { Body = new RequestWithBuildingId { playerBuildingId = playerBuildingId } }
            .Request<ResponsePostArchiveBuilding>();

    public static Task<WebResult<ResponsePostUnarchiveBuilding>> RequestPostUnarchiveBuilding(string playerBuildingId, string lotConfigId) =>
        new PostAPIWebRequest(EndpointType.PostUnarchiveBuilding)
        {
            Body = new UnarchiveBuildingRequest { playerBuildingId = playerBuildingId, lotConfigId = lotConfigId },
        }.Request<ResponsePostUnarchiveBuilding>();

    /// <param name="boughtHC">Whether the player pays the missing part of the price with gems.</param>
    public static Task<WebResult<ResponsePostUpgradeBuilding>> RequestPostUpgradeBuilding(string playerBuildingId, bool boughtHC) =>
        new PostAPIWebRequest(EndpointType.PostUpgradeBuilding)
        {
            Body = new CompleteOrUpgradeBuildingRequest
            {
                playerBuildingId = playerBuildingId,
                boughtHC = boughtHC,
                owedSC = GameData.Wallet.OwedSC,
            },
            gameUpdateSettings = DelayBalanceUpdates(),
        }.Request<ResponsePostUpgradeBuilding>();

    /// <param name="targetLevel">The minor level that the building should reach, that is, the number of small upgrades within its current level.</param>
    public static Task<WebResult<ResponsePostMinorUpgradeBuilding>> RequestPostMinorUpgradeBuilding(string playerBuildingId, int targetLevel) =>
        new PostAPIWebRequest(EndpointType.PostMinorUpgradeBuilding)
        {
            Body = new UpgradeMinorLevelsRequest { playerBuildingId = playerBuildingId, targetLevel = targetLevel },
            gameUpdateSettings = DelayBalanceUpdates(),
        }.Request<ResponsePostMinorUpgradeBuilding>();

    public static Task<WebResult<ResponsePostCompleteUpgradeBuilding>> RequestPostCompleteUpgradeBuilding(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostCompleteUpgradeBuilding)
        {
            Body = new RequestWithBuildingId { playerBuildingId = playerBuildingId },
            gameUpdateSettings = DelayBalanceUpdates(),
        }.Request<ResponsePostCompleteUpgradeBuilding>();

    /// <summary>
    /// Collects the income of one building. The game has already added the income to the player's wallet, so it ignores the wallet in the server's answer.
    /// </summary>
    public static Task<WebResult<ResponsePostCollectBuilding>> RequestPostCollectBuilding(string playerBuildingId)
    {
        var updatesExceptWallet = new GameUpdateSettings();
        updatesExceptWallet.RemoveGameUpdate(GameUpdateType.Wallet);
        return new PostAPIWebRequest(EndpointType.PostCollectBuilding)
        {
            Body = new RequestWithBuildingId { playerBuildingId = playerBuildingId },
            canFail = true,
            canFailAutoRetriesCount = maxCollectRetries,
            hasLoading = false, // the player can go on while the request is running
            gameUpdateSettings = updatesExceptWallet,
        }.Request<ResponsePostCollectBuilding>();
    }

    /// <summary>Collects the income of all buildings at once. The player can increase it by watching an ad or with gems.</summary>
    /// <param name="useAd">Whether the player has watched an ad for the increase.</param>
    /// <param name="useHC">Whether the player pays for the increase with gems.</param>
    /// <param name="shownCoins">The income that the player saw when choosing the increase. The size of the increase and its price depend on it.</param>
    public static Task<WebResult<ResponsePostCollectAllBuildings>> RequestPostCollectAllBuildings(bool useAd, bool useHC, int? shownCoins = null)
    {
        string? paidBonus = null;
        if (useAd)
            paidBonus = CollectCityIncomeRequest.PaidByAd;
        else if (useHC)
            paidBonus = CollectCityIncomeRequest.PaidByGems;

        return new PostAPIWebRequest(EndpointType.PostBuildingCollectAll)
        {
            Body = new CollectCityIncomeRequest { paidBonus = paidBonus, shownCoins = shownCoins },
        }.Request<ResponsePostCollectAllBuildings>();
    }

    public static Task<WebResult<ResponsePostAddSquareStatueBuilding>> RequestPostAddSquareStatueBuilding(string statueConfigId, string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostAddSquareStatueBuilding)
        {
            Body = new PlaceStatueRequest { statueConfigId = statueConfigId, placementBuildingId = placementBuildingId },
        }.Request<ResponsePostAddSquareStatueBuilding>();

    public static Task<WebResult<ResponsePostRemoveSquareStatueBuilding>> RequestPostResponsePostRemoveSquareStatueBuilding(string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostRemoveSquareStatueBuilding)
        {
            Body = new RequestWithStatueSquareId { placementBuildingId = placementBuildingId },
        }.Request<ResponsePostRemoveSquareStatueBuilding>();

    public static Task<WebResult<ResponsePostUpgradeStatue>> RequestPostUpgradeSquareStatueBuilding(string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostUpgradeSquareStatueBuilding)
        {
            Body = new RequestWithStatueSquareId { placementBuildingId = placementBuildingId },
        }.Request<ResponsePostUpgradeStatue>();

    public static Task<WebResult<ResponsePostCollectSquareStatueBuilding>> RequestPostCollectSquareStatueBuilding(string placementBuildingId) =>
        new PostAPIWebRequest(EndpointType.PostCollectSquareStatueBuilding)
        {
            Body = new RequestWithStatueSquareId { placementBuildingId = placementBuildingId },
            canFail = true,
            canFailAutoRetriesCount = maxCollectRetries,
            hasLoading = false,
        }.Request<ResponsePostCollectSquareStatueBuilding>();

    /// <param name="playerBuildingId">The id of the statue. Each statue is a building with its own id.</param>
    public static Task<WebResult<ResponsePostRepairStatue>> RequestPostRepairStatue(string playerBuildingId) =>
        new PostAPIWebRequest(EndpointType.PosRepairStatueBuilding) { Body = new RequestWithBuildingId { playerBuildingId = playerBuildingId } }
            .Request<ResponsePostRepairStatue>();

    /// <summary>Asks the server for the city of another player. Without a player's id, the server chooses one.</summary>
    public static Task<WebResult<VisitCityResponse>> VisitCity(string? playerId, string? rideId = null) =>
        new PostAPIWebRequest(EndpointType.PostVisitCity)
        {
            Body = new VisitCityRequest { playerId = string.IsNullOrEmpty(playerId) ? null : playerId, rideId = rideId },
            canFail = true,
            canFailAutoRetriesCount = 2,
        }.Request<VisitCityResponse>();

    public static Task<WebResult<VisitPlayerListResponse>> GetVisitPlayerList() =>
        new GetAPIWebRequest(EndpointType.GetVisitPlayerList).Request<VisitPlayerListResponse>();

    /// <summary>Asks the server for the player's wallet, which contains the number of bus tickets.</summary>
    public static Task<WebResult<GameResponseBase>> GetPlayerGameStateFocusedOnTickets() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState) { gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.Wallet).DelayMysteryBoxes() }
            .Request<GameResponseBase>();

    /// <summary>Asks the server for the player's current wallet and city, and for the time.</summary>
    public static Task<WebResult<CityResponse>> GetCity() =>
        new GetAPIWebRequest(EndpointType.GetPlayerGameState)
        {
            canFail = true,
            hasLoading = false,
            gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.ServerTime, GameUpdateType.Wallet).DelayMysteryBoxes(),
        }.Request<CityResponse>();

    /// <summary>
    /// Returns settings that delay the change of the balances on the screen after an upgrade, until the player has seen the upgraded building.
    /// </summary>
    static GameUpdateSettings DelayBalanceUpdates() => new GameUpdateSettings().DelayUpdates(GameUpdateType.Status, GameUpdateType.Wallet);
}
