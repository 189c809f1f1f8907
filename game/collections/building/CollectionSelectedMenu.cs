using Vantor.Scout;

using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>One collection with its room: finds are placed here, and its reward is collected.</summary>
public partial class CollectionSelectedMenu : Component
{
    /// <summary>How long a find takes to fall: the last one of a collection is slow.</summary>
    const float FallSeconds = 0.42f, LastFallSeconds = 1.1f, LampSeconds = 0.22f, Tone = 0.12f;

    public Text collectionName = null!, rarityText = null!;
    public RarityContent rarityContent = null!;
    public CollectionStatueMilestoneView[] statueMilestoneView = [];
    public ValueBar[] networthValue = [];
    public FillBar colectionStatusBar = null!;

    /// <summary>Counts the finds on their way to the next statue, as the page with all collections does.</summary>
    public Text placedText = null!;
    public CanvasGroupTransition exitButton = null!, buttonShowAllItems = null!, buttonResetShowAllItems = null!, initialTransition = null!, storyButton = null!;
    public CollectionCompletedView collectionCompletedView = null!;
    public CollectionRewardsView rewardsView = null!;
    public CollectionCompletedLoreView loreView = null!;
    public Collection3DController collection3DController = null!;

    /// <summary>How long an added find is seen in its room before the player looks at it closely, and the same for the last one.</summary>
    public float timeAddItemFeedback = 1.2f, timeLastItemFeedback = 3;

    /// <summary>Offers a search for what is missing.</summary>
    public ScoutButtonController scoutButton = null!;

    readonly Listeners listeners = new();
    CollectionItemData? collectionItemData;
    CollectionSaveData? openedCollectionReward;
    Action goCityCallback = static () => { };
    int slotToFill;
    readonly OneAtATime adding = new();

    /// <summary>The one in which the player was last.</summary>
    public string? leftCollectionId { get; private set; }

    static RuntimeCollectionsScriptable Collections => Containers.Get<RuntimeCollectionsScriptable>();

    static CollectionsData Settings => Containers.Get<SettingsCollectionsScriptable>().Data;

    protected override void OnCreated()
    {
        listeners.Add<OnCollectionItemAdded>(OnAddItemCollection).Add<OnReceivedCollectionReward>(OnReceivedReward);
        collection3DController.SetPiAddItemCallback(OnClickAddItem);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetGoCityCallback(Action callback) => goCityCallback = callback;

    public PinCollection? GetPinCollectionByItemId(string itemConfigId) => collection3DController.GetPinCollectionByItemId(itemConfigId);

    // --- what is shown

    /// <summary>The page opens.</summary>
    public void FillView() => Fill().Forget();

    async Task Fill()
    {
        var slot = slotToFill;
        slotToFill = 0;
        if (!initialTransition.hasEntered && !collection3DController.HasSpawnedCollection())
            initialTransition.DoTween(true);
        if (Collections.CurrentData.selectedSlotCollection is not { } selected)
            return;
        HideExit(false);
        var update = collectionItemData?.collectionData == selected.collectionData;
        collectionItemData = selected;
        SetCellStateUI(update);
        // on entering, and when he comes back from the find that he has just placed
        if (selected.collectionSaveData?.GetAmountEmptySlots() == 1)
            scoutButton.SchedulerCollectorPopup();
        await collection3DController.SetRunningCollection();
        initialTransition.DoTween(false);
        if (selected != collectionItemData)
            return;
        if (selected.collectionSaveData is { } save && save.CanReceiveReward())
            OpenCompletedCollectionView();
        else if (collection3DController.GetPinCollectionBySlot(slot) is { CanAdd: true } pin)
            OnClickAddItem(pin);
    }

    /// <summary>Once the room is there again, its find drops in, as by the plus over the pedestal.</summary>
    public void FillOnReturn(int slotNumber) => slotToFill = slotNumber;

    public void SetMenu(bool update)
    {
        if (collectionItemData is not null)
            SetCellStateUI(update);
    }

    public void SetCellStateUI(bool update)
    {
        var (collection, save) = (collectionItemData!.collectionData, collectionItemData.collectionSaveData);
        collectionName.Content = save is null ? "???" : HelperCore.GetLocalizedCollection(collection);
        rarityContent.Fill((int)collection.rarity);
        rarityText.Content = HelperCore.GetLocalizedRarity(collection.rarity, firstLetterUppercase: true);
        if (!update)
            colectionStatusBar.ResetBar();
        colectionStatusBar.SetTargetFillValue(save?.GetTotalProgress() ?? 0);
        placedText.Content = save is null ? "" : TextFormat.Fill(StringTables.Get(Texts.Collection, "great_finds_placed"), save.GetCurrentPlaced(), save.slotsData.Length);
        foreach (var milestone in statueMilestoneView)
        {
            if (!update)
                milestone.ResetMilestone();
            milestone.SetMilestone(collectionItemData, update);
        }
        var most = collection.GetMaxPossibleNetworth();
        foreach (var worth in networthValue)
            worth.SetValues(save is null ? 0 : save.HasCompletedMaxTimes() ? most : Settings.GetCollectionCurrentSumNW(collection, save), most, force: !update);
        var again = save is not null && RuntimeCollectionsScriptable.CheckCompleteAgain(save);
        buttonShowAllItems.DoTween(again);
        buttonResetShowAllItems.DoTween(false);
        storyButton.DoTween(save?.HasCompletedAtLeastOnceTime() == true);
        scoutButton.Fill(ScoutType.COLLECTION, collection.collectionId, ScoutFactory.COLLECTION_POPUP_LOCATION);
    }

    public void HideExit(bool hide) => exitButton.DoTween(!hide);

    /// <summary>Shows the collection as it was when it was complete, or how far it is now.</summary>
    public void ShowAllItems(bool show)
    {
        buttonShowAllItems.DoTween(!show);
        buttonResetShowAllItems.DoTween(show);
        if (show)
            collection3DController.ShowAllCollection();
        else
            collection3DController.SendUpdateCollection3D();
    }

    /// <summary>Clears the room, also one in which the player stood when the page was built anew.</summary>
    public void LeaveRoom()
    {
        collection3DController.DeselectAllItems();
        collection3DController.TurnOnItemCamera(false);
        collection3DController.ResetSlots();
        collection3DController.DespawnCollection();
        leftCollectionId = Collections.CurrentData.selectedSlotCollection?.collectionData.collectionId;
        Collections.CurrentData.ResetSelectedCollection();
        collectionItemData = null;
    }

    public void Close()
    {
        LeaveRoom();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerChangeSubPage(CollectionPages.Select));
    }

    public void OpenStory() => loreView.Fill();

    // --- placing a find

    public void OnClickAddItem(PinCollection pinCollection) => Add(pinCollection.GetCollectionId(), pinCollection.GetSlotNumber(), pinCollection).Forget();

    Task Add(string collectionId, int slotNumber, PinCollection pin) => adding.Do(async () =>
    {
        if (Settings.GetCollectionDataById(collectionId) is not { } collection)
            return;
        pin.ShowAddButton(false);
        var isBigFive = collection.collectionType == CollectionType.BIG_5;
        if (await Collections.CurrentData.AddItemCollection(collectionId, slotNumber, isBigFive) is not { isSuccess: true, Result: { } answer })
            return;
        Containers.Get<RuntimePreloadScriptable>().Data.LoadAgain(EndpointType.GetCatalogInfo);
        RuntimeCollectionScriptableData.Link(answer.collectionData);
        var save = Collections.CurrentData.UpdateCollectSave(answer.collectionData);
        if (isBigFive)
            RuntimeCollectionScriptableData.lastBigFiveCollectionAddedItem = collectionId;
        Send(new OnCollectionItemAdded(save, collection.GetSlotItemIdConfig(slotNumber) ?? "", slotNumber, save.GetAmountEmptySlots()));
    });

    void OnAddItemCollection(OnCollectionItemAdded added)
    {
        if (!Object.ActiveInHierarchy || Collections.CurrentData.selectedSlotCollection is not { } selected || selected.collectionData.collectionId != added.collectionAddedItem.collectionId)
            return;
        HideExit(true);
        collection3DController.ResetSlots();
        collectionItemData = selected;
        selected.collectionSaveData = added.collectionAddedItem;
        Collections.CurrentData.SetSelectedItemCollection(selected);
        StartRoutine(ShowAdded(added));
    }

    IEnumerator ShowAdded(OnCollectionItemAdded added)
    {
        var input = Containers.Get<RuntimeInputStateScriptable>().Data;
        var isLast = added.numberSlotsAvailable == 0;
        input.SetLockInputs(true);
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            var begun = World.Time.Now;
            var falls = collection3DController.GetCollectionPositionByIndex(added.addItemSlotNumber) is { } position
                ? StartRoutine(position.DropIn(isLast ? LastFallSeconds : FallSeconds))
                : null;
            collection3DController.UpdateCollection3D(false);
            SetCellStateUI(true);
            if (falls is not null)
                yield return falls;
            HelperCore.TriggerAudio(AudioList.COLLECTIONS_ADD_ITEM);
            // the feast of the last one is seen to its end
            if (isLast)
            {
                begun = World.Time.Now;
                yield return StartRoutine(Celebrate());
            }
            var left = (isLast ? timeLastItemFeedback : timeAddItemFeedback) - (float)(World.Time.Now - begun);
            if (left > 0)
                yield return new WaitSeconds(left);
            collection3DController.SelectItemByIndex(added.addItemSlotNumber, true);
            yield return WaitEndOfFrame.One;
        }
        finally
        {
            input.SetLockInputs(false);
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }

    /// <summary>One after another the lamps flare up, each a tone higher, and the room wakes.</summary>
    IEnumerator Celebrate()
    {
        if (collection3DController.Room is not { } room)
            yield break;
        for (var index = 0; index < room.itemsPositions.Count; index++)
        {
            room.itemsPositions[index].Flash();
            Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.GENERIC_COLLECT, audioType = AudioType.SFX, useCustomPitch = true, pitch = 1 + Tone * index }));
            yield return new WaitSeconds(LampSeconds);
        }
        room.life.Wake();
        HelperCore.TriggerAudio(AudioList.COLLECTIONS_REVEAL);
        new SceneObject("confetti", room.Object) { LocalPosition = new(0, 1.4f, 0.4f) }.Add<Particles>(static confetti => confetti.Style = ParticleStyle.Confetti with { Area = new(5, 0, 2), Size = new(0.9f, 0.9f, 0.4f), Speed = new(0, 4.6f, 0) }).Stop();
    }

    // --- completing

    /// <summary>The callback of every cell of the grid.</summary>
    public void OpenCompletedCollectionView(CollectionData collectionData, CollectionSaveData completedCollection)
    {
        // button and return to the room both lead here
        if (openedCollectionReward is not null || !completedCollection.CanReceiveReward())
            return;
        openedCollectionReward = completedCollection;
        Send(new OnCollectionCompleted(completedCollection));
        HideExit(true);
        if (collectionData.collectionType == CollectionType.BIG_5)
        {
            // its monument pays for it
            collectionCompletedView.Fill(collectionData, completedCollection, () =>
            {
                openedCollectionReward = null;
                goCityCallback();
            });
            collectionCompletedView.Open();
            return;
        }
        rewardsView.FillCollection(completedCollection);
        rewardsView.OpenAnimateRewardPage(EndBoxAnimation);
    }

    public void OpenCompletedCollectionView()
    {
        if (collectionItemData is { collectionSaveData: { } save } item)
            item.callbackCompleteCollection?.Invoke(item.collectionData, save);
    }

    /// <summary>The box is open: what was in it is asked for now.</summary>
    void EndBoxAnimation() => CollectReward().Forget();

    async Task CollectReward()
    {
        if (openedCollectionReward is not { } opened)
            return;
        if (await Collections.CurrentData.CollectRewardCollection(opened.collectionId) is not { isSuccess: true, Result: { } answer })
        {
            openedCollectionReward = null;
            return;
        }
        rewardsView.FillRewards(answer.collectionData.rewardsData, OnCloseRewardsAnimation);
        RuntimeCollectionScriptableData.Link(answer.collectionData);
        Send(new OnReceivedCollectionReward(Collections.CurrentData.UpdateCollectSave(answer.collectionData)));
    }

    void OnReceivedReward(OnReceivedCollectionReward received)
    {
        if (!Object.ActiveInHierarchy || collectionItemData is not { } item || item.collectionData.collectionId != received.collectionReceiveReward.collectionId)
            return;
        item.collectionSaveData = received.collectionReceiveReward;
        Collections.CurrentData.SetSelectedItemCollection(item);
        collection3DController.UpdateCollection3D(true);
        SetCellStateUI(true);
    }

    void OnCloseRewardsAnimation()
    {
        var paid = openedCollectionReward;
        openedCollectionReward = null;
        HideExit(false);
        if (paid is not null)
            Send(new OnCollectionRewardClosed(paid.collectionId));
    }
}
