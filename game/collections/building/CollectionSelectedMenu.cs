using Vantor.Scout;

using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>The page of one collection, shown over its 3D room. The player places items and collects the reward here.</summary>
public partial class CollectionSelectedMenu : Component
{
    /// <summary>The seconds in which a placed item falls onto its stand.</summary>
    const float FallSeconds = 0.42f;

    /// <summary>The seconds in which the last missing item of a collection falls onto its stand.</summary>
    const float LastFallSeconds = 1.1f;

    /// <summary>The seconds from the flash of one pedestal to the flash of the next one, when a collection is complete.</summary>
    const float LampSeconds = 0.22f;

    /// <summary>The amount by which the pitch of the sound rises from one pedestal's flash to the next.</summary>
    const float PitchStep = 0.12f;

    public Text collectionName = null!, rarityText = null!;
    public RarityContent rarityContent = null!;
    public CollectionStatueMilestoneView[] statueMilestoneView = [];
    public ValueBar[] networthValue = [];
    public FillBar colectionStatusBar = null!;

    /// <summary>The text that says how many items of the collection are placed.</summary>
    public Text placedItemCountText = null!;
    public CanvasGroupTransition exitButton = null!, buttonShowAllItems = null!,
        buttonResetShowAllItems = null!, initialTransition = null!, storyButton = null!;
    public CollectionCompletedView collectionCompletedView = null!;
    public CollectionRewardsView rewardsView = null!;
    public CollectionCompletedLoreView loreView = null!;
    public Collection3DController collection3DController = null!;

    /// <summary>The seconds for which the whole room is shown after an item was placed, before the camera moves to the item.</summary>
    public float timeAddItemFeedback = 1.2f;

    /// <summary>The seconds for which the whole room is shown after the last missing item was placed.</summary>
    public float timeLastItemFeedback = 3;

    /// <summary>The button that offers a search by the scout, who finds auctions with missing items.</summary>
    public ScoutButtonController scoutButton = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner placingRunner = new();

    /// <summary>The collection whose room the page shows, or null while no room is open.</summary>
    CollectionItemData? collectionItemData;

    /// <summary>The collection whose reward or completion is being shown, or null.</summary>
    CollectionSaveData? openedCollectionReward;
    Action goCityCallback = static () => { };

    /// <summary>The number of the slot to fill as soon as the collection's room opens, or 0.</summary>
    int slotToFill;

    /// <summary>The id of the collection whose room was open last.</summary>
    public string? lastCollectionId { get; private set; }

    static RuntimeCollectionsScriptable Collections => GameData.Get<RuntimeCollectionsScriptable>();

    protected override void OnCreated()
    {
        listeners.Add<OnCollectionItemAdded>(OnAddItemCollection).Add<OnReceivedCollectionReward>(OnReceivedReward);
        collection3DController.SetPiAddItemCallback(OnClickAddItem);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetGoCityCallback(Action callback) => goCityCallback = callback;

    public PinCollection? GetPinCollectionByItemId(string itemConfigId) => collection3DController.GetPinCollectionByItemId(itemConfigId);

    // --- what is shown

    /// <summary>Fills the page when it opens.</summary>
    public void FillView() => Fill().Forget();

    async Task Fill()
    {
        var slotNumber = slotToFill;
        slotToFill = 0;

        // covers the page until the first room is loaded
        if (!initialTransition.hasEntered && !collection3DController.HasSpawnedCollection())
            initialTransition.Show();
        if (Collections.CurrentData.selectedSlotCollection is not { } selected)
            return;

        HideExit(hide: false);
        var isSameCollection = collectionItemData?.collectionData == selected.collectionData;
        collectionItemData = selected;
        SetCellStateUI(update: isSameCollection);

        // offers a search by the scout when the collection lacks only one item
        if (selected.collectionSaveData?.GetAmountEmptySlots() == 1)
            scoutButton.SchedulerCollectorPopup();

        await collection3DController.SetRunningCollection();
        initialTransition.Hide();
        if (selected == collectionItemData)
            ContinueInOpenRoom(selected, slotNumber);
    }

    /// <summary>Opens the reward of a complete collection, or else places the item that the player has chosen on the item's page.</summary>
    void ContinueInOpenRoom(CollectionItemData collection, int slotNumber)
    {
        if (collection.collectionSaveData?.CanReceiveReward() == true)
        {
            OpenCompletedCollectionView();
            return;
        }

        var pin = collection3DController.GetPinCollectionBySlot(slotNumber);
        if (pin?.CanPlaceItem == true)
            OnClickAddItem(pin);
    }

    /// <summary>Sets the slot that is filled with the player's matching item as soon as the collection's room opens.</summary>
    public void PlaceItemWhenRoomOpens(int slotNumber) => slotToFill = slotNumber;

    public void SetMenu(bool update)
    {
        if (collectionItemData is not null)
            SetCellStateUI(update);
    }

    /// <summary>Shows the name and the progress of the open collection, and the buttons that are of use for it.</summary>
    /// <param name="update">True if the page already shows this collection. Bars then move from their previous value to the new one.</param>
    public void SetCellStateUI(bool update)
    {
        var collection = collectionItemData!.collectionData;
        var save = collectionItemData.collectionSaveData;
        collectionName.Content = save is null ? "???" : HelperCore.GetLocalizedCollection(collection);
        rarityContent.Fill((int)collection.rarity);
        rarityText.Content = HelperCore.GetLocalizedRarity(collection.rarity, firstLetterUppercase: true);
        ShowProgress(collectionItemData, isAlreadyShown: update);
        ShowNetworth(collection, save, isAlreadyShown: update);
        ShowButtons(save);
        scoutButton.Fill(ScoutType.COLLECTION, collection.collectionId, ScoutFactory.COLLECTION_POPUP_LOCATION);
    }

    void ShowProgress(CollectionItemData collection, bool isAlreadyShown)
    {
        var save = collection.collectionSaveData;
        if (!isAlreadyShown)
            colectionStatusBar.ResetBar();
        colectionStatusBar.SetTargetFillValue(save?.GetTotalProgress() ?? 0);
        placedItemCountText.Content = save is null ? "" : GetPlacedItemsText(save);

        foreach (var milestone in statueMilestoneView)
        {
            if (!isAlreadyShown)
                milestone.ResetMilestone();
            milestone.SetMilestone(collection, update: isAlreadyShown);
        }
    }

    static string GetPlacedItemsText(CollectionSaveData save) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "great_finds_placed"), save.GetFilledSlotCount(), save.slotsData.Length);

    void ShowNetworth(CollectionData collection, CollectionSaveData? save, bool isAlreadyShown)
    {
        var maxNetworth = collection.GetMaxPossibleNetworth();
        var networth = 0;
        if (save is not null)
            networth = save.HasCompletedMaxTimes() ? maxNetworth : GameData.CollectionSettings.GetCollectionCurrentSumNW(collection, save);
        foreach (var networthBar in networthValue)
            networthBar.SetValues(networth, maxNetworth, force: !isAlreadyShown);
    }

    /// <summary>Shows the button for the collection's story, and the one that shows all items, once they are of use.</summary>
    void ShowButtons(CollectionSaveData? save)
    {
        var wasCompleted = save?.HasCompletedAtLeastOnceTime() == true;
        var canCompleteAgain = save is not null && RuntimeCollectionsScriptable.CheckCompleteAgain(save);
        buttonShowAllItems.DoTween(canCompleteAgain);
        buttonResetShowAllItems.Hide();
        storyButton.DoTween(wasCompleted);
    }

    public void HideExit(bool hide) => exitButton.DoTween(!hide);

    /// <summary>Shows all items that were ever placed in the collection, or only those that are placed now.</summary>
    public void ShowAllItems(bool show)
    {
        buttonShowAllItems.DoTween(!show);
        buttonResetShowAllItems.DoTween(show);
        if (show)
            collection3DController.ShowAllCollection();
        else
            collection3DController.SendUpdateCollection3D();
    }

    /// <summary>Removes the room and clears the selected collection. Also called when the page is rebuilt while a room is open.</summary>
    public void ClearRoom()
    {
        collection3DController.DeselectAllItems();
        collection3DController.TurnOnItemCamera(false);
        collection3DController.ResetSlots();
        collection3DController.DespawnCollection();
        lastCollectionId = Collections.CurrentData.selectedSlotCollection?.collectionData.collectionId;
        Collections.CurrentData.ResetSelectedCollection();
        collectionItemData = null;
    }

    /// <summary>Returns to the list of collections.</summary>
    public void Close()
    {
        ClearRoom();
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerChangeSubPage(CollectionPageNames.CollectionListPage));
    }

    public void OpenStory() => loreView.Fill();

    // --- placing an item

    public void OnClickAddItem(PinCollection pinCollection) =>
        PlaceItem(pinCollection.GetCollectionId(), pinCollection.GetSlotNumber(), pinCollection).Forget();

    Task PlaceItem(string collectionId, int slotNumber, PinCollection pin) =>
        placingRunner.RunUnlessBusy(() => RequestPlacement(collectionId, slotNumber, pin));

    /// <summary>Places the player's item in a slot on the server, and tells the rest of the game.</summary>
    static async Task RequestPlacement(string collectionId, int slotNumber, PinCollection pin)
    {
        if (GameData.CollectionSettings.GetCollectionDataById(collectionId) is not { } collection)
            return;

        pin.ShowAddButton(false);
        var isBigFive = collection.collectionType == CollectionType.BIG_5;
        var result = await Collections.CurrentData.AddItemCollection(collectionId, slotNumber, isBigFive);
        if (!result.TryGetResponse(out var response))
            return;

        GameData.PreloadState.LoadAgain(EndpointType.GetCatalogInfo);
        RuntimeCollectionScriptableData.AddSettingsTo(response.collectionData);
        var save = Collections.CurrentData.UpdateCollectSave(response.collectionData);
        if (isBigFive)
            RuntimeCollectionScriptableData.lastBigFiveCollectionAddedItem = collectionId;
        Send(new OnCollectionItemAdded(save, collection.GetSlotItemIdConfig(slotNumber) ?? "", slotNumber, save.GetAmountEmptySlots()));
    }

    /// <summary>Shows how the placed item falls onto its pedestal, if this page is open.</summary>
    void OnAddItemCollection(OnCollectionItemAdded added)
    {
        if (!Object.IsActiveInHierarchy)
            return;
        if (Collections.CurrentData.selectedSlotCollection is not { } selected)
            return;
        if (selected.collectionData.collectionId != added.collectionAddedItem.collectionId)
            return;

        HideExit(hide: true);
        collection3DController.ResetSlots();
        collectionItemData = selected;
        selected.collectionSaveData = added.collectionAddedItem;
        Collections.CurrentData.SetSelectedItemCollection(selected);
        StartRoutine(ShowPlacedItem(added));
    }

    /// <summary>Lets the placed item fall onto its pedestal, and then opens the item's page. The player can't do anything until then.</summary>
    IEnumerator ShowPlacedItem(OnCollectionItemAdded added)
    {
        var isLastItem = added.numberSlotsAvailable == 0;
        var input = GameData.InputState;
        input.SetLockInputs(true);
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            var feedbackStart = World.Time.ScaledSeconds;
            var pedestal = collection3DController.GetCollectionPositionByIndex(added.addItemSlotNumber);
            var fallSeconds = isLastItem ? LastFallSeconds : FallSeconds;
            var fall = pedestal is null ? null : StartRoutine(pedestal.AnimateItemPlacement(fallSeconds));

            // updates the room and the page while the item is falling
            collection3DController.UpdateCollection3D(updateSlotsToo: false);
            SetCellStateUI(update: true);

            if (fall is not null)
                yield return fall;
            HelperCore.TriggerAudio(AudioList.COLLECTIONS_ADD_ITEM);

            // if the placed item completes the collection, celebrates this before the camera moves to the item
            if (isLastItem)
            {
                feedbackStart = World.Time.ScaledSeconds;
                yield return StartRoutine(CelebrateCompletion());
            }

            // lets the player look at the result for the rest of the usual time
            var feedbackSeconds = isLastItem ? timeLastItemFeedback : timeAddItemFeedback;
            var elapsedSeconds = (float)(World.Time.ScaledSeconds - feedbackStart);
            var remainingSeconds = feedbackSeconds - elapsedSeconds;
            if (remainingSeconds > 0)
                yield return new WaitSeconds(remainingSeconds);

            collection3DController.SelectItemByIndex(added.addItemSlotNumber, openSelectedPage: true);
            yield return WaitEndOfFrame.Instance;
        }
        finally
        {
            input.SetLockInputs(false);
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }

    /// <summary>Lets the items on the pedestals flash one after another, each with a higher sound, then starts the room's animations.</summary>
    IEnumerator CelebrateCompletion()
    {
        if (collection3DController.CollectionRoom is not { } room)
            yield break;

        for (var index = 0; index < room.itemsPositions.Count; index++)
        {
            room.itemsPositions[index].FlashItem();
            PlayFlashSound(pitch: 1 + PitchStep * index);
            yield return new WaitSeconds(LampSeconds);
        }

        room.partAnimator.StartAnimation();
        HelperCore.TriggerAudio(AudioList.COLLECTIONS_REVEAL);
        ThrowConfetti(room.Object);
    }

    static void PlayFlashSound(float pitch)
    {
        var sound = new PlayAudioData { audioClip = AudioList.GENERIC_COLLECT, audioType = AudioType.SFX, useCustomPitch = true, pitch = pitch };
        Send(new TriggerAudio(sound));
    }

    static void ThrowConfetti(SceneObject room)
    {
        var confettiObject = new SceneObject("confetti", room) { LocalPosition = new(0, 1.4f, 0.4f) };
        var confetti = confettiObject.Add<ParticleEffect>(static confetti => confetti.Style = ParticleStyle.Confetti with
        {
            StartArea = new(5, 0, 2),
            SizeOverTime = new(0.9f, 0.9f, 0.4f),
            Speed = new(0, 4.6f, 0),
        });

        // the confetti that has started flies on, but no more follows
        confetti.Stop();
    }

    // --- completing

    /// <summary>Opens the reward for a complete collection, unless the player has already received this reward.</summary>
    public void OpenCompletedCollectionView(CollectionData collectionData, CollectionSaveData completedCollection)
    {
        // does nothing if the reward is already open, because a tap and the return to the room can both open it
        if (openedCollectionReward is not null || !completedCollection.CanReceiveReward())
            return;

        openedCollectionReward = completedCollection;
        Send(new OnCollectionCompleted(completedCollection));
        HideExit(hide: true);
        if (collectionData.collectionType == CollectionType.BIG_5)
            ShowCompletionMessage(collectionData, completedCollection);
        else
        {
            rewardsView.FillCollection(completedCollection);
            rewardsView.OpenAnimateRewardPage(EndBoxAnimation);
        }
    }

    /// <summary>Shows only a message for a Big Five collection, because the player collects its reward at the monument in the city.</summary>
    void ShowCompletionMessage(CollectionData collection, CollectionSaveData save)
    {
        collectionCompletedView.Fill(collection, save, GoToMonument);
        collectionCompletedView.Open();

        void GoToMonument()
        {
            openedCollectionReward = null;
            goCityCallback();
        }
    }

    /// <summary>Opens the reward of the collection whose room is open.</summary>
    public void OpenCompletedCollectionView()
    {
        var save = collectionItemData?.collectionSaveData;
        if (save is not null)
            collectionItemData!.callbackCompleteCollection?.Invoke(collectionItemData.collectionData, save);
    }

    /// <summary>Collects the collection's reward from the server when the animation of the reward box has ended.</summary>
    void EndBoxAnimation() => CollectReward().Forget();

    /// <summary>Collects the reward on the server, and shows it. If that fails, the player can open the reward box again.</summary>
    async Task CollectReward()
    {
        if (openedCollectionReward is not { } opened)
            return;

        var result = await Collections.CurrentData.CollectRewardCollection(opened.collectionId);
        if (!result.TryGetResponse(out var response))
        {
            openedCollectionReward = null;
            return;
        }

        rewardsView.FillRewards(response.collectionData.rewardsData, OnCloseRewardsAnimation);
        RuntimeCollectionScriptableData.AddSettingsTo(response.collectionData);
        var save = Collections.CurrentData.UpdateCollectSave(response.collectionData);
        Send(new OnReceivedCollectionReward(save));
    }

    /// <summary>Shows the collection's new progress after the player has received its reward, if the collection's room is open.</summary>
    void OnReceivedReward(OnReceivedCollectionReward received)
    {
        if (!Object.IsActiveInHierarchy)
            return;
        if (collectionItemData is not { } item)
            return;
        if (item.collectionData.collectionId != received.collectionReceiveReward.collectionId)
            return;

        item.collectionSaveData = received.collectionReceiveReward;
        Collections.CurrentData.SetSelectedItemCollection(item);
        collection3DController.UpdateCollection3D(updateSlotsToo: true);
        SetCellStateUI(update: true);
    }

    /// <summary>Allows the player to leave the room after the reward was collected.</summary>
    void OnCloseRewardsAnimation()
    {
        var collectedReward = openedCollectionReward;
        openedCollectionReward = null;
        HideExit(hide: false);
        if (collectedReward is not null)
            Send(new OnAllCollectionRewardsCollected(collectedReward.collectionId));
    }
}
