namespace Vantor;

/// <summary>
/// Handles requests to place, repair, complete and speed up buildings, and to move them into the storage. It starts the building's animation, sends the request
/// and passes the response to the building's view, which ends the animation.
/// </summary>
public sealed class CityEditSystem : Component
{
    const string GALLERY = "gallery_path", GALLERY_REPAIRED = "gallery_migration_notified";

    public PlayAudioData repairBuildingSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };
    public PlayAudioData completeBuildingSound = new() { audioClip = AudioList.BUILDING_UPGRADE };

    readonly Listeners listeners = new();
    readonly SingleTaskRunner hurryUpRunner = new();

    /// <summary>Preview of a new building. It stands on the selected lot until the server has answered or the player cancels.</summary>
    public BuildingView? previewBuilding { get => field.NullIfDestroyed(); set; }

    static RuntimeCityReferencesScriptable CityReferences => GameData.Get<RuntimeCityReferencesScriptable>();

    static CityReferencesData City => CityReferences.Data;

    static void HideAllPages() => HelperCity.HidePagesExceptTopBar();

    protected override void OnCreated() => listeners
        .Add<TriggerAddBuilding>(add => AddBuilding(add.buildingConfigId, add.playerBuildingId, add.type))
        .Add<TriggerConfirmEditBuilding>(_ => OnTriggerConfirmBuilding())
        .Add<TriggerCancelBuilding>(_ => CancelBuilding())
        .Add<TriggerCompleteBuilding>(complete => CompleteBuilding(complete.buildingView, complete.boughtHc).Forget())
        .Add<TriggerHurryUpBuildBuilding>(hurry => HurryUp(City.SelectedBuilding?.GetPlayerBuildingId(), hurry.watchedAd))
        .Add<TriggerHurryUpUpgradeBuilding>(hurry => HurryUp(GameData.UpgradingBuilding.buildingSaveData?.playerBuildingId, hurry.watchedAd))
        .Add<TriggerRepairBuilding>(repair => RepairBuilding(repair.repairBuilding).Forget())
        .Add<TriggerArchiveDecorationBuilding>(_ => ArchiveDecorationBuilding().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Runs a change to a building. If it fails, removes the preview of a new building, stops the animation and unlocks the city again.</summary>
    /// <param name="applyChange">Returns whether the change was successful.</param>
    async Task RunChange(BuildingView view, Func<Task<bool>> applyChange)
    {
        var hasSucceeded = false;
        try
        {
            hasSucceeded = await applyChange();
        }
        finally
        {
            if (!hasSucceeded && World.IsRunning)
            {
                RemovePreview();
                view.StopWaitingEffects();
                BuildingView.ReturnToCity();
            }
        }
    }

    // --- placing buildings

    public void AddBuilding(string buildingConfigId, string? playerBuildingId, BuildingType type)
    {
        HideAllPages();
        RemovePreview();
        CreateBuildingView(buildingConfigId, playerBuildingId, type);
    }

    void RemovePreview() => CancelPreviewBuild();

    public void CancelPreviewBuild()
    {
        previewBuilding?.Object.Destroy();
        previewBuilding = null;
    }

    void CreateBuildingView(string buildingConfigId, string? playerBuildingId, BuildingType type)
    {
        City.SelectedLot?.SetSelected(false);
        previewBuilding = CityReferences.CreateBuildingView(type, Object);
        previewBuilding.HideUntilPlaced();
        previewBuilding.CreatePreviewBuilding(OnEndLoadBuilding, buildingConfigId, playerBuildingId);
    }

    /// <summary>Confirms a building right after its preview has been loaded, because the player has already dropped it on a lot.</summary>
    static void OnEndLoadBuilding(BuildingView view)
    {
        view.DoEndEditModelBuildingFeedback();
        Send(new TriggerConfirmEditBuilding());
    }

    /// <summary>Places the previewed building on the selected lot. If the player can't buy it, returns to the build menu.</summary>
    void OnTriggerConfirmBuilding()
    {
        if (previewBuilding is not { } preview)
            return;

        // the player may have deselected the lot in the meantime
        if (City.SelectedLot is not { } lot)
        {
            RemovePreview();
            return;
        }

        if (GameData.CityAnimation.IsRunning)
            return;

        if (IsAlreadyPaid(preview) || CanBuy(preview))
            PlaceBuilding(preview, lot).Forget();
        else
            ReturnToBuildMenu();
    }

    /// <summary>Returns whether the player places a building from the storage, which was paid for when it was new.</summary>
    public static bool IsAlreadyPaid(BuildingView preview) => preview.HasSaveData() || CheckArchivedBuilding(preview);

    static bool CanBuy(BuildingView preview)
    {
        var isFree = FreeFirstHouseRules.IsNextPurchaseFree(preview.GetBuildingType());
        var canPay = isFree || GameData.Wallet.CheckCosts(preview.GetInitialCosts());
        return canPay && preview.CheckRequirements();
    }

    /// <summary>Returns whether the player has a building of this kind in the storage.</summary>
    public static bool CheckArchivedBuilding(BuildingView view) =>
        view.GetBuildingType() is BuildingType.DECORATION or BuildingType.RENT_HOUSE
        && GameData.PlayerCity.CheckHasArchivedDecoration(view.GetSettingBuildingPathId());

    Task PlaceBuilding(BuildingView preview, LotView lot) => RunChange(preview, async () =>
    {
        StartLotAnimation(preview);
        preview.LetNextRewardsAppearAfterDust();
        lot.HideAllNotifications();

        // only a building from the storage has an id already
        var storedBuildingId = preview.GetPlayerBuildingId();
        var placedBuilding = string.IsNullOrEmpty(storedBuildingId)
            ? await PurchaseBuilding(preview, lot)
            : await UnarchiveBuilding(storedBuildingId, lot);
        if (placedBuilding is null)
            return false;

        TurnPreviewIntoBuilding(preview, placedBuilding);
        City.ResetSelectedLot();
        return true;
    });

    /// <summary>Starts the animation of a lot on which a building appears or disappears.</summary>
    static void StartLotAnimation(BuildingView view)
    {
        GameData.CityAnimation.BlockTaps();
        view.StartWaitingEffects();
        HideAllPages();

        // the camera stays close until the animation ends, so that the player sees the change
        view.FocusCityCamera();
    }

    void TurnPreviewIntoBuilding(BuildingView preview, BuildingSaveData placedBuilding)
    {
        previewBuilding = null;
        var buildingParent = City.BuildingsView.FirstOrDefault()?.Object.Parent;
        preview.Object.SetParent(buildingParent ?? Object);
        preview.SetResponseCreateBuilding(placedBuilding);
    }

    /// <summary>Buys a new building. Returns null if the request failed.</summary>
    static async Task<BuildingSaveData?> PurchaseBuilding(BuildingView preview, LotView lot)
    {
        var isFree = FreeFirstHouseRules.IsNextPurchaseFree(preview.GetBuildingType());
        if (isFree)
            MakeNextPurchaseRequestFree();

        var result = await GameData.PlayerCity.PostPurchaseBuilding(preview.GetSettingBuildingPathId(), lot.GetId());
        if (!result.TryGetBuilding(out var building))
            return null;

        ReportRegularPrice(preview.GetInitialCosts());
        return building;
    }

    /// <summary>Adds a header to the next purchase request, which tells the server that the player doesn't pay for the house.</summary>
    static void MakeNextPurchaseRequestFree() => FreeFirstHouseRules.FirstHousePurchase.MakeNextUseFree();

    /// <summary>Reports the price of a change that the server has made. The event takes no money, and also contains the price if the change was free.</summary>
    static void ReportRegularPrice(CostData[] price) => Send(new TriggerDebitEvent(price));

    /// <summary>Takes a building out of the storage. Returns null if the request failed.</summary>
    static async Task<BuildingSaveData?> UnarchiveBuilding(string playerBuildingId, LotView lot)
    {
        var result = await GameData.PlayerCity.RequestPostUnarchiveBuilding(playerBuildingId, lot.GetId());
        if (!result.TryGetBuilding(out var building))
            return null;

        UpdateArchive(result.Result!.archivedBuildingsData);
        Send(new OnArchivedBuildingsUpdated());
        return building;
    }

    static void UpdateArchive(List<BuildingSaveData> archive) =>
        GameData.PlayerCity.UpdateArchivedDecorationData(GameData.Get<DatabaseBuildingsScriptable>(), archive);

    void ReturnToBuildMenu() => CancelBuilding();

    /// <summary>Removes the preview and returns to the build menu. The lot stays selected.</summary>
    void CancelBuilding()
    {
        RemovePreview();
        City.SelectedLot?.SetSelected(true);
        CityPages.OpenPage(CityPages.BuildMenu);
    }

    // --- construction and repair

    /// <summary>Starts the animation of a construction or repair. The city ignores taps until it ends.</summary>
    void StartAnimation(BuildingView view, PlayAudioData sound)
    {
        Send(new TriggerAudio(sound));
        GameData.CityAnimation.BlockTaps();
        view.StartWaitingEffects();
        HideAllPages();

        // the page about the building has already moved the camera closer, so it now only moves sideways
        view.FocusCityCamera();
        City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
    }

    /// <summary>Completes a construction whose time is over.</summary>
    /// <param name="boughtHc">True if the player pays gems for the materials that are missing.</param>
    Task CompleteBuilding(BuildingView view, bool boughtHc) => RunChange(view, async () =>
    {
        StartAnimation(view, completeBuildingSound);
        var result = await GameData.PlayerCity.PostPostCompleteBuilding(view.GetPlayerBuildingId()!, boughtHc);
        if (!result.TryGetBuilding(out _))
            return false;

        view.SetResponseCompleteBuilding(result.Result!);
        ReportRegularPrice(view.GetFinalCosts());
        return true;
    });

    /// <summary>Repairs a ruin. Does nothing for a statue, because the player builds it up by placing items in its collection.</summary>
    async Task RepairBuilding(BuildingView view)
    {
        if (view.GetBuildingType() != BuildingType.STATUE)
            await RunChange(view, () => RepairRuin(view));
    }

    /// <summary>Repairs a ruin. Returns false if the request failed.</summary>
    async Task<bool> RepairRuin(BuildingView view)
    {
        StartAnimation(view, repairBuildingSound);
        var result = await GameData.PlayerCity.PostRepairBuilding(view.GetPlayerBuildingId()!);
        if (!result.TryGetBuilding(out var building))
            return false;

        ReportRegularPrice(view.GetFinalCosts());
        view.SetResponseRepairBuilding(building);

        // stores on this device that the gallery has been repaired
        if (building.buildingConfigId == GALLERY)
            PlayerPrefs.SetInt(GALLERY_REPAIRED, 1);
        return true;
    }

    // --- speeding up

    /// <summary>Shortens a construction or an upgrade. Further taps are ignored until the server has answered.</summary>
    /// <param name="watchedAd">True if the player has watched an ad for it; false to pay with gems.</param>
    void HurryUp(string? playerBuildingId, bool watchedAd)
    {
        if (!string.IsNullOrEmpty(playerBuildingId))
            hurryUpRunner.RunUnlessBusy(() => SendHurryUp(playerBuildingId, watchedAd)).Forget();
    }

    /// <summary>Asks the server to shorten the construction. The city's status shows meanwhile that a request is running.</summary>
    static async Task SendHurryUp(string playerBuildingId, bool watchedAd)
    {
        var previousStatus = City.CityBuildingStatus;
        City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        WebResult<ResponsePostHurryUpBuilding> result;
        try
        {
            result = await GameData.PlayerCity.PostHurryUpBuilding(playerBuildingId, watchedAd);
        }
        finally
        {
            // nothing else ends this status while the player is inside a building
            if (World.IsRunning && City.CityBuildingStatus == CityBuildingStatus.WAITING_REQUEST)
                City.SetCityBuildingStatus(previousStatus);
        }

        if (result.TryGetResponse(out var response))
            SuccessHurryUpBuilding(response);
    }

    /// <summary>Reports the payment, and shows the new remaining time at the building and on the open pages.</summary>
    static void SuccessHurryUpBuilding(ResponsePostHurryUpBuilding response)
    {
        if (!response.watchedAd)
            ReportGemPayment();
        City.GetBuildingViewByPlayerBuildingId(response.playerBuildingId)?.SetResponseHurryUpBuilding(response);

        // the page for upgrades has its own reference to the building's data
        var upgradingBuilding = GameData.UpgradingBuilding.buildingSaveData;
        if (upgradingBuilding?.playerBuildingId == response.playerBuildingId)
            upgradingBuilding.SetResponseHurryUpBuilding(response, GameData.PlayerCity);
        Send(new OnHurryUpBuilding());
    }

    /// <summary>Reports that the player has paid gems. The event names only the currency, not the amount.</summary>
    static void ReportGemPayment() =>
        Send(new TriggerDebitEvent(new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC }));

    // --- storage

    /// <summary>Moves the selected building into the storage.</summary>
    async Task ArchiveDecorationBuilding()
    {
        if (City.SelectedBuilding is { } building && CanArchive(building))
            await RunChange(building, () => ArchiveBuilding(building));
    }

    /// <summary>Moves a building into the storage. Returns false if the request failed.</summary>
    async Task<bool> ArchiveBuilding(BuildingView building)
    {
        StartLotAnimation(building);
        var result = await GameData.PlayerCity.RequestPostArchiveBuilding(building.GetPlayerBuildingId()!);
        if (!result.TryGetResponse(out var response))
            return false;

        // moves the building's record from the city to the storage
        GameData.PlayerCity.RemoveBuildingSaveData(building.GetPlayerBuildingId()!);
        UpdateArchive(response.archivedBuildingsData);
        await HelperCore.WaitAtLeastOneFrame();

        // one frame later, the building disappears from its lot
        RemoveFromLot(building);
        Send(new OnArchivedBuildingsUpdated());
        return true;
    }

    /// <summary>Lets a building disappear from its lot. The camera then returns to the city, and a moment later the player can use the city again.</summary>
    void RemoveFromLot(BuildingView building)
    {
        var removal = building.EndDestroyBuildingFeedback(endFeedback: BuildingView.ReturnCameraToCity, afterFeedback: BuildingView.ReturnToCity);
        World.Routines.Start(removal);
    }

    /// <summary>Returns whether a building can be moved into the storage. If not, logs the reason.</summary>
    static bool CanArchive(BuildingView building)
    {
        var obstacle = FindArchiveObstacle(building);
        if (obstacle is not null)
            Log.Warning(obstacle);
        return obstacle is null;
    }

    /// <summary>Returns the reason why a building can't be moved into the storage; null if it can.</summary>
    static string? FindArchiveObstacle(BuildingView building)
    {
        if (building.GetBuildingStatus() != BuildingStatus.NORMAL)
            return "Cannot archive an immovable building";
        if (building.GetBuildingType() is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE))
            return "Cannot archive a feature building";
        if (!building.HasSaveData())
            return "Cannot archive a building not yet positioned";
        return null;
    }
}
