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
    int oldAmount;

    public StatueBuildingSaveData? statueBuildingSave { get; private set; }

    public SettingsStatueBuildingScriptable? settingsStatueBuilding { get; private set; }

    UIStatueBuildingView? ProgressSign => uIBuildingView as UIStatueBuildingView;

    CollectionData? Collection => GameData.CollectionSettings.GetCollectionDataById(GetSettingBuildingId());

    CollectionSaveData? CollectionSave => GameData.Collections.GetCollectionSaveByCollectionId(GetSettingBuildingId());

    int SlotCount => Collection?.slotsData.Length ?? 0;

    protected override void OnStarted()
    {
        listeners.Add<TriggerChangePage>(change =>
        {
            if (change.pageState == CityPages.Main)
                ShowNewStages();
        }).Add<TriggerVisitBuilding>(visit =>
        {
            if (visit.BuildingView == this)
                (visitorPanel ??= UIStatueFloatingBuilding.Build(this)).OpenFloating();
        });
        ShowProgress();
        StartRoutine(ShowWhenLoaded());
    }

    /// <summary>Waits until the collections and the monument's model are loaded, and then shows the monument's new building stages.</summary>
    IEnumerator ShowWhenLoaded()
    {
        if (!AreCollectionsLoaded)
        {
            yield return new WaitUntil(static () => AreCollectionsLoaded);
            statueModelComponent.NullIfDestroyed()?.SetLoadedVisual(GetPlacedItems(), GetPlacedSlots());
            SetAvailableBrokenBuilding();
            ShowProgress();
        }

        yield return new WaitUntil(() => statueModelComponent.NullIfDestroyed() is not null && CityPages.IsCityInView);
        ShowNewStages();
    }

    static bool AreCollectionsLoaded => GameData.PreloadState.CheckLoadedEndpoint(EndpointType.GetCollectionInfo);

    void ShowProgress() => ProgressSign?.ShowProgress(oldAmount = CollectionSave?.GetAmountPlacedItems() ?? 0, SlotCount);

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
        if (GetPlayerBuildingId() is { } id)
            GameData.PlayerCity.RemoveStatueBuildingSaveData(id);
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

    public override RewardValueData[] GetRewards() =>
        settingsStatueBuilding?.Data.rewardStatue.FirstOrDefault(static reward => reward.statueLevel == StatuesLevel.GOLD)?.rewardsData ?? [];

    // --- progress

    /// <summary>Returns the number of items that the player has placed in the monument's collection.</summary>
    public int GetPlacedItems() => GetPlacedSlots().Length;

    /// <summary>Returns the slot numbers of the placed items, in the order in which they were placed.</summary>
    int[] GetPlacedSlots() =>
        GetBuildingStatueType() == CollectionType.BIG_5 && CollectionSave is { timesCompleted: > 0 }
            ? [.. Enumerable.Range(1, SlotCount)]
            : CollectionSave?.placedItemsSlot ?? [];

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

    /// <summary>Adds a building stage to the monument for each item that the player has placed since the last visit to the city, one at a time.</summary>
    void ShowNewStages()
    {
        if (GameData.Player.isVisitingCity || statueModelComponent.NullIfDestroyed() is not { } model
            || GameData.CityAnimation.IsRunning || !AreCollectionsLoaded
            || GetBuildingStatueType() != CollectionType.BIG_5 || GetBuildingStatus() != BuildingStatus.BROKEN
            || HelperCore.HasTutorial() && !HelperCore.CheckTutorial(TutorialStageType.Big5)
            || CollectionSave is not { } save)
            return;

        var placed = save.GetAmountPlacedItems();
        if ((save.timesCompleted > 0 || model.GetPartsStatueRepaired() < placed || placed == SlotCount)
            // if the player only passes through the city on the way to another page, the monument's new building stages are added at the next visit
            && HelperCity.IsOnCityBuilding() && !HelperCity.IsPassingThroughCity)
            SendDoRepair(placed);
    }

    void SendDoRepair(int placed)
    {
        HelperCore.TriggerAudio("monument_bell");
        Send(new TriggerRepairBuilding(this));
        if (oldAmount >= placed)
            return;

        oldAmount = placed;
        ProgressSign?.HideProgress();
    }

    /// <summary>Adds the next stage to the monument. After the last one, the complete monument is celebrated.</summary>
    public void SetRepairPartStatue() =>
        HelperCore.ShowSecondaryCamera(statueModelComponent?.craneCamera, screenPosition: new(0.5f),
            secondsUntilArrival: modelComponent?.cameraTime ?? 0, onArrived: ShowNextPart);

    void ShowNextPart()
    {
        if (statueModelComponent.NullIfDestroyed() is not { Object.IsActiveInHierarchy: true } model)
            return;

        var slots = GetPlacedSlots();
        modelComponent?.SetAvailableBrokenBuilding(true);
        ProgressSign?.ShowProgress(slots.Length, SlotCount);
        var isLast = slots.Length == SlotCount;
        model.SetRepairStatue(slots.Length, slots.ElementAtOrDefault(model.GetPartsStatueRepaired()),
            isLast ? DoCompletedStatueFeedback : EndStageAnimation, isLast ? 0 : time_part_feedback);
    }

    void EndStageAnimation()
    {
        uIBuildingView?.ForceSetState();
        DoWaitTimeFeedbackEditModelBuilding(() => DoWaitTimeAfterEditModelBuildings(static () =>
        {
            GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
            GameData.CityAnimation.AllowTaps();
            ReturnCameraToCity();
            ReturnToMainMenu();
            Send(new TriggerCheckAndUpdate());
        }, SecondsAfterStage));
    }

    void DoCompletedStatueFeedback()
    {
        StopEditModelFeedback();
        HelperCore.ShowSecondaryCamera(modelComponent?.buildingCamera, screenPosition: new(0.5f),
            secondsUntilArrival: modelComponent?.cameraTime ?? 0);
        statueModelComponent?.DoCompleteRepairFeedback();
        if (Collection is { } collection)
            GameData.Collections.SetSelectedCollection(collection, CollectionSave);
        StartRoutine(ShowReward());
    }

    IEnumerator ShowReward()
    {
        HelperCore.TriggerAudio("monument_complete");
        yield return new WaitForSecondsOrTap(delay_show_collect_collection_reward);
        HelperCore.EditVirtualCameraScreenOffset(modelComponent?.buildingCamera, cameraCollectCollectionScreenPosition);
        Send(new TriggerOpenPopup(DecorationPageNames.MonumentReward));
        Send(new TriggerCheckAndUpdate());
    }

    /// <summary>Ends the celebration and moves the camera back. Called after the player has collected the reward.</summary>
    public void OnEndRepairStatue()
    {
        uIBuildingView?.ForceSetState();
        statueModelComponent?.EndCelebration();
        ReturnCameraToCity();
    }

    /// <summary>Applies the server's record of the repaired monument.</summary>
    public void SetResponseRepairStatue(StatueBuildingSaveData statue)
    {
        statueBuildingSave = statue;
        settingsStatueBuilding = statue.settingsStatueBuildingScriptable = GameData.Get<DatabaseStatueBuildingsScriptable>()
            .GetEntryById(statue.statueConfigId);
        GameData.PlayerCity.UpdateStatueBuilding(statue);
        modelComponent.NullIfDestroyed()?.SetAvailableBrokenBuilding(true);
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
