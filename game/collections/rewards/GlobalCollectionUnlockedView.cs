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
    const float QuietSeconds = 0.3f;

    /// <summary>The number of presentations that the player can close only with a button. All later presentations close at any tap.</summary>
    const int FullPresentations = 3;
    const string ShownCountKey = "new_collections_shown";

    readonly Listeners listeners = new();
    readonly List<string> queuedCollections = [];

    /// <summary>The ids of new items. They count as owned, although they may not have reached the storage yet.</summary>
    readonly HashSet<string> newItemIds = [];
    bool isPresenting, closesByAnyTap;

    public bool isLastCollection { get; private set; }

    protected override void OnCreated() => listeners.Add<OnNewItemsInInventory>(found => QueueNewCollections(found.newItems)).Add<OnSceneLoaded>(OnSceneLoaded);

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = World.GetSingleton<NewCollectionsPresentationState>().IsPresentationOpen = false;
    }

    void OnSceneLoaded(OnSceneLoaded loaded)
    {
        if (loaded.sceneName == GameSceneNames.City)
            UpdateButtons();
    }

    /// <summary>Queues a presentation for each collection of which the player has just got the first item.</summary>
    void QueueNewCollections(List<RuntimeItemData> items)
    {
        var catalog = GameData.Catalog;
        // does nothing while the album isn't loaded, because every collection would seem new
        if (catalog.catalogSaveData is null)
            return;

        newItemIds.UnionWith(items.Select(static item => item.itemConfigId));
        foreach (var item in items)
            if (item.itemConfig?.Data.GetCollection() is { } collection && collection.IsEnable() && !queuedCollections.Contains(collection.collectionId)
                && !(isPresenting && collectionData == collection) && !Array.Exists(collection.slotsData, slot => catalog.HasDiscoveredItem(slot.itemConfigId)))
                queuedCollections.Add(collection.collectionId);
        if (queuedCollections.Count > 0 && !isPresenting)
            ShowNewCollections().Forget();
    }

    /// <summary>Returns true while the player is leaving an auction, or hasn't yet read the message that the bought items have arrived.</summary>
    static bool IsReturningFromAuction() => GameData.Gameplay is var gameplay
        && (gameplay.isLeavingAuction || gameplay.hasUnreadItemArrival);

    /// <summary>Returns true while new collections can't be presented yet, for example because a popup is open or a building is being animated.</summary>
    bool IsBusy() => IsReturningFromAuction() || GameData.Pages.HasPopupOpen
        || GameData.CityAnimation.IsRunning
        || Array.Exists(IPopupBlocker.All, static blocker => blocker is not CollectionUnlockPopupBlocker && blocker.IsActive);

    async Task ShowNewCollections()
    {
        if (HelperCore.HasTutorial() && !HelperCore.CheckTutorial(TutorialStageType.Haul))
        {
            queuedCollections.Clear();
            return;
        }

        isPresenting = RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true;
        try
        {
            await Wait.NextFrame();
            while (!IsDestroyed && IsBusy())
            {
                for (var quietSeconds = 0f; !IsDestroyed && quietSeconds < QuietSeconds; quietSeconds = IsBusy() ? 0 : quietSeconds + World.Time.DeltaSeconds)
                    await Wait.NextFrame();
            }

            if (IsDestroyed)
                return;

            World.GetSingleton<NewCollectionsPresentationState>().IsPresentationOpen = true;
            Open();
            AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
            while (queuedCollections.Count > 0)
            {
                var collectionId = queuedCollections[0];
                queuedCollections.RemoveAt(0);
                isLastCollection = queuedCollections.Count == 0;
                FillCollection(collectionId);
                UpdateButtons();
                var shownCount = PlayerPrefs.GetInt(ShownCountKey);
                PlayerPrefs.SetInt(ShownCountKey, shownCount + 1);
                closesByAnyTap = shownCount >= FullPresentations;
                await HelperCore.WaitEvent<OnCloseGlobalCollectionUnlocked>();
                if (IsDestroyed)
                    return;
            }
        }
        finally
        {
            isPresenting = RuntimeCollectionScriptableData.globalCollectionPageIsOpen =
                World.GetSingleton<NewCollectionsPresentationState>().IsPresentationOpen = false;
            if (!IsDestroyed)
                Close();
        }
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

    void SkipAll()
    {
        queuedCollections.Clear();
        Continue();
    }

    public static void Continue() => Send(new OnCloseGlobalCollectionUnlocked());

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

    sealed class CollectionOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => PlayerPrefs.SetInt(ShownCountKey, FullPresentations);
    }
}
