namespace Vantor.UI;

/// <summary>Presents the collections of which the player has just got the first item, one after another.</summary>
public partial class GlobalCollectionUnlockedView : CollegeCollectionUnlokedView
{
    /// <summary>The buttons that lead to the collections or leave them for later.</summary>
    public SceneObject mainButtons = null!;
    public SceneObject continueButton = null!;

    /// <summary>The button that skips all further collections.</summary>
    public SceneObject skipButton = null!;

    /// <summary>The seconds for which nothing else may be open before new collections are presented. Other windows follow each other faster.</summary>
    const float Quiet = 0.3f;

    /// <summary>The number of presentations that close only by a button. All later ones close at any tap.</summary>
    const int Celebrated = 3;
    const string Shown = "new_collections_shown";

    /// <summary>Holds whether new collections are being shown.</summary>
    sealed class Stage
    {
        public bool IsTaken;
    }

    /// <summary>Keeps other windows from opening by themselves while new collections are shown.</summary>
    sealed class Pause : IQueuePause
    {
        public bool IsOn => World.Current.Slot<Stage>().IsTaken;

        public bool ShowsGain => RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
    }

    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();
    readonly Listeners listeners = new();
    readonly List<string> waiting = [];

    /// <summary>The ids of new items. They count as owned, although they may not have reached the storage yet.</summary>
    readonly HashSet<string> found = [];
    bool isPresenting, isKnown;

    public bool isLastCollection { get; private set; }

    protected override void OnCreated() => listeners.Add<OnNewItemsInInventory>(found => FindNew(found.newItems)).Add<OnSceneLoaded>(OnSceneLoaded);

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        RuntimeCollectionScriptableData.globalCollectionPageIsOpen = World.Slot<Stage>().IsTaken = false;
    }

    void OnSceneLoaded(OnSceneLoaded loaded)
    {
        if (loaded.sceneName == GameScenes.City)
            UpdateButtons();
    }

    /// <summary>Queues the collections that these items have begun. A collection is new if the catalog knows none of its items yet.</summary>
    void FindNew(List<RuntimeItemData> items)
    {
        var catalog = Containers.Get<RuntimeCatalogScriptable>().Data;
        // without the catalog, every collection would seem new
        if (catalog.catalogSaveData is null)
            return;
        found.UnionWith(items.Select(static item => item.itemConfigId));
        foreach (var item in items)
            if (item.itemConfig?.Data.GetCollection() is { } collection && collection.IsEnable() && !waiting.Contains(collection.collectionId)
                && !(isPresenting && collectionData == collection) && !Array.Exists(collection.slotsData, slot => catalog.HasDiscoveredItem(slot.itemConfigId)))
                waiting.Add(collection.collectionId);
        if (waiting.Count > 0 && !isPresenting)
            ShowNewCollections().Forget();
    }

    /// <summary>Returns true while the player returns from an auction, or hasn't read yet that the car has arrived.</summary>
    static bool IsComingHome() => Containers.Get<RuntimeGameplayScriptable>().Data is var gameplay && (gameplay.isLeavingAuction || gameplay.owesNews && !HelperCore.HasTutorial());

    /// <summary>Returns true while something else must be shown first, such as an open popup or a building's animation.</summary>
    bool IsBusy() => IsComingHome() || Containers.Get<RuntimePagesScriptable>().Data.HasPopupOpen || Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data.doingFeedback
        || Array.Exists(pauses, static pause => pause is not Pause && pause.IsOn);

    async Task ShowNewCollections()
    {
        if (HelperCore.HasTutorial() && !HelperCore.CheckTutorial(TutorialStageType.Haul))
        {
            waiting.Clear();
            return;
        }
        isPresenting = RuntimeCollectionScriptableData.globalCollectionPageIsOpen = true;
        try
        {
            await Wait.NextFrame();
            while (!IsDestroyed && IsBusy())
            {
                for (var quiet = 0f; !IsDestroyed && quiet < Quiet; quiet = IsBusy() ? 0 : quiet + World.Time.Delta)
                    await Wait.NextFrame();
            }
            if (IsDestroyed)
                return;
            World.Slot<Stage>().IsTaken = true;
            Open();
            FirstGlance.Guard().Forget();
            while (waiting.Count > 0)
            {
                var collectionId = waiting[0];
                waiting.RemoveAt(0);
                isLastCollection = waiting.Count == 0;
                FillCollection(collectionId);
                UpdateButtons();
                var shown = PlayerPrefs.GetInt(Shown);
                PlayerPrefs.SetInt(Shown, shown + 1);
                isKnown = shown >= Celebrated;
                await HelperCore.WaitEvent<OnCloseGlobalCollectionUnlocked>();
                if (IsDestroyed)
                    return;
            }
        }
        finally
        {
            isPresenting = RuntimeCollectionScriptableData.globalCollectionPageIsOpen = World.Slot<Stage>().IsTaken = false;
            if (!IsDestroyed)
            {
                Close();
                // keeps a double tap from pressing something on the page behind
                TapShield.Over(Rect.World, Buttons.SecondTapSeconds);
            }
        }
    }

    void TapBeside()
    {
        if (isKnown)
            Continue();
    }

    /// <summary>Shows the button that continues, and the one that skips if more collections follow.</summary>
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
        waiting.Clear();
        Continue();
    }

    sealed class FirstTimes : IFirstTimes
    {
        public void MarkSeen() => PlayerPrefs.SetInt(Shown, Celebrated);
    }

    public static void Continue() => Send(new OnCloseGlobalCollectionUnlocked());
}
