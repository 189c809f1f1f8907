using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The monument of a Big Five collection. It grows by one stage for each item that the player places in the collection.</summary>
public class StatueBuildingView : BuildingView
{
    /// <summary>The seconds between the sign with the new number of items and the rewards.</summary>
    const float SecondsBeforeRewards = 0.4f;

    /// <summary>The seconds for which the view stays at the monument while its rewards fly away.</summary>
    const float RewardSeconds = 1.4f;

    /// <summary>The seconds in which the view moves, so that the popup with the reward doesn't cover the monument.</summary>
    const float SecondsBeforePopup = 0.7f;

    /// <summary>The seconds for which a new stage of the monument is shown.</summary>
    public float time_part_feedback = 0.7f;

    /// <summary>The seconds from the start of the celebration until the reward is shown.</summary>
    public float delay_show_collect_collection_reward = 3;

    /// <summary>The position of the monument on the screen while the reward is shown beside it.</summary>
    public Vector2 cameraCollectCollectionScreenPosition = new(0.28f, 0.5f);

    readonly Listeners listeners = new();
    UIStatueFloatingBuilding? visitorPanel;
    StatueModelComponent? statueModelComponent;

    int oldAmount;

    public StatueBuildingSaveData? statueBuildingSave { get; private set; }

    public SettingsStatueBuildingScriptable? settingsStatueBuilding { get; private set; }

    /// <summary>The number of placed items on the monument's sign.</summary>
    int ItemCountOnSign { get => oldAmount; set => oldAmount = value; }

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

            // the placed items were unknown until now
            ShowPlacedItems(statueModelComponent.NullIfDestroyed());
            UpdateColours();
            ShowProgress();
        }

        yield return new WaitUntil(() => HasModel && CityPages.IsCityInView);
        ShowNewStages();
    }

    bool HasModel => statueModelComponent.NullIfDestroyed() is not null;

    static bool AreCollectionsLoaded => GameData.PreloadState.CheckLoadedEndpoint(EndpointType.GetCollectionInfo);

    /// <summary>Shows on the monument's sign how many items of its collection are placed.</summary>
    void ShowProgress()
    {
        if (ProgressSign is null)
            return;

        ItemCountOnSign = CollectionSave?.GetAmountPlacedItems() ?? 0;
        ProgressSign.ShowProgress(ItemCountOnSign, SlotCount);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    // --- record and settings

    public override void SetSettingsBuilding(string buildingSettingsId) => settingsStatueBuilding = FindSettings(buildingSettingsId);

    static SettingsStatueBuildingScriptable? FindSettings(string monumentId) =>
        GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(monumentId);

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
        ShowPlacedItems(statueModelComponent);
    }

    /// <summary>Shows the items that the player has placed, and a building stage for each of them.</summary>
    void ShowPlacedItems(StatueModelComponent? model) => model?.ShowStagesAndItems(stageCount: GetPlacedItems(), slots: GetPlacedSlots());

    protected override void SetAvailableBrokenBuilding() => UpdateColours();

    /// <summary>Shows an unfinished monument in its normal colours if the player has placed an item, otherwise in grey.</summary>
    void UpdateColours()
    {
        if (settingsStatueBuilding is not null && GetBuildingStatus() == BuildingStatus.BROKEN)
            modelComponent.NullIfDestroyed()?.SetAvailableBrokenBuilding(GetPlacedItems() > 0);
    }

    /// <summary>Shows a monument in its normal colours, whether or not it was grey before.</summary>
    static void ShowNormalColours(BuildingModelComponent? model) => model?.SetAvailableBrokenBuilding(available: true);

    /// <summary>Adds a stage to an unfinished monument if the player has placed new items. Completes the monument if its collection is complete.</summary>
    void ShowNewStages()
    {
        var model = statueModelComponent.NullIfDestroyed();
        var save = CollectionSave;
        if (model is null || save is null)
            return;
        if (!IsUnfinishedMonument || !CanAnimateCity())
            return;

        // each placed item adds a stage
        var placedItems = save.GetAmountPlacedItems();
        var isStageMissing = model.ShownStageCount < placedItems;

        // when the player has collected the reward, the record no longer lists the placed items
        var canCompleteMonument = placedItems == SlotCount || save.timesCompleted > 0;
        if (isStageMissing || canCompleteMonument)
            ContinueMonument(placedItems);
    }

    /// <summary>Starts the animation in which a crane adds a stage to the monument. If the collection is already complete, completes the monument.</summary>
    void ContinueMonument(int placedItems)
    {
        HelperCore.TriggerAudio("monument_bell");
        SendDoRepair();

        // the sign would be in the way of the crane. It appears again together with the new stage
        ItemCountOnSign = placedItems;
        ProgressSign?.HideProgress();
    }

    /// <summary>Sends the event after which CityStatuesSystem continues the monument.</summary>
    void SendDoRepair() => Send(new TriggerRepairBuilding(this));

    bool IsUnfinishedMonument => GetBuildingStatueType() == CollectionType.BIG_5 && GetBuildingStatus() == BuildingStatus.BROKEN;

    /// <summary>Returns true if the player is in the own city, and no other animation and no tutorial prevents the animation of a monument.</summary>
    static bool CanAnimateCity()
    {
        if (GameData.Player.isVisitingCity || GameData.CityAnimation.IsRunning || !AreCollectionsLoaded)
            return false;

        // the items of monuments come from Big 5 auctions, so monuments also grow during the tutorial about these auctions
        var isBig5Tutorial = HelperCore.CheckTutorial(TutorialStageType.Big5);
        if (HelperCore.HasTutorial() && !isBig5Tutorial)
            return false;

        // if the player only passes through the city on the way to another page, the monument grows at the next visit
        return HelperCity.IsOnCityBuilding() && !HelperCity.IsPassingThroughCity;
    }

    /// <summary>Moves the view to the monument, where the crane lifts the next stage and the people appear.</summary>
    public void PrepareStageAnimation()
    {
        FloatingSignCanvas.ShowOnlySignsOf(World, Object);

        // the monument was grey if it had no stages until now
        ShowNormalColours(modelComponent.NullIfDestroyed());
        statueModelComponent.NullIfDestroyed()?.PrepareAnimation(requiredStageCount: GetPlacedItems());
        MoveCamera(statueModelComponent?.craneCamera);
    }

    /// <summary>Adds the next stage to the monument. After the last one, the complete monument is celebrated.</summary>
    public void SetRepairPartStatue()
    {
        MoveCamera(statueModelComponent?.craneCamera);
        ShowNextPart();
    }

    /// <summary>Moves the view to another camera, with the monument in the middle of the screen.</summary>
    static void MoveCamera(VirtualCamera? camera) => HelperCore.ShowSecondaryCamera(camera, screenPosition: new(0.5f));

    /// <summary>Shows how the crane adds one stage. The crane begins while the camera still approaches.</summary>
    void ShowNextPart()
    {
        var model = statueModelComponent.NullIfDestroyed();
        if (model is null || !model.Object.IsActiveInHierarchy)
            return;

        var placedSlots = GetPlacedSlots();
        var placedItems = placedSlots.Length;

        // one item appears with each stage, in the order in which the player has placed them
        var slotOfNextItem = placedSlots.ElementAtOrDefault(model.ShownStageCount);
        var isComplete = placedItems == SlotCount;
        if (isComplete)
        {
            model.AddNextStage(requiredStageCount: placedItems, slotOfNextItem, onEnd: DoCompletedStatueFeedback, waitSeconds: 0);
            return;
        }

        model.AddNextStage(requiredStageCount: placedItems, slotOfNextItem, onEnd: PresentNewStage, waitSeconds: time_part_feedback);
    }

    /// <summary>Shows the new stage from nearer, while people cheer. The rewards follow soon, or as soon as the player taps.</summary>
    void PresentNewStage()
    {
        ProgressSign?.ShowProgress(GetPlacedItems(), SlotCount);
        statueModelComponent.NullIfDestroyed()?.PresentNewStage();
        MoveCamera(statueModelComponent?.newStageCamera);
        RunAfterEffects(EndCityAnimation, pauseSeconds: SecondsBeforeRewards);
    }

    /// <summary>Returns the player to the city's main page after a stage was added.</summary>
    void EndCityAnimation()
    {
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        GameData.CityAnimation.AllowTaps();
        ShowRewardsAndReturnToCity();
    }

    /// <summary>Lets the rewards fly from the monument to the balances, without any buttons. Then the player returns to the city's main page.</summary>
    /// <param name="areRewardsWaiting">Whether rewards have waited for the end of a popup. They appear now, too.</param>
    public void ShowRewardsAndReturnToCity(bool areRewardsWaiting = false)
    {
        HelperCity.HidePagesExceptTopBar();
        const float rewardScale = 1.4f;
        LetNextRewardsAppearHere(rewardScale);
        var hasRewards = areRewardsWaiting || HelperCore.HasDelayedUpdates;
        AddDelayedRewardsToBalances();
        World.Routines.Start(ReturnToCityAfterRewards(hasRewards ? RewardSeconds : 0));
    }

    IEnumerator ReturnToCityAfterRewards(float seconds)
    {
        // an invisible loading screen keeps the player from tapping meanwhile
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            yield return new WaitSeconds(seconds);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
            FloatingSignCanvas.ShowAllSigns(World);
        }

        ReturnToCity();
    }

    /// <summary>Removes the crane beside the complete monument, and the chest in front of it. Called while the same chest, which the player has opened, hides the
    /// city.</summary>
    public void RemoveCraneAndChest() => statueModelComponent.NullIfDestroyed()?.RemoveCraneAndChest();

    /// <summary>Adds the rewards for the monument to the shown balances. They were held back during the animation.</summary>
    static void AddDelayedRewardsToBalances() => HelperCore.ApplyDelayedUpdates();

    /// <summary>Celebrates the complete monument, and then shows the reward for its collection.</summary>
    void DoCompletedStatueFeedback()
    {
        // the view stays where the player sees the fireworks, and how the crane leaves
        StopWaitingEffects();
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

        // moves the monument to the left side of the screen, so that the popup doesn't cover it
        HelperCore.ShowSecondaryCamera(modelComponent?.buildingCamera, cameraCollectCollectionScreenPosition);
        yield return new WaitSeconds(SecondsBeforePopup);
        Send(new TriggerOpenPopup(DecorationPageNames.MonumentReward));
    }

    /// <summary>Updates the monument's sign. Called after the player has collected the reward.</summary>
    public void OnEndRepairStatue()
    {
        UpdateUiBuildingView();

        // the popup no longer needs the right side of the screen, and the rewards will fly from the middle
        MoveCamera(modelComponent?.buildingCamera);
    }

    /// <summary>Applies the server's record of a monument that the server has just completed, and shows the whole monument.</summary>
    public void SetResponseRepairStatue(StatueBuildingSaveData statue)
    {
        settingsStatueBuilding = FindSettings(statue.statueConfigId);
        statue.settingsStatueBuildingScriptable = settingsStatueBuilding;
        statueBuildingSave = statue;
        GameData.PlayerCity.UpdateStatueBuilding(statue);

        ShowNormalColours(modelComponent.NullIfDestroyed());
        ShowPlacedItems(statueModelComponent);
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
        var needsMaintenance = GetBuildingStatus() == BuildingStatus.MAINTENANCE;
        if (!needsMaintenance)
            OpenPopupAboutMonument();
        DoTapFeedback();
    }

    void OpenPopupAboutMonument() => DoNormalAction();

    /// <summary>Opens the popup about the monument.</summary>
    protected override void DoNormalAction()
    {
        Send(new TriggerChangePage(CityPages.EmptyPage));
        Send(new TriggerOpenMainStatuePopup());
    }

    protected override void DoMaintenanceAction() { }
}
