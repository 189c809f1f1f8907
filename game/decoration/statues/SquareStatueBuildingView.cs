namespace Vantor;

/// <summary>A statue square: a place in the city for one statue, which earns net worth there.</summary>
public class SquareStatueBuildingView : BuildingView, IStatueSquare
{
    const float ClothFallSeconds = 0.22f, ClothRiseSeconds = 0.4f, ClothStartHeight = 9;

    SceneObject? statuePosition;
    StatueSquareAnimator? squareAnimator;
    Routine? unveilRoutine;

    /// <summary>The callback to call when the next statue is loaded. It is stored here only while a cloth falls over the square; otherwise null.</summary>
    Action<SquareStatueModelComponent?>? pendingCallback;
    int loadCount;

    /// <summary>The statue that is placed here; null for none.</summary>
    public SquareStatueSaveData? squareStatueSaveData { get; private set; }

    /// <summary>The statue model that stands here now. It may be a preview.</summary>
    public SquareStatueModelComponent? squareStatueModel { get; private set; }

    /// <summary>The id of the statue that is shown or being loaded. Empty for none.</summary>
    public string loadingStatueId { get; private set; } = "";

    public bool IsEmpty => loadingStatueId.Length == 0;

    static SettingsSquareStatueData SquareSettings => GameData.Get<SettingsSquareStatueScriptable>().Data;

    static DatabaseStatueBuildingsScriptable StatueDatabase => GameData.Get<DatabaseStatueBuildingsScriptable>();

    string SquareId => GetPlayerBuildingId() ?? "";

    public SquareStatueSaveData? GetAppliedStatue() => squareStatueSaveData;

    public override void SetSaveBuilding(string playerBuildingId)
    {
        base.SetSaveBuilding(playerBuildingId);
        ReadPlacedStatue();
    }

    /// <summary>Reads from the player's record which statue stands on this square.</summary>
    void ReadPlacedStatue() =>
        squareStatueSaveData = GameData.PlayerCity.GetSquareStatueBuildingByPlacementId(SquareId) is { statueConfigId.Length: > 0 } statue
            ? statue : null;

    // --- the model

    protected override void LoadedModelBuilding(SceneObject instantiatedBuilding)
    {
        base.LoadedModelBuilding(instantiatedBuilding);
        squareStatueModel = null;
        squareAnimator = null;
        loadingStatueId = "";
        if (GetBuildingStatus() is not (BuildingStatus.NORMAL or BuildingStatus.MAINTENANCE) || modelComponent.NullIfDestroyed() is not { } model)
            return;

        statuePosition = new SceneObject("statue", model.buildingModel)
        {
            LocalPosition = model.buildingModel.Get<ModelView>()?.Model.FindPoint("statue")?.ToPart.Translation ?? default,
        };
        squareAnimator = model.buildingModel.Add<StatueSquareAnimator>(animator => animator.buildingView = this);
        if (squareStatueSaveData is { } statue)
            LoadStatueModel(statue.statueConfigId, null).Forget();
    }

    protected override void SetMaintenanceMaterial()
    {
        base.SetMaintenanceMaterial();
        squareStatueModel.NullIfDestroyed()?.SetMaintenanceMaterial();
    }

    protected override void SetNormalMaterial()
    {
        base.SetNormalMaterial();
        squareStatueModel.NullIfDestroyed()?.ReturnToNormalMaterial();
    }

    public void ResetAdressableCustomizableModel()
    {
        squareStatueModel.NullIfDestroyed()?.Object.Destroy();
        squareStatueModel = null;
        squareAnimator?.RemovePigeon();
    }

    /// <summary>Loads the model of a statue and shows it on the square. An empty id only removes the current statue.</summary>
    async Task LoadStatueModel(string statueId, Action<SquareStatueModelComponent?>? callback)
    {
        var loadNumber = ++loadCount;
        SquareStatueModelComponent? statue = null;
        try
        {
            loadingStatueId = statueId;
            if (statuePosition.NullIfDestroyed() is not { } parent)
                return;

            var model = statueId.Length == 0 ? null : await HelperCity.LoadModelAndAwait(statueId, parent);
            if (IsDestroyed || parent.IsDestroyed || loadNumber != loadCount)
            {
                model?.Destroy();
                return;
            }

            ResetAdressableCustomizableModel();
            squareStatueModel = statue = model?.Get<SquareStatueModelComponent>();
            if (statue is null)
                return;

            var statueType = StatueDatabase.GetEntryById(statueId)?.Data.statueType ?? CollectionType.NORMAL;
            statue.SetLoadedVisual(statueType, GameData.PlayerCity.GetSquareStatueBuildingByPlacementIdAndStatueId(SquareId, statueId)?.level
                ?? GameData.Collections.GetCollectionTimesCompleted(statueId));
            if (GetBuildingStatus() == BuildingStatus.MAINTENANCE)
                statue.SetMaintenanceMaterial();
        }
        finally
        {
            callback?.Invoke(statue);
        }
    }

    /// <summary>Previews a statue. A cloth falls over the statue square, and the statue appears when the cloth is pulled away.</summary>
    public void EditSquareStatue(string? statueId, Action<SquareStatueModelComponent?>? callback)
    {
        unveilRoutine?.Stop();
        var replacedCallback = pendingCallback;
        pendingCallback = null;
        replacedCallback?.Invoke(null);
        if (string.IsNullOrEmpty(statueId) || statuePosition.NullIfDestroyed() is null)
            LoadStatueModel(statueId ?? "", callback).Forget();
        else
        {
            pendingCallback = callback;
            unveilRoutine = StartRoutine(UnveilStatue(statueId));
        }
    }

    IEnumerator UnveilStatue(string statueId)
    {
        HelperCore.TriggerAudio("statue_cloth");
        var cloth = new SceneObject("cloth", statuePosition!) { LocalPosition = new(0, ClothStartHeight, 0), LocalScale = new(1.15f) };
        try
        {
            cloth.Add<ModelView>(static view => (view.ModelName, view.MovesConstantly) = ("statue_cloth", true));
            yield return cloth.TweenLocalPosition(new(0, 0.3f, 0), ClothFallSeconds, Ease.QuadIn);
            var callback = pendingCallback;
            pendingCallback = null;
            LoadStatueModel(statueId, callback).Forget();
            yield return null;
            yield return new WaitWhile(() => loadingStatueId == statueId
                && squareStatueModel.NullIfDestroyed() is null && statuePosition.NullIfDestroyed() is not null);
            cloth.TweenScale(new(0.5f, 1.2f, 0.5f), ClothRiseSeconds, Ease.QuadIn);
            yield return cloth.TweenLocalPosition(new(0, ClothStartHeight, 0), ClothRiseSeconds, Ease.QuadIn);
        }
        finally
        {
            // also removes the cloth if the player leaves the city before the cloth has risen, because this stops the routine
            cloth.Destroy();
        }
    }

    // --- taps

    public override bool CanCollect() =>
        !GameData.Player.isVisitingCity && squareStatueSaveData is not null && buildingSaveData?.CheckCanCollectStatue() == true;

    public override void OnTapBuilding()
    {
        if (doingPreCollect && !GameData.City.enterBuildingDirectly)
            return;

        if (GameData.Player.isVisitingCity)
        {
            DoVisitAction();
            return;
        }

        switch (GetBuildingStatus())
        {
            case BuildingStatus.BROKEN:
                Select();
                DoBrokenAction();
                break;
            case BuildingStatus.BUILDING:
                Select();
                DoBuildingAction();
                break;
            case BuildingStatus.NORMAL:
                DoNormalAction();
                break;
            case BuildingStatus.MAINTENANCE:
                DoMaintenanceAction();
                break;
        }

        DoTapFeedback();
    }

    public override void EnterDirectly()
    {
        Select();
        Send(new TriggerChangePage(GetBuildingPage()));
    }

    protected override void DoNormalAction()
    {
        if (modelComponent.NullIfDestroyed() is null)
            return;

        if (CanCollect() && !GameData.City.enterBuildingDirectly)
        {
            DoCollect();
            return;
        }

        EnterDirectly();
    }

    protected override void DoMaintenanceAction() => DoNormalAction();

    // --- answers

    /// <summary>Lets the earned net worth fly from the top of this square's statue to the player's balance.</summary>
    public override void DoPreCollectBuilding()
    {
        Send(new TriggerRewardStartPosition(Object.Position + new Vector3(0, squareStatueModel.NullIfDestroyed()?.TopHeight ?? 4, 0)));
        DoEndEditModelBuildingFeedback();
        base.DoPreCollectBuilding();
    }

    void ApplyResponse(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        GameData.PlayerCity.UpdateSquareStatueBuilding(statues, StatueDatabase, SquareId);
        ReadPlacedStatue();
        ApplyServerData(square);
        GameData.PlayerCity.UpdateBuilding(square);
    }

    public void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        var secondsLate = buildingSaveData?.endDateTime is { } end ? (GameTimeController.GetServerCurrentTime() - end).TotalSeconds : 0;
        Send(new OnSquareStatueCollect(secondsLate + SquareSettings.timeToGenerateMins / 60f));
        ApplyResponse(square, statues);
        doingPreCollect = false;
        uIBuildingView?.ForceSetState();
    }

    public override void ApplyCityIncome(BuildingSaveData record, PlayerCityData city) =>
        SetResponseCollectBuilding(record, city.GetSquareStatueBuildingByPlacementId(record.playerBuildingId) is { } statue ? [statue] : []);

    public void SetResponseUpgradeStatue(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        ApplyResponse(square, statues);
        if (squareStatueSaveData is { } statue)
        {
            HelperCore.TriggerAudio("statue_recast", 1 + (int)statue.GetStatueLevel() * 0.12f);
            squareStatueModel.NullIfDestroyed()?.AnimateUpgrade(statue.GetStatueLevel());
        }

        DoEndEditModelBuildingFeedback();
        uIBuildingView?.ForceSetState();
        GameData.CityAnimation.AllowTaps();
        Send(new OnUpgradeSquareStatueBuilding(square, 0));
    }

    /// <summary>Keeps the previewed statue on the square, because the server has stored it.</summary>
    public void SetResponseAddBuilding(BuildingSaveData square, SquareStatueSaveData[] statues, bool wasOtherStatueApplied)
    {
        ApplyResponse(square, statues);
        HelperCore.TriggerAudio("statue_band");
        squareAnimator?.LandPigeon();
        Send(new OnSquareStatuePlacedOrRemoved(squareStatueSaveData!, square, true, wasOtherStatueApplied));
        uIBuildingView?.ForceSetState();
    }

    public void SetResponseRemoveBuilding(BuildingSaveData square)
    {
        GameData.PlayerCity.RemoveSquareStatueBuilding(SquareId);
        ApplyServerData(square);
        GameData.PlayerCity.UpdateBuilding(square);
        Send(new OnSquareStatuePlacedOrRemoved(squareStatueSaveData!, square, false, true));
        squareStatueSaveData = null;
        uIBuildingView?.ForceSetState();
    }
}
