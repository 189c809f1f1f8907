using Vantor.Scout;

using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>The page of one collection, shown over its 3D room. The player places items and collects the reward here.</summary>
public partial class CollectionSelectedMenu : Component
{
    /// <summary>The seconds in which a placed item falls onto its stand.</summary>
    const float FallSeconds = 0.42f;

    /// <summary>The seconds in which the last missing item of a collection falls onto its stand.</summary>
    const float LastFallSeconds = 0.9f;

    /// <summary>The seconds from the flash of one pedestal to the flash of the next one, when a collection is complete.</summary>
    const float SecondsBetweenFlashes = 0.22f;

    /// <summary>The seconds in which the view returns to the whole room, and those for which the confetti is shown before the reward.</summary>
    const float SecondsBeforeCelebration = 0.5f, ConfettiSeconds = 1.2f;

    /// <summary>Value of <see cref="slotToFill"/> if no slot must be filled.</summary>
    const int NoSlot = 0;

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
    public float timeLastItemFeedback = 2;

    /// <summary>The button that offers a search by the scout, who finds auctions with missing items.</summary>
    public ScoutButtonController scoutButton = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner placingRunner = new();

    /// <summary>The collection whose room the page shows, or null while no room is open.</summary>
    CollectionItemData? collectionItemData;

    /// <summary>The collection whose reward or completion is being shown, or null.</summary>
    CollectionSaveData? openedCollectionReward;
    Action goCityCallback = static () => { };

    /// <summary>The number of the slot to fill as soon as the collection's room opens, or <see cref="NoSlot"/>.</summary>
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
    public void FillView() => OpenSelectedCollection().Forget();

    /// <summary>Shows the selected collection and loads its room. Then opens its reward, or places the item that the player has chosen.</summary>
    async Task OpenSelectedCollection()
    {
        var chosenSlot = slotToFill;
        slotToFill = NoSlot;

        // covers the page at once, until a room is loaded
        var hasRoom = collection3DController.HasSpawnedCollection();
        if (!hasRoom && !initialTransition.hasEntered)
            initialTransition.SetState(true);

        if (Collections.CurrentData.selectedSlotCollection is not { } selected)
            return;

        ShowCollection(selected);
        await collection3DController.SetRunningCollection();
        initialTransition.Hide();

        // the player may have opened another collection while the room was loading
        var isStillOpen = selected == collectionItemData;
        if (isStillOpen)
            OpenRewardOrPlaceItem(selected, chosenSlot);
    }

    void ShowCollection(CollectionItemData collection)
    {
        // a reward that can be collected opens next, and the player must not leave before
        var hasReward = collection.collectionSaveData?.CanReceiveReward() == true;
        ShowExitButton(!hasReward);
        var isSameCollection = collectionItemData?.collectionData == collection.collectionData;
        collectionItemData = collection;
        UpdatePage(isAlreadyShown: isSameCollection);

        var lacksOnlyOneItem = collection.collectionSaveData?.GetAmountEmptySlots() == 1;
        if (lacksOnlyOneItem)
            OfferSearchByScout();
    }

    /// <summary>Opens the popup that offers a search for missing items, unless this has already happened a short time ago.</summary>
    void OfferSearchByScout() => scoutButton.SchedulerCollectorPopup();

    /// <summary>Opens the reward of a complete collection, or else places the item that the player has chosen on the item's page.</summary>
    /// <param name="chosenSlot">The slot of the item, or <see cref="NoSlot"/>.</param>
    void OpenRewardOrPlaceItem(CollectionItemData collection, int chosenSlot)
    {
        var isComplete = collection.collectionSaveData?.CanReceiveReward() == true;
        if (isComplete)
        {
            OpenCompletedCollectionView();
            return;
        }

        // does the same as a tap on the slot's plus button
        var plusButton = collection3DController.FindPlusButton(chosenSlot);
        if (plusButton?.CanPlaceItem == true)
            OnClickAddItem(plusButton);
    }

    /// <summary>Sets the slot that is filled with the player's matching item as soon as the collection's room opens.</summary>
    public void PlaceItemWhenRoomOpens(int slotNumber) => slotToFill = slotNumber;

    public void SetMenu(bool update)
    {
        if (collectionItemData is not null)
            UpdatePage(isAlreadyShown: update);
    }

    void UpdatePage(bool isAlreadyShown) => SetCellStateUI(isAlreadyShown);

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

    /// <summary>Shows the progress bar and, on it, the levels of the statue.</summary>
    void ShowProgress(CollectionItemData collection, bool isAlreadyShown)
    {
        var save = collection.collectionSaveData;

        // for a new collection, the bar begins to grow at 0
        if (!isAlreadyShown)
            colectionStatusBar.ResetBar();
        colectionStatusBar.SetTargetFillValue(save?.GetTotalProgress() ?? 0);
        placedItemCountText.Content = save is null ? "" : GetPlacedItemsText(save, save.GetFilledSlotCount());

        foreach (var milestone in statueMilestoneView)
        {
            // hides the level of the previous collection, so that the new one appears with an animation
            if (!isAlreadyShown)
                milestone.ResetMilestone();
            milestone.SetMilestone(collection, update: isAlreadyShown);
        }
    }

    static string GetPlacedItemsText(CollectionSaveData save, int shownItemCount) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "great_finds_placed"), shownItemCount, save.slotsData.Length);

    /// <summary>Shows the collection's net worth in comparison with the highest net worth that it can have.</summary>
    void ShowNetworth(CollectionData collection, CollectionSaveData? save, bool isAlreadyShown)
    {
        // the bar moves to the new value, unless it has shown another collection before
        var hasAnimation = isAlreadyShown;
        foreach (var networthBar in networthValue)
            networthBar.SetValues(GetNetworth(collection, save), collection.GetMaxPossibleNetworth(), force: !hasAnimation);
    }

    /// <summary>Returns the net worth that the player has got from the collection until now.</summary>
    static int GetNetworth(CollectionData collection, CollectionSaveData? save)
    {
        if (save is null)
            return 0;
        if (save.HasCompletedMaxTimes())
            return collection.GetMaxPossibleNetworth();

        return GameData.CollectionSettings.GetCollectionCurrentSumNW(collection, save);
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

    /// <summary>Shows or hides the button that leads back to the list of collections.</summary>
    void ShowExitButton(bool isShown) => HideExit(hide: !isShown);

    /// <summary>Shows all items that were ever placed in the collection, or only those that are placed now.</summary>
    public void ShowAllItems(bool show)
    {
        // one of these two buttons takes the place of the other
        buttonShowAllItems.DoTween(doEnable: !show);
        buttonResetShowAllItems.DoTween(doEnable: show);
        if (collectionItemData?.collectionSaveData is { } save)
            placedItemCountText.Content = GetPlacedItemsText(save, show ? save.slotsData.Length : save.GetFilledSlotCount());

        if (show)
            collection3DController.ShowAllCollection();
        else
            collection3DController.UpdateCollection3D(updateSlotsToo: true);
    }

    /// <summary>Removes the room and clears the selected collection. Also called when the page is rebuilt while a room is open.</summary>
    public void ClearRoom()
    {
        collection3DController.DeselectAllItems();
        collection3DController.TurnOnItemCamera(false);
        collection3DController.ResetSlots();
        collection3DController.DespawnCollection();

        // the list of collections scrolls to this one when it opens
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

        // hides the button that the player has tapped
        pin.ShowAddButton(false);
        var isBigFive = collection.collectionType == CollectionType.BIG_5;

        // the rewards appear when the item has reached its pedestal, and those of a Big Five collection in the city
        const bool areRewardsDelayed = true;
        var result = await Collections.CurrentData.AddItemCollection(collectionId, slotNumber, areRewardsDelayed);
        if (!result.TryGetResponse(out var response))
            return;

        // updates the album's data in the background
        GameData.PreloadState.LoadAgain(EndpointType.GetCatalogInfo);

        var newProgress = StoreProgress(response.collectionData);
        if (isBigFive)
            StoreLastBigFiveCollection(collectionId);
        var itemId = collection.GetSlotItemIdConfig(slotNumber) ?? "";
        Send(new OnCollectionItemAdded(newProgress, itemId, slotNumber, newProgress.GetAmountEmptySlots()));
    }

    static void StoreLastBigFiveCollection(string collectionId) => RuntimeCollectionScriptableData.lastBigFiveCollectionAddedItem = collectionId;

    /// <summary>Stores a collection that the server has sent. Returns the stored object, which may be another one.</summary>
    static CollectionSaveData StoreProgress(CollectionSaveData receivedProgress)
    {
        RuntimeCollectionScriptableData.LinkToSettings(receivedProgress);
        return Collections.CurrentData.UpdateCollectSave(receivedProgress);
    }

    /// <summary>Replaces the progress of a collection, also in the selection, from which the room reads it.</summary>
    static void SetProgress(CollectionItemData collection, CollectionSaveData progress)
    {
        collection.collectionSaveData = progress;
        Collections.CurrentData.SetSelectedItemCollection(collection);
    }

    /// <summary>Shows how the placed item falls onto its pedestal, if this page is open. If not, only adds the rewards for the item.</summary>
    void OnAddItemCollection(OnCollectionItemAdded added)
    {
        // this is the player's progress in the collection to which the item was added
        var newProgress = added.collectionAddedItem;
        var openCollection = Collections.CurrentData.selectedSlotCollection;
        var isRoomVisible = Object.IsActiveInHierarchy && openCollection?.collectionData.collectionId == newProgress.collectionId;
        if (!isRoomVisible)
        {
            AddRewardsToBalances(added);
            return;
        }

        // the player can't leave or place another item until the animation ends
        ShowExitButton(false);
        collection3DController.HidePlusButtons();

        collectionItemData = openCollection;
        SetProgress(openCollection!, newProgress);
        StartRoutine(ShowPlacedItem(added));
    }

    /// <summary>Lets the placed item fall onto its pedestal, and then opens the item's page. The player can't do anything until then.</summary>
    IEnumerator ShowPlacedItem(OnCollectionItemAdded added)
    {
        var input = GameData.InputState;
        input.SetLockInputs(true);
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            var startTime = World.Time.ScaledSeconds;
            var isLastItem = added.numberSlotsAvailable == 0;
            var fallSeconds = isLastItem ? LastFallSeconds : FallSeconds;
            try
            {
                yield return LetItemFall(added.addItemSlotNumber, fallSeconds);
            }
            finally
            {
                AddRewardsToBalances(added);
            }

            // starts the animations of a complete room
            collection3DController.UpdateCollection3D(updateSlotsToo: false);

            // the room of any other collection celebrates later, just before it shows the reward
            if (isLastItem && IsBigFive(added.collectionAddedItem.collectionId))
                yield return StartRoutine(CelebrateCompletion());

            // lets the player look at the whole room for the rest of the usual time
            var usualSeconds = isLastItem ? timeLastItemFeedback : timeAddItemFeedback;
            var elapsedSeconds = (float)(World.Time.ScaledSeconds - startTime);
            var remainingSeconds = usualSeconds - elapsedSeconds;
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

    static bool IsBigFive(string collectionId) =>
        GameData.CollectionSettings.GetCollectionDataById(collectionId)?.collectionType == CollectionType.BIG_5;

    /// <summary>Lets the rewards for a placed item fly from its pedestal to the balances.</summary>
    void AddRewardsToBalances(OnCollectionItemAdded added)
    {
        // the rewards of a Big Five collection are added when the player is back in the city
        if (IsBigFive(added.collectionAddedItem.collectionId))
            return;

        if (Object.IsActiveInHierarchy && collection3DController.GetCollectionPositionByIndex(added.addItemSlotNumber) is { } pedestal)
            Send(new TriggerRewardStartPosition(pedestal.Object.Position + Vector3.UnitY));

        // since RequestPlacement, the balances on the screen have kept their old values. Now the rewards fly there
        HelperCore.ApplyDelayedUpdates();
    }

    /// <summary>Lets the item of a slot fall onto its pedestal, and then counts it on the page.</summary>
    IEnumerator LetItemFall(int slotNumber, float fallSeconds)
    {
        var pedestal = collection3DController.GetCollectionPositionByIndex(slotNumber);
        var fall = pedestal is null ? null : StartRoutine(pedestal.AnimateItemPlacement(fallSeconds));

        collection3DController.UpdateCollection3D(updateSlotsToo: false);
        if (fall is not null)
            yield return fall;

        UpdatePage(isAlreadyShown: true);
        HelperCore.TriggerAudio(AudioList.COLLECTIONS_ADD_ITEM);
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
            yield return new WaitSeconds(SecondsBetweenFlashes);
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

        // many pieces start at once in a low heap, and fly upwards to all sides
        var confetti = confettiObject.Add<ParticleEffect>(static confetti => confetti.Style = ParticleStyle.Confetti with
        {
            StartArea = new(2.4f, 1, 1),
            SizeOverTime = new(0.1f, 0.9f, 0.4f),
            Speed = new(0, 4.6f, 0),
        });

        // all pieces have started already, and no more follow
        confetti.Stop();
    }

    // --- completing

    /// <summary>Opens the reward for a complete collection, unless it is already open or was received before.</summary>
    public void OpenCompletedCollectionView(CollectionData collectionData, CollectionSaveData completedCollection)
    {
        var isAlreadyOpen = openedCollectionReward is not null;
        if (isAlreadyOpen || !completedCollection.CanReceiveReward())
            return;

        openedCollectionReward = completedCollection;
        Send(new OnCollectionCompleted(completedCollection));
        ShowExitButton(false);

        var isBigFive = collectionData.collectionType == CollectionType.BIG_5;
        if (isBigFive)
            ShowCompletionMessage(collectionData, completedCollection);
        else
            StartRoutine(CelebrateAndOfferReward(completedCollection));
    }

    /// <summary>Celebrates in the collection's room, and then shows a closed reward box, which the player opens.</summary>
    IEnumerator CelebrateAndOfferReward(CollectionSaveData completedCollection)
    {
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            yield return new WaitSeconds(SecondsBeforeCelebration);
            yield return StartRoutine(CelebrateCompletion());
            yield return new WaitSeconds(ConfettiSeconds);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }

        rewardsView.FillCollection(completedCollection);
        rewardsView.OpenAnimateRewardPage(callback: EndBoxAnimation);
    }

    /// <summary>
    /// Shows that a Big Five collection is complete, and then returns to the city. The player collects the reward there, at the collection's monument.
    /// </summary>
    void ShowCompletionMessage(CollectionData collection, CollectionSaveData save)
    {
        collectionCompletedView.Fill(collection, save, callbackClose: ReturnToCity);
        collectionCompletedView.Open();

        void ReturnToCity()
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

    /// <summary>Called when the player has opened the reward box.</summary>
    void EndBoxAnimation() => CollectReward().Forget();

    /// <summary>Collects the reward on the server, and shows it.</summary>
    async Task CollectReward()
    {
        if (openedCollectionReward is not { } completedCollection)
            return;

        var result = await Collections.CurrentData.CollectRewardCollection(completedCollection.collectionId);
        if (!result.TryGetResponse(out var response))
        {
            // lets the player open the reward again
            openedCollectionReward = null;
            return;
        }

        rewardsView.FillRewards(response.collectionData.rewardsData, onCloseCallback: OnCloseRewardsAnimation);
        var newProgress = StoreProgress(response.collectionData);
        Send(new OnReceivedCollectionReward(newProgress));
    }

    /// <summary>Shows the collection's new progress after the player has received its reward, if the collection's room is open.</summary>
    void OnReceivedReward(OnReceivedCollectionReward received)
    {
        if (!Object.IsActiveInHierarchy)
            return;
        if (collectionItemData is not { } openCollection)
            return;

        var newProgress = received.collectionReceiveReward;
        var isOpenCollection = newProgress.collectionId == openCollection.collectionData.collectionId;
        if (!isOpenCollection)
            return;

        SetProgress(openCollection, newProgress);
        UpdatePage(isAlreadyShown: true);

        // a collection that can be completed again has lost its items with the reward, but the player still sees them until the next visit
        var canCompleteAgain = RuntimeCollectionsScriptable.CheckCompleteAgain(newProgress);
        if (canCompleteAgain)
            ShowAllItems(show: true);
        else
            collection3DController.UpdateCollection3D(updateSlotsToo: true);
    }

    /// <summary>Allows the player to leave the room after the reward was collected.</summary>
    void OnCloseRewardsAnimation()
    {
        var collectedReward = openedCollectionReward;
        openedCollectionReward = null;
        ShowExitButton(true);
        if (collectedReward is not null)
            Send(new OnAllCollectionRewardsCollected(collectedReward.collectionId));
    }
}
