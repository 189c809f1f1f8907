namespace Vantor.UI;

/// <summary>Presents the collections of which the player has just got the first item, one after another.</summary>
public partial class GlobalCollectionUnlockedView : CollegeCollectionUnlokedView
{
    /// <summary>The row with two buttons: one opens the collections, the other one closes the presentation.</summary>
    public SceneObject mainButtons = null!;
    public SceneObject continueButton = null!;

    /// <summary>The button that ends the presentation without showing the remaining collections.</summary>
    public SceneObject skipButton = null!;

    /// <summary>New collections are presented when no other window has been open for this many seconds.</summary>
    const float RequiredIdleSeconds = 0.3f;

    /// <summary>The number of presentations that the player can close only with a button. All later presentations close at any tap.</summary>
    const int PresentationsClosedByButton = 3;
    const string ShownCountKey = "new_collections_shown";

    readonly Listeners listeners = new();
    readonly List<string> queuedCollections = [];

    /// <summary>The ids of all items that the player has received since the game was started. Some may not have reached the storage yet.</summary>
    readonly HashSet<string> receivedItemIds = [];

    /// <summary>True from the moment when the first collection is queued until all are presented. The view itself opens later, when the game is idle.</summary>
    bool isPresenting;

    /// <summary>True if the player can close the current presentation by a tap anywhere on the screen.</summary>
    bool closesByAnyTap;

    /// <summary>True while no more collections follow the shown one.</summary>
    public bool isLastCollection { get; private set; }

    NewCollectionsPresentationState PresentationState => World.GetSingleton<NewCollectionsPresentationState>();

    protected override void OnCreated() => listeners.Add<OnNewItemsInInventory>(found => QueueNewCollections(found.newItems)).Add<OnSceneLoaded>(OnSceneLoaded);

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        PresentationState.IsPresentationOpen = false;
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;
    }

    void OnSceneLoaded(OnSceneLoaded loaded)
    {
        if (loaded.sceneName == GameSceneNames.City)
            UpdateButtons();
    }

    /// <summary>Queues a presentation for each collection of which the player has just got the first item.</summary>
    void QueueNewCollections(List<RuntimeItemData> items)
    {
        // does nothing while the album isn't loaded, because every collection would seem new
        if (GameData.Catalog.catalogSaveData is null)
            return;

        receivedItemIds.UnionWith(items.Select(static item => item.itemConfigId));
        foreach (var item in items)
        {
            var collection = item.itemConfig?.Data.GetCollection();
            if (collection is not null && MustPresent(collection))
                queuedCollections.Add(collection.collectionId);
        }

        if (queuedCollections.Count > 0 && !isPresenting)
            ShowNewCollections().Forget();
    }

    /// <summary>Returns whether the player has just got the first item of a collection that is neither queued nor being presented.</summary>
    bool MustPresent(CollectionData collection)
    {
        var isQueued = queuedCollections.Contains(collection.collectionId);
        var isShown = isPresenting && collectionData == collection;
        if (!collection.IsEnable() || isQueued || isShown)
            return false;

        // the catalog doesn't contain the new item yet
        var isFirstItem = !Array.Exists(collection.slotsData, static slot => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId));
        return isFirstItem;
    }

    /// <summary>Returns true while the player is leaving an auction, or hasn't yet read the message that the bought items have arrived.</summary>
    static bool IsReturningFromAuction() => GameData.Gameplay.isLeavingAuction || GameData.Gameplay.hasUnreadItemArrival;

    /// <summary>Returns true while new collections can't be presented yet, for example because a popup is open or a building is being animated.</summary>
    static bool IsBusy() => IsReturningFromAuction() || GameData.Pages.HasPopupOpen || GameData.CityAnimation.IsRunning
        || WaitRequirementNoLoadingScreen.IsLoadingScreenShown
        || Array.Exists(IPopupBlocker.All, static blocker => blocker is not CollectionUnlockPopupBlocker && blocker.IsActive);

    /// <summary>Presents all queued collections as soon as the game is idle. Drops them during the first tutorials.</summary>
    async Task ShowNewCollections()
    {
        var isInFirstTutorials = HelperCore.HasTutorial() && !HelperCore.CheckTutorial(TutorialStageType.Haul);
        if (isInFirstTutorials)
        {
            queuedCollections.Clear();
            return;
        }

        isPresenting = true;
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true;
        try
        {
            await Wait.NextFrame();
            await WaitUntilIdle();
            if (!IsDestroyed)
                await PresentQueuedCollections();
        }
        finally
        {
            isPresenting = false;
            RuntimeCollectionScriptableData.globalCollectionPageIsOpen = false;
            PresentationState.IsPresentationOpen = false;
            if (!IsDestroyed)
                Close();
        }
    }

    async Task PresentQueuedCollections()
    {
        PresentationState.IsPresentationOpen = true;
        Open();

        BlockAccidentalTaps();
        while (!IsDestroyed && queuedCollections.Count > 0)
            await PresentNextCollection();
    }

    static void BlockAccidentalTaps() => AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();

    /// <summary>If the game is busy, waits until it has been idle for a moment.</summary>
    async Task WaitUntilIdle()
    {
        if (IsDestroyed || !IsBusy())
            return;

        var idleSeconds = 0f;
        while (!IsDestroyed && idleSeconds < RequiredIdleSeconds)
        {
            await Wait.NextFrame();
            idleSeconds = IsBusy() ? 0 : idleSeconds + World.Time.DeltaSeconds;
        }
    }

    /// <summary>Shows the first queued collection until the player continues.</summary>
    async Task PresentNextCollection()
    {
        var collectionId = queuedCollections[0];
        queuedCollections.RemoveAt(0);
        isLastCollection = queuedCollections.Count == 0;
        FillCollection(collectionId);
        UpdateButtons();

        // only a button closes the first presentations, and any tap closes the later ones
        var previousPresentations = PlayerPrefs.GetInt(ShownCountKey);
        closesByAnyTap = previousPresentations >= PresentationsClosedByButton;
        PlayerPrefs.SetInt(ShownCountKey, previousPresentations + 1);

        await WaitUntilPlayerContinues();
    }

    void OnBackgroundTap()
    {
        if (closesByAnyTap)
            Continue();
    }

    /// <summary>Shows the button that continues. If more collections follow, also shows the button that skips them.</summary>
    public void UpdateButtons()
    {
        continueButton.SetActive(true);
        skipButton.SetActive(!isLastCollection);
        mainButtons.SetActive(false);
    }

    public override void GoToCollections()
    {
        Continue();
        Send(new TriggerClosePopup(closeAllPopups: true));
        base.GoToCollections();
    }

    public override void AddLater() => Continue();

    /// <summary>Ends the presentation without showing the queued collections.</summary>
    void SkipAll()
    {
        queuedCollections.Clear();
        Continue();
    }

    /// <summary>Closes the shown collection. The next one follows, if there is one.</summary>
    public static void Continue() => Send(new OnCloseGlobalCollectionUnlocked());

    static Task WaitUntilPlayerContinues() => HelperCore.WaitEvent<OnCloseGlobalCollectionUnlocked>();

    /// <summary>Holds whether new collections are being shown.</summary>
    sealed class NewCollectionsPresentationState
    {
        public bool IsPresentationOpen;
    }

    /// <summary>Keeps other windows from opening by themselves while new collections are shown.</summary>
    sealed class CollectionUnlockPopupBlocker : IPopupBlocker
    {
        public bool IsActive => World.Current.GetSingleton<NewCollectionsPresentationState>().IsPresentationOpen;

        public bool IsShowingReward => RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
    }

    /// <summary>Lets existing players close all presentations by a tap when they start the game on a new device.</summary>
    sealed class CollectionOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => PlayerPrefs.SetInt(ShownCountKey, PresentationsClosedByButton);
    }
}
