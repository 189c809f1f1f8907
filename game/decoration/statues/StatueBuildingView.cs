namespace Vantor;

/// <summary>The monument of a Big Five collection. It grows by one stage for each item that the player places in the collection.</summary>
public class StatueBuildingView : BuildingView
{
    const float SecondsAfterStage = 6;

    /// <summary>The seconds for which a new stage of the monument is shown.</summary>
    public float time_part_feedback = 1.2f;

    /// <summary>The seconds from the start of the celebration until the reward is shown.</summary>
    public float delay_show_collect_collection_reward = 3.4f;

    /// <summary>The position of the monument on the screen while the reward is shown beside it.</summary>
    public Vector2 cameraCollectCollectionScreenPosition = new(0.28f, 0.5f);

    readonly Listeners listeners = new();
    UIStatueFloatingBuilding? visitorPanel;
    StatueModelComponent? statueModelComponent;

    /// <summary>The number of placed items that the progress bar showed last.</summary>
    int oldAmount;

    public StatueBuildingSaveData? statueBuildingSave { get; private set; }

    public SettingsStatueBuildingScriptable? settingsStatueBuilding { get; private set; }

    UIStatueBuildingView? ProgressSign => uIBuildingView as UIStatueBuildingView;

    CollectionData? Collection => GameData.CollectionSettings.GetCollectionDataById(GetSettingBuildingId());

    CollectionSaveData? CollectionSave => GameData.Collections.GetCollectionSaveByCollectionId(GetSettingBuildingId());

    int SlotCount => Collection?.slotsData.Length ?? 0;

    protected override void OnStarted()
    {
        listeners
            .Add<TriggerChangePage>(ShowNewStagesOnMainPage)
            .Add<TriggerVisitBuilding>(ShowVisitorPanel);
        ShowProgress();
        StartRoutine(ShowWhenLoaded());
    }

    void ShowNewStagesOnMainPage(TriggerChangePage change)
    {
        if (change.pageState == CityPages.Main)
            ShowNewStages();
    }

    /// <summary>Shows the monument's name and net worth to a player who visits this city and taps this monument.</summary>
    void ShowVisitorPanel(TriggerVisitBuilding visit)
    {
        if (visit.BuildingView != this)
            return;

        visitorPanel ??= UIStatueFloatingBuilding.Build(this);
        visitorPanel.OpenFloating();
    }

    /// <summary>Waits until the collections and the monument's model are loaded, and then shows the monument's new building stages.</summary>
    IEnumerator ShowWhenLoaded()
    {
        if (!AreCollectionsLoaded)
        {
            yield return new WaitUntil(static () => AreCollectionsLoaded);

            // a model that was loaded earlier doesn't show the placed items yet. Without any, it is grey and stands behind road barriers
            statueModelComponent.NullIfDestroyed()?.SetLoadedVisual(GetPlacedItems(), GetPlacedSlots());
            SetAvailableBrokenBuilding();
            ShowProgress();
        }

        yield return new WaitUntil(() => statueModelComponent.NullIfDestroyed() is not null && CityPages.IsCityInView);
        ShowNewStages();
    }

    static bool AreCollectionsLoaded => GameData.PreloadState.CheckLoadedEndpoint(EndpointType.GetCollectionInfo);

    /// <summary>Shows on the monument's sign how many items of its collection are placed.</summary>
    void ShowProgress()
    {
        if (ProgressSign is null)
            return;

        oldAmount = CollectionSave?.GetAmountPlacedItems() ?? 0;
        ProgressSign.ShowProgress(oldAmount, SlotCount);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    // --- record and settings

    public override void SetSettingsBuilding(string buildingSettingsId) =>
        settingsStatueBuilding = GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(buildingSettingsId);

    public override void SetSaveBuilding(string playerBuildingId)
    {
        statueBuildingSave = GameData.PlayerCity.statuesData.Find(statue => statue.playerBuildingId == playerBuildingId);
        settingsStatueBuilding = statueBuildingSave?.settingsStatueBuildingScriptable;
        if (statueBuildingSave is null)
            Log.Warning($"Building Save iD not found: {playerBuildingId}");
    }

    protected override void AddBuildingToReferences() => GameData.City.AddNewStatueBuildingView(this);

    public override void DestroyBuilding()
    {
        if (statueBuildingSave is not null)
            GameData.PlayerCity.RemoveStatueBuildingSaveData(statueBuildingSave.playerBuildingId);
        GameData.City.RemoveStatueBuildingView(this);
        Object.Destroy();
    }

    public CollectionType GetBuildingStatueType() => settingsStatueBuilding?.Data.statueType ?? CollectionType.NONE;

    public override string GetSettingBuildingId() => settingsStatueBuilding?.Data.id ?? statueBuildingSave?.statueConfigId ?? "";

    public override BuildingType GetBuildingType() => BuildingType.STATUE;

    public override GridCell GetSizeBuilding() => settingsStatueBuilding?.Data.sizeOnGrid ?? default;

    public override string GetBuildingLocalizedName() => HelperCity.SetNameBuilding(TextTables.StatuesBuildings, GetSettingBuildingId());

    public override string GetBuildingLocalizedDescription() => HelperCity.SetDescriptionBuilding(TextTables.StatuesBuildings, GetSettingBuildingId());

    public override string GetBuildingLocalizedDescriptionConstruction() => GetBuildingLocalizedDescription();

    /// <summary>Always returns false: the player can't pay for the repair of a monument, but repairs it by placing items in its collection.</summary>
    public override bool CheckRequirements() => false;

    public override int GetBuildingLevel() => statueBuildingSave?.level ?? 0;

    public override bool IsFirstLevel() => statueBuildingSave?.level == 1;

    public override BuildingStatus GetBuildingStatus() => statueBuildingSave?.cityBuildingStatus ?? BuildingStatus.NONE;

    public override void SetBuildingStatus(BuildingStatus buildingStatus) => statueBuildingSave?.cityBuildingStatus = buildingStatus;

    public override string? GetPlayerBuildingId() => statueBuildingSave?.playerBuildingId;

    public override string? GetLotId() => statueBuildingSave?.lotConfigId;

    public override bool HasSaveData() => statueBuildingSave is not null;

    public override DateTime? GetEndDateTime() => null;

    public override DateTime? GetCreateDateTime() => statueBuildingSave?.createdDateTime;

    public override string? GetModelAddressableId() => GetSettingBuildingId();

    public override string? GetIconAddressableId() => GetModelAddressableId();

    /// <summary>Returns the rewards for the golden level, because monuments have no other level.</summary>
    public override RewardValueData[] GetRewards()
    {
        var goldReward = settingsStatueBuilding?.Data.rewardStatue.FirstOrDefault(static reward => reward.statueLevel == StatuesLevel.GOLD);
        return goldReward?.rewardsData ?? [];
    }

    // --- progress

    /// <summary>Returns the number of items that the player has placed in the monument's collection.</summary>
    public int GetPlacedItems() => GetPlacedSlots().Length;

    /// <summary>Returns the slot numbers of the placed items, in the order in which they were placed.</summary>
    int[] GetPlacedSlots()
    {
        // the record of a complete collection no longer lists its items
        var isComplete = GetBuildingStatueType() == CollectionType.BIG_5 && CollectionSave is { timesCompleted: > 0 };
        return isComplete ? [.. Enumerable.Range(1, SlotCount)] : CollectionSave?.placedItemsSlot ?? [];
    }

    protected override void LoadedModelBuilding(SceneObject instantiatedBuilding)
    {
        base.LoadedModelBuilding(instantiatedBuilding);
        statueModelComponent = instantiatedBuilding.Get<StatueModelComponent>();
        statueModelComponent?.SetLoadedVisual(GetPlacedItems(), GetPlacedSlots());
    }

    protected override void SetAvailableBrokenBuilding()
    {
        if (settingsStatueBuilding is not null && GetBuildingStatus() == BuildingStatus.BROKEN)
            modelComponent.NullIfDestroyed()?.SetAvailableBrokenBuilding(GetPlacedItems() > 0);
    }

    /// <summary>Adds the monument's next building stage, if the player has placed an item for it. Reports a complete monument to the server.</summary>
    void ShowNewStages()
    {
        var model = statueModelComponent.NullIfDestroyed();
        var save = CollectionSave;
        if (model is null || save is null)
            return;
        if (!IsUnfinishedMonument || !CanAnimateCity())
            return;

        var placedItems = save.GetAmountPlacedItems();
        var hasNewStage = model.GetPartsStatueRepaired() < placedItems;
        var isCollectionComplete = save.timesCompleted > 0 || placedItems == SlotCount;

        // a complete monument may already show all stages, but it stays unfinished until the server has confirmed it
        if (hasNewStage || isCollectionComplete)
            SendDoRepair(placedItems);
    }

    bool IsUnfinishedMonument => GetBuildingStatueType() == CollectionType.BIG_5 && GetBuildingStatus() == BuildingStatus.BROKEN;

    /// <summary>Returns true if the player is in the own city, and no other animation and no tutorial about something else is in progress.</summary>
    static bool CanAnimateCity()
    {
        if (GameData.Player.isVisitingCity || GameData.CityAnimation.IsRunning || !AreCollectionsLoaded)
            return false;

        var hasOtherTutorial = HelperCore.HasTutorial() && !HelperCore.CheckTutorial(TutorialStageType.Big5);
        if (hasOtherTutorial)
            return false;

        // if the player only passes through the city on the way to another page, the monument's new building stages are added at the next visit
        return HelperCity.IsOnCityBuilding() && !HelperCity.IsPassingThroughCity;
    }

    /// <summary>Asks <see cref="CityStatuesSystem"/> to add the next building stage. If there are new items, also hides the monument's progress.</summary>
    void SendDoRepair(int placedItems)
    {
        HelperCore.TriggerAudio("monument_bell");

        // this event also stands for the next stage of a monument
        Send(new TriggerRepairBuilding(this));

        var hasNewItems = placedItems > oldAmount;
        if (hasNewItems)
        {
            oldAmount = placedItems;
            ProgressSign?.HideProgress();
        }
    }

    /// <summary>Adds the next stage to the monument. After the last one, the complete monument is celebrated.</summary>
    public void SetRepairPartStatue() =>
        MoveCamera(statueModelComponent?.craneCamera, onArrived: ShowNextPart);

    /// <summary>Moves the view to another camera, with the monument in the middle of the screen.</summary>
    void MoveCamera(VirtualCamera? camera, Action? onArrived) =>
        HelperCore.ShowSecondaryCamera(camera, screenPosition: new(0.5f), secondsUntilArrival: modelComponent?.cameraTime ?? 0, onArrived);

    /// <summary>Shows how the crane adds one stage. Called when the camera has reached the crane.</summary>
    void ShowNextPart()
    {
        var model = statueModelComponent.NullIfDestroyed();
        if (model is null || !model.Object.IsActiveInHierarchy)
            return;

        var placedSlots = GetPlacedSlots();
        modelComponent?.SetAvailableBrokenBuilding(available: true);
        ProgressSign?.ShowProgress(placedSlots.Length, SlotCount);

        // 0 if the model already has all stages
        var slotOfNextStage = placedSlots.ElementAtOrDefault(model.GetPartsStatueRepaired());
        var isComplete = placedSlots.Length == SlotCount;
        if (isComplete)
            model.SetRepairStatue(placedSlots.Length, slotOfNextStage, DoCompletedStatueFeedback, waitSeconds: 0);
        else
            model.SetRepairStatue(placedSlots.Length, slotOfNextStage, EndStageAnimation, time_part_feedback);
    }

    void EndStageAnimation()
    {
        UpdateUiBuildingView();
        DoWaitTimeFeedbackAndAfterEditModelBuilding(callbackEndFeedback: null, EndCityAnimation, timeAfterEditModel: SecondsAfterStage);
    }

    /// <summary>Returns the player to the city's main page after a stage was added.</summary>
    static void EndCityAnimation()
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        GameData.CityAnimation.AllowTaps();
        ReturnCameraToCity();
        ReturnToMainMenu();
        AddRewardsToBalances();
    }

    /// <summary>Adds the rewards for the monument to the shown balances. They were held back during the animation.</summary>
    static void AddRewardsToBalances() => HelperCore.ApplyDelayedUpdates();

    /// <summary>Celebrates the complete monument, and then shows the reward for its collection.</summary>
    void DoCompletedStatueFeedback()
    {
        StopEditModelFeedback();
        MoveCamera(modelComponent?.buildingCamera, onArrived: null);
        statueModelComponent?.DoCompleteRepairFeedback();

        // the popup with the reward shows the selected collection
        var collection = Collection;
        if (collection is not null)
            GameData.Collections.SetSelectedCollection(collection, CollectionSave);
        StartRoutine(ShowReward());
    }

    /// <summary>Opens the popup with the reward after some seconds, or as soon as the player taps.</summary>
    IEnumerator ShowReward()
    {
        HelperCore.TriggerAudio("monument_complete");
        yield return new WaitForSecondsOrTap(delay_show_collect_collection_reward);

        HelperCore.EditVirtualCameraScreenOffset(modelComponent?.buildingCamera, cameraCollectCollectionScreenPosition);
        Send(new TriggerOpenPopup(DecorationPageNames.MonumentReward));
        AddRewardsToBalances();
    }

    /// <summary>Ends the celebration and moves the camera back. Called after the player has collected the reward.</summary>
    public void OnEndRepairStatue()
    {
        UpdateUiBuildingView();
        statueModelComponent?.EndCelebration();
        ReturnCameraToCity();
    }

    /// <summary>Applies the server's record of the repaired monument.</summary>
    public void SetResponseRepairStatue(StatueBuildingSaveData statue)
    {
        settingsStatueBuilding = GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(statue.statueConfigId);
        statue.settingsStatueBuildingScriptable = settingsStatueBuilding;
        statueBuildingSave = statue;
        GameData.PlayerCity.UpdateStatueBuilding(statue);

        modelComponent.NullIfDestroyed()?.SetAvailableBrokenBuilding(available: true);
        statueModelComponent?.SetLoadedVisual(GetPlacedItems(), GetPlacedSlots());
        ProgressSign?.HideProgress();
    }

    // --- taps

    public override void OnTapBuilding()
    {
        if (GameData.Player.isVisitingCity)
        {
            DoVisitAction();
            return;
        }

        GameData.City.SelectBuilding(this);
        if (GetBuildingStatus() != BuildingStatus.MAINTENANCE)
            DoNormalAction();
        DoTapFeedback();
    }

    protected override void DoNormalAction()
    {
        Send(new TriggerChangePage(CityPages.Transition));
        Send(new TriggerOpenMainStatuePopup());
    }

    protected override void DoMaintenanceAction() { }
}
