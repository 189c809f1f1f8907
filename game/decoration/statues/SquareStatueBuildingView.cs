namespace Vantor;

/// <summary>A statue square: a place in the city for one statue, which earns net worth there.</summary>
public class SquareStatueBuildingView : BuildingView, IStatueSquare
{
    /// <summary>The shortest time for which a cloth covers the statue.</summary>
    const float MinClothRestSeconds = 0.2f;

    /// <summary>The seconds in which the cloth sinks over the statue, and those in which it is lifted off.</summary>
    const float CoverSeconds = 0.9f, UncoverSeconds = 0.9f;

    SceneObject? statuePosition;
    StatueSquareAnimator? squareAnimator;
    Routine? unveilRoutine;

    /// <summary>The callback to call when the next statue is loaded. It is stored here only while a cloth falls over the square; otherwise null.</summary>
    Action<SquareStatueModelComponent?>? pendingCallback;

    /// <summary>Grows with each statue that is loaded. A statue is shown only if no other was requested since its loading began.</summary>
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

    /// <summary>True if the player has completed the collection of the statue on this square again since the statue's last upgrade.</summary>
    public bool CanUpgradeStatue
    {
        get
        {
            if (squareStatueSaveData is null)
                return false;

            var timesCompleted = GameData.Collections.GetCollectionTimesCompleted(squareStatueSaveData.statueConfigId);
            var earnedLevel = Math.Min((int)StatuesLevel.LENGTH, timesCompleted);
            return squareStatueSaveData.level < earnedLevel;
        }
    }

    public SquareStatueSaveData? GetAppliedStatue() => squareStatueSaveData;

    public override void SetSaveBuilding(string playerBuildingId)
    {
        base.SetSaveBuilding(playerBuildingId);
        ReadPlacedStatue();
    }

    /// <summary>Reads from the player's record which statue stands on this square.</summary>
    void ReadPlacedStatue()
    {
        var record = GameData.PlayerCity.GetSquareStatueBuildingByPlacementId(SquareId);
        var hasStatue = record is { statueConfigId.Length: > 0 };
        squareStatueSaveData = hasStatue ? record : null;
    }

    /// <summary>Shows the square beside the panel about it.</summary>
    public void FocusBesidePanel() => FocusModelCamera(BuildingMenuPartFactory.BuildingPositionBesidePanel);

    // --- the model

    /// <summary>Called when the square has got a new model. Adds the animations and the statue to this model.</summary>
    protected override void LoadedModelBuilding(SceneObject instantiatedBuilding)
    {
        base.LoadedModelBuilding(instantiatedBuilding);

        // the old statue and its animations disappear together with the old model
        squareStatueModel = null;
        squareAnimator = null;
        loadingStatueId = "";

        var isBuilt = GetBuildingStatus() is BuildingStatus.NORMAL or BuildingStatus.MAINTENANCE;
        var buildingModel = modelComponent.NullIfDestroyed()?.buildingModel;
        if (isBuilt && buildingModel is not null)
            AddStatuePlace(buildingModel);
    }

    /// <summary>Adds the place where the statue stands, the people around it, and the current statue.</summary>
    void AddStatuePlace(SceneObject buildingModel)
    {
        var statuePoint = buildingModel.Get<ModelView>()?.Model.FindPoint("statue");
        var positionInModel = statuePoint?.ToPart.Translation ?? default;
        statuePosition = new SceneObject("statue", buildingModel) { LocalPosition = positionInModel };
        squareAnimator = buildingModel.Add<StatueSquareAnimator>(animator => animator.buildingView = this);
        if (squareStatueSaveData is not null)
            LoadStatueModel(squareStatueSaveData.statueConfigId, callback: null).Forget();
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

    /// <summary>Removes the statue's model. The pigeon on its head flies away.</summary>
    public void ResetAdressableCustomizableModel()
    {
        squareStatueModel.NullIfDestroyed()?.Object.Destroy();
        squareStatueModel = null;
        squareAnimator?.ScarePigeon();
    }

    /// <summary>Loads the model of a statue and shows it on the square. An empty id only removes the current statue.</summary>
    /// <param name="callback">Always called at the end. Gets null if the statue isn't shown, for example because another one was requested meanwhile.</param>
    async Task LoadStatueModel(string statueId, Action<SquareStatueModelComponent?>? callback)
    {
        var loadNumber = ++loadCount;
        loadingStatueId = statueId;
        SquareStatueModelComponent? shownStatue = null;
        try
        {
            var parent = statuePosition.NullIfDestroyed();
            if (parent is null)
                return;

            var statueObject = statueId.Length == 0 ? null : await HelperCity.LoadModelAndAwait(statueId, parent);
            var isOutdated = IsDestroyed || parent.IsDestroyed || loadNumber != loadCount;
            if (isOutdated)
            {
                statueObject?.Destroy();
                return;
            }

            shownStatue = statueObject?.Get<SquareStatueModelComponent>();
            ReplaceStatueModel(shownStatue, statueId);
        }
        finally
        {
            callback?.Invoke(shownStatue);
        }
    }

    /// <summary>Removes the current statue, and puts a new one in its place.</summary>
    void ReplaceStatueModel(SquareStatueModelComponent? newStatue, string statueId)
    {
        ResetAdressableCustomizableModel();
        squareStatueModel = newStatue;
        if (newStatue is not null)
            SetStatueAppearance(newStatue, statueId);
    }

    /// <summary>Shows a new statue in the metal of its level and the colours of the city's skin, and as damaged if the whole square is damaged.</summary>
    void SetStatueAppearance(SquareStatueModelComponent statue, string statueId)
    {
        var (statueType, level) = GetTypeAndLevel(statueId);
        statue.SetLoadedVisual(statueType, level);
        CitySkinSystem.ApplyCitySkinTo(statue.Object);
        if (GetBuildingStatus() == BuildingStatus.MAINTENANCE)
            statue.SetMaintenanceMaterial();
    }

    /// <summary>Returns the level in which a statue is shown on this square. One that is only previewed has the level that the player has earned.</summary>
    (CollectionType StatueType, int Level) GetTypeAndLevel(string statueId)
    {
        var placedStatue = GameData.PlayerCity.GetSquareStatueBuildingByPlacementIdAndStatueId(SquareId, statueId);
        var level = placedStatue?.level ?? GameData.Collections.GetCollectionTimesCompleted(statueId);
        return (StatueDatabase.GetEntryById(statueId)?.Data.statueType ?? CollectionType.NORMAL, level);
    }

    /// <summary>Previews a statue, which appears from under a cloth. Without an id, the current statue disappears under the cloth.</summary>
    /// <param name="callback">Always called at the end, with null if the statue isn't shown.</param>
    public void EditSquareStatue(string? statueId, Action<SquareStatueModelComponent?>? callback)
    {
        EndPreviousPreview();
        statueId ??= "";
        var hasPlaceForStatue = statuePosition.NullIfDestroyed() is not null;
        var isEmptyBeforeAndAfter = IsEmpty && statueId.Length == 0;
        if (isEmptyBeforeAndAfter || !hasPlaceForStatue)
        {
            // there is nothing to show or to remove, so this only calls the callback
            LoadStatueModel(statueId, callback).Forget();
            return;
        }

        pendingCallback = callback;
        unveilRoutine = StartRoutine(ChangeStatueUnderCloth(statueId));
    }

    /// <summary>Ends the previous preview. If its cloth is still falling, its statue is never loaded, and its callback gets null.</summary>
    void EndPreviousPreview()
    {
        unveilRoutine?.Stop();
        TakePendingCallback()?.Invoke(null);
    }

    /// <summary>Returns the stored callback, and removes it from its field, so that it is called only once.</summary>
    Action<SquareStatueModelComponent?>? TakePendingCallback()
    {
        var callback = pendingCallback;
        pendingCallback = null;
        return callback;
    }

    /// <summary>Lets a cloth sink over the square, replaces the statue under it, and removes the cloth when the new statue is there.</summary>
    IEnumerator ChangeStatueUnderCloth(string statueId)
    {
        var heightTask = GetHeightUnderCloth(statueId);
        yield return heightTask;
        if (statuePosition.NullIfDestroyed() is null)
        {
            TakePendingCallback()?.Invoke(null);
            yield break;
        }

        HelperCore.TriggerAudio("statue_cloth");
        var cloth = CoveringCloth.AddToStatue(statuePosition!, statueHeight: heightTask.Result);
        squareAnimator?.SetCovered(true);
        try
        {
            yield return cloth.StartRoutine(cloth.Cover(CoverSeconds));

            // the cloth stays at least until the statue is loaded
            LoadStatueModel(statueId, TakePendingCallback()).Forget();
            squareAnimator?.UpdateState();
            yield return new WaitSeconds(MinClothRestSeconds);
            yield return new WaitWhile(() => IsWaitingForStatue(statueId));

            yield return cloth.StartRoutine(cloth.Uncover(UncoverSeconds));
            squareAnimator?.CelebrateStatue(heightTask.Result);
        }
        finally
        {
            // this also happens if the routine is stopped, because the player leaves the city or previews another statue
            cloth.Object.Destroy();
            squareAnimator.NullIfDestroyed()?.SetCovered(false);
        }
    }

    /// <summary>Returns the height of the current statue or the new one, whichever is higher, because the same cloth covers both.</summary>
    /// <param name="newStatueId">Empty if the current statue is only removed.</param>
    Task<float> GetHeightUnderCloth(string newStatueId)
    {
        const float emptyPedestalHeight = 1.5f;
        var currentHeight = squareStatueModel.NullIfDestroyed()?.TopHeight ?? emptyPedestalHeight;
        if (newStatueId.Length == 0)
            return Task.FromResult(currentHeight);

        // the new height comes from the statue's model, which is built on another thread so that the game doesn't stutter
        var (statueType, level) = GetTypeAndLevel(newStatueId);
        var newLevel = SquareStatueModelComponent.GetVisualLevel(statueType, level);
        return BackgroundWork.Run(() => MathF.Max(currentHeight, SquareStatueModelComponent.GetTopHeight(newStatueId, newLevel)));
    }

    /// <summary>Returns true while a statue is being loaded. False if another one was requested meanwhile, or if the square no longer has a model.</summary>
    bool IsWaitingForStatue(string statueId)
    {
        var isRequested = statueId.Length > 0 && loadingStatueId == statueId;
        var isLoaded = squareStatueModel.NullIfDestroyed() is not null;
        var hasPlaceForStatue = statuePosition.NullIfDestroyed() is not null;
        return isRequested && !isLoaded && hasPlaceForStatue;
    }

    // --- taps

    /// <summary>Returns true if the player can collect the net worth that the statue has earned.</summary>
    public override bool CanCollect()
    {
        var isOwnStatue = !GameData.Player.isVisitingCity && squareStatueSaveData is not null;
        return isOwnStatue && buildingSaveData?.CheckCanCollectStatue() == true;
    }

    /// <summary>Handles a tap on the square. An intact square isn't selected yet, because the tap may only collect its net worth.</summary>
    public override void OnTapBuilding()
    {
        // ignores further taps until the server has confirmed the collected net worth, except for a tap that should open the square's page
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
                SetupSelection();
                DoBrokenAction();
                break;
            case BuildingStatus.BUILDING:
                SetupSelection();
                DoBuildingAction();
                break;
            case BuildingStatus.NORMAL:
                DoNormalAction();
                break;
            case BuildingStatus.MAINTENANCE:
                DoMaintenanceAction();
                break;
        }

        // without the dust of other buildings, because a square has no walls from which it could come
        PlayBounce();
        HelperCore.TriggerAudio(AudioList.BUTTON_CLICK);
    }

    public override void EnterDirectly()
    {
        SetupSelection();
        Send(new TriggerChangePage(GetBuildingPage()));
    }

    /// <summary>Collects the net worth that the statue has earned. If there is none, opens the square's page.</summary>
    protected override void DoNormalAction()
    {
        if (modelComponent.NullIfDestroyed() is null)
            return;

        // another page may have sent the player to the page of this square
        var mustOpenPage = GameData.City.enterBuildingDirectly;
        if (CanCollect() && !mustOpenPage)
            DoCollect();
        else
            EnterDirectly();
    }

    protected override void DoMaintenanceAction() => DoNormalAction();

    // --- answers

    /// <summary>Lets the earned net worth fly from the top of this square's statue to the player's balance.</summary>
    public override void DoPreCollectBuilding()
    {
        var statueHeight = squareStatueModel.NullIfDestroyed()?.TopHeight ?? 4;
        Send(new TriggerRewardStartPosition(Object.Position + new Vector3(0, statueHeight, 0)));
        PlayCompletionEffects();
        base.DoPreCollectBuilding();
    }

    /// <summary>Ends the effects that are shown during a request to the server, and shows that it was successful.</summary>
    void PlayCompletionEffects() => DoEndEditModelBuildingFeedback();

    /// <summary>Applies the server's records of this square and its statue.</summary>
    void ApplyResponse(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        GameData.PlayerCity.UpdateSquareStatueBuilding(statues, StatueDatabase, SquareId);
        ReadPlacedStatue();
        ApplySquareRecord(square);
    }

    /// <summary>Stores the server's record of this square here and in the data of the player's city.</summary>
    void ApplySquareRecord(BuildingSaveData square)
    {
        ApplyServerData(square);
        GameData.PlayerCity.UpdateBuilding(square);
    }

    /// <summary>Applies the server's records after the player has collected the net worth that the statue has earned.</summary>
    public void SetResponseCollectBuilding(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        SendCollectEvent();
        ApplyResponse(square, statues);
        doingPreCollect = false;
        UpdateUiBuildingView();
    }

    /// <summary>Tells analytics that the player has collected the statue's net worth.</summary>
    void SendCollectEvent()
    {
        var timeSinceEarned = GameTimeController.GetServerCurrentTime() - buildingSaveData?.endDateTime;
        var secondsSinceEarned = timeSinceEarned?.TotalSeconds ?? 0;
        var hoursToEarn = SquareSettings.timeToGenerateMins / 60f;
        // analytics gets the sum of these two numbers, although they have different units
        Send(new OnSquareStatueCollect(secondsSinceEarned + hoursToEarn));
    }

    /// <summary>Applies the server's records after the player has collected the income of all buildings at once.</summary>
    public override void ApplyCityIncome(BuildingSaveData record, PlayerCityData city)
    {
        var statue = city.GetSquareStatueBuildingByPlacementId(record.playerBuildingId);
        SetResponseCollectBuilding(record, statues: statue is null ? [] : [statue]);
    }

    /// <summary>Applies the server's records after an upgrade, and shows the statue in its new metal.</summary>
    public void SetResponseUpgradeStatue(BuildingSaveData square, SquareStatueSaveData[] statues)
    {
        ApplyResponse(square, statues);
        if (squareStatueSaveData is not null)
        {
            // each level has a higher tone
            var level = squareStatueSaveData.GetStatueLevel();
            HelperCore.TriggerAudio("statue_recast", pitch: 1 + (int)level * 0.12f);

            // the statue grows, and would hide a pigeon on its head
            squareAnimator?.ScarePigeon();
            squareStatueModel.NullIfDestroyed()?.AnimateUpgrade(level);
            squareAnimator?.MakeAdmirersCheer();
        }

        UpdateUiBuildingView();

        // CityStatuesSystem has blocked taps on the city before it sent the request
        GameData.CityAnimation.AllowTaps();
        Send(new OnUpgradeSquareStatueBuilding(square, totalSecondsToBuild: 0));
    }

    /// <summary>Keeps the previewed statue on the square, because the server has stored it.</summary>
    public void SetResponseAddBuilding(BuildingSaveData square, SquareStatueSaveData[] statues, bool wasOtherStatueApplied)
    {
        ApplyResponse(square, statues);
        HelperCore.TriggerAudio("statue_band");
        StartRoutine(LandPigeonOnUnveiledStatue());
        SendStatueChange(square, isPlaced: true, hadStatueBefore: wasOtherStatueApplied);
        UpdateUiBuildingView();
    }

    /// <summary>Lets a pigeon land on the placed statue, as soon as no cloth covers it any more.</summary>
    IEnumerator LandPigeonOnUnveiledStatue()
    {
        yield return unveilRoutine;
        squareAnimator?.LandPigeon();
    }

    /// <summary>Applies the server's record of this square after the player has removed the statue.</summary>
    public void SetResponseRemoveBuilding(BuildingSaveData square)
    {
        GameData.PlayerCity.RemoveSquareStatueBuilding(SquareId);
        ApplySquareRecord(square);
        SendStatueChange(square, isPlaced: false, hadStatueBefore: true);
        squareStatueSaveData = null;
        UpdateUiBuildingView();
    }

    /// <summary>Tells analytics that the statue of this square was placed or removed.</summary>
    void SendStatueChange(BuildingSaveData square, bool isPlaced, bool hadStatueBefore) =>
        Send(new OnSquareStatuePlacedOrRemoved(squareStatueSaveData!, square, added: isPlaced, hadOtherStatue: hadStatueBefore));
}
