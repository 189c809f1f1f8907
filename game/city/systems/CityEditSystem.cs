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

    static void HideAllPages() => Send(new TriggerChangePage(CityPages.Transition));

    protected override void OnCreated() => listeners
        .Add<TriggerAddBuilding>(add => AddBuilding(add.buildingConfigId, add.playerBuildingId, add.type))
        .Add<TriggerConfirmEditBuilding>(_ => OnTriggerConfirmBuilding())
        .Add<TriggerCancelBuilding>(_ => CancelBuilding())
        .Add<TriggerCompleteBuilding>(complete => CompleteBuilding(complete.buildingView, complete.boughtHc).Forget())
        .Add<TriggerHurryUpBuildBuilding>(hurry => HurryUp(City.SelectedBuilding?.GetPlayerBuildingId(), hurry.watchedAd).Forget())
        .Add<TriggerHurryUpUpgradeBuilding>(hurry => HurryUp(GameData.UpgradingBuilding.buildingSaveData?.playerBuildingId, hurry.watchedAd).Forget())
        .Add<TriggerRepairBuilding>(repair => RepairBuilding(repair.repairBuilding).Forget())
        .Add<TriggerArchiveDecorationBuilding>(_ => ArchiveDecorationBuilding().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Runs a change to a building. If it fails, stops the building's animation and unlocks the city again.</summary>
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
                CancelPreviewBuild();
                view.StopEditModelFeedback();
                BuildingView.ReturnToCity();
            }
        }
    }

    // --- placing buildings

    public void AddBuilding(string buildingConfigId, string? playerBuildingId, BuildingType type)
    {
        HideAllPages();
        CancelPreviewBuild();
        CreateBuildingView(buildingConfigId, playerBuildingId, type);
    }

    public void CancelPreviewBuild()
    {
        previewBuilding?.Object.Destroy();
        previewBuilding = null;
    }

    void CreateBuildingView(string buildingConfigId, string? playerBuildingId, BuildingType type)
    {
        City.SelectedLot?.SetSelected(false);
        previewBuilding = CityReferences.CreateBuildingView(type, Object);
        previewBuilding.CreatePreviewBuilding(OnEndLoadBuilding, buildingConfigId, playerBuildingId);
    }

    /// <summary>Confirms a building right after its preview has been loaded, because the player has already dropped it on a lot.</summary>
    static void OnEndLoadBuilding(BuildingView view)
    {
        view.DoEndEditModelBuildingFeedback();
        Send(new TriggerConfirmEditBuilding());
    }

    void OnTriggerConfirmBuilding()
    {
        if (previewBuilding is not { } preview)
            return;

        if (City.SelectedLot is not { } lot)
        {
            // builds nothing, because the player has deselected the lot in the meantime
            CancelPreviewBuild();
            return;
        }

        if (GameData.CityAnimation.IsRunning)
            return;

        if (preview.HasSaveData() || CheckArchivedBuilding(preview) || CanBuy(preview))
        {
            PlaceBuilding(preview, lot).Forget();
            return;
        }

        CancelBuilding();
    }

    static bool CanBuy(BuildingView preview) =>
        (FreeFirstHouseRules.IsNextPurchaseFree(preview.GetBuildingType()) || GameData.Wallet.CheckCosts(preview.GetInitialCosts()))
        && preview.CheckRequirements();

    /// <summary>Returns whether the player has a building of this kind in the storage.</summary>
    public static bool CheckArchivedBuilding(BuildingView view) =>
        view.GetBuildingType() is BuildingType.DECORATION or BuildingType.RENT_HOUSE
        && GameData.PlayerCity.CheckHasArchivedDecoration(view.GetSettingBuildingPathId());

    Task PlaceBuilding(BuildingView preview, LotView lot) => RunChange(preview, async () =>
    {
        GameData.CityAnimation.BlockTaps();
        preview.StartEditModelFeedback();
        preview.FocusCityCamera();
        HideAllPages();
        lot.HideAllNotifications();
        var placed = preview.GetPlayerBuildingId() is { Length: > 0 } storedBuildingId
            ? await UnarchiveBuilding(storedBuildingId, lot)
            : await PurchaseBuilding(preview, lot);
        if (placed is null)
            return false;

        previewBuilding = null;
        preview.Object.SetParent(City.BuildingsView.FirstOrDefault()?.Object.Parent ?? Object);
        preview.SetResponseCreateBuilding(placed);
        City.ResetSelectedLot();
        return true;
    });

    static async Task<BuildingSaveData?> PurchaseBuilding(BuildingView preview, LotView lot)
    {
        if (FreeFirstHouseRules.IsNextPurchaseFree(preview.GetBuildingType()))
            FreeFirstHouseRules.FirstHousePurchase.MakeNextUseFree();
        if (await GameData.PlayerCity.PostPurchaseBuilding(preview.GetSettingBuildingPathId(), lot.GetId())
            is not { isSuccess: true, Result.buildingData: { } record })
            return null;

        Send(new TriggerDebitEvent(preview.GetInitialCosts()));
        return record;
    }

    static async Task<BuildingSaveData?> UnarchiveBuilding(string playerBuildingId, LotView lot)
    {
        if (await GameData.PlayerCity.RequestPostUnarchiveBuilding(playerBuildingId, lot.GetId())
            is not { isSuccess: true, Result: { buildingData: { } record } answer })
            return null;

        UpdateArchive(answer.archivedBuildingsData);
        Send(new OnArchivedBuildingsUpdated());
        return record;
    }

    static void UpdateArchive(List<BuildingSaveData> archive) =>
        GameData.PlayerCity.UpdateArchivedDecorationData(GameData.Get<DatabaseBuildingsScriptable>(), archive);

    void CancelBuilding()
    {
        CancelPreviewBuild();
        City.SelectedLot?.SetSelected(true);
        CityPages.OpenPage(CityPages.BuildMenu);
    }

    // --- construction and repair

    void StartAnimation(BuildingView view, PlayAudioData sound)
    {
        Send(new TriggerAudio(sound));
        GameData.CityAnimation.BlockTaps();
        view.StartEditModelFeedback();
        view.FocusModelCamera();
        HideAllPages();
        City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
    }

    Task CompleteBuilding(BuildingView view, bool boughtHc) => RunChange(view, async () =>
    {
        StartAnimation(view, completeBuildingSound);
        if (await GameData.PlayerCity.PostPostCompleteBuilding(view.GetPlayerBuildingId()!, boughtHc)
            is not { isSuccess: true, Result: { buildingData: not null } answer })
            return false;

        view.SetResponseCompleteBuilding(answer);
        Send(new TriggerDebitEvent(view.GetFinalCosts()));
        return true;
    });

    /// <summary>Repairs a ruin. Does nothing for a statue, because the player builds it up by placing items in its collection.</summary>
    Task RepairBuilding(BuildingView view) => view.GetBuildingType() == BuildingType.STATUE ? Task.CompletedTask : RunChange(view, async () =>
    {
        StartAnimation(view, repairBuildingSound);
        if (await GameData.PlayerCity.PostRepairBuilding(view.GetPlayerBuildingId()!) is not { isSuccess: true, Result.buildingData: { } record })
            return false;

        Send(new TriggerDebitEvent(view.GetFinalCosts()));
        view.SetResponseRepairBuilding(record);
        if (record.buildingConfigId == GALLERY)
            PlayerPrefs.SetInt(GALLERY_REPAIRED, 1);
        return true;
    });

    // --- speeding up

    /// <summary>Shortens the construction. Further taps are ignored until the server has answered.</summary>
    Task HurryUp(string? playerBuildingId, bool watchedAd) => hurryUpRunner.RunUnlessBusy(async () =>
    {
        if (string.IsNullOrEmpty(playerBuildingId))
            return;

        var previousStatus = City.CityBuildingStatus;
        City.SetCityBuildingStatus(CityBuildingStatus.WAITING_REQUEST);
        ResponsePostHurryUpBuilding? response;
        try
        {
            response = await GameData.PlayerCity.PostHurryUpBuilding(playerBuildingId, watchedAd) is { isSuccess: true, Result: { } answer } ? answer : null;
        }
        finally
        {
            // resets the city's status, because no other code does so while the player is inside a building
            if (World.IsRunning && City.CityBuildingStatus == CityBuildingStatus.WAITING_REQUEST)
                City.SetCityBuildingStatus(previousStatus);
        }

        if (response is not null)
            SuccessHurryUpBuilding(response);
    });

    static void SuccessHurryUpBuilding(ResponsePostHurryUpBuilding response)
    {
        if (!response.watchedAd)
            Send(new TriggerDebitEvent(new CostData { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.HC }));
        // finds the building by its id, because the player may have left the building's page in the meantime
        City.GetBuildingViewByPlayerBuildingId(response.playerBuildingId)?.SetResponseHurryUpBuilding(response);
        if (GameData.UpgradingBuilding.buildingSaveData is { } upgraded && upgraded.playerBuildingId == response.playerBuildingId)
            upgraded.SetResponseHurryUpBuilding(response, GameData.PlayerCity);
        Send(new OnHurryUpBuilding());
    }

    // --- storage

    Task ArchiveDecorationBuilding()
    {
        if (City.SelectedBuilding is not { } building || !CanArchive(building))
            return Task.CompletedTask;

        return RunChange(building, async () =>
        {
            GameData.CityAnimation.BlockTaps();
            building.StartEditModelFeedback();
            building.FocusCityCamera();
            HideAllPages();
            var result = await GameData.PlayerCity.RequestPostArchiveBuilding(building.GetPlayerBuildingId()!);
            if (!result.TryGetResponse(out var answer))
                return false;

            // removes the building from the city's data before the event below reports the change
            GameData.PlayerCity.RemoveBuildingSaveData(building.GetPlayerBuildingId()!);
            UpdateArchive(answer.archivedBuildingsData);
            await HelperCore.WaitAtLeastOneFrame();
            World.Routines.Start(building.EndDestroyBuildingFeedback(BuildingView.ReturnCameraToCity, BuildingView.ReturnToCity));
            Send(new OnArchivedBuildingsUpdated());
            return true;
        });
    }

    static bool CanArchive(BuildingView building)
    {
        var reason = building.GetBuildingStatus() != BuildingStatus.NORMAL ? "Cannot archive an immovable building"
            : building.GetBuildingType() is not (BuildingType.DECORATION or BuildingType.RENT_HOUSE) ? "Cannot archive a feature building"
            : !building.HasSaveData() ? "Cannot archive a building not yet positioned"
            : null;
        if (reason is not null)
            Log.Warning(reason);
        return reason is null;
    }
}
