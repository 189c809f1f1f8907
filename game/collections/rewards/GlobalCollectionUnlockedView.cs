namespace Vantor.UI;

/// <summary>Presents the collections that new items have begun, one after another.</summary>
public partial class GlobalCollectionUnlockedView : CollegeCollectionUnlokedView
{
    /// <summary>Lead to the collections, or leave them for later.</summary>
    public SceneObject mainButtons = null!;
    public SceneObject continueButton = null!;

    /// <summary>Past all that wait.</summary>
    public SceneObject skipButton = null!;

    /// <summary>What has begun it is over for so long before it is presented: other windows follow one another faster.</summary>
    const float Quiet = 0.3f;

    /// <summary>So many the player leaves by their buttons; all later ones pass at any tap.</summary>
    const int Celebrated = 3;
    const string Shown = "new_collections_shown";

    /// <summary>Whether new collections are in view.</summary>
    sealed class Stage
    {
        public bool IsTaken;
    }

    /// <summary>Nothing opens by itself over them.</summary>
    sealed class Pause : IQueuePause
    {
        public bool IsOn => World.Current.Slot<Stage>().IsTaken;

        public bool ShowsGain => RuntimeCollectionScriptableData.globalCollectionPageIsOpen;
    }

    readonly IQueuePause[] pauses = Kinds.Make<IQueuePause>();
    readonly Listeners listeners = new();
    readonly List<string> waiting = [];

    /// <summary>They may still be on their way into the storage.</summary>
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

    /// <summary>A collection is new as long as the catalog knows none of its kinds. What comes while others are shown waits for them.</summary>
    void FindNew(List<RuntimeItemData> items)
    {
        var catalog = Containers.Get<RuntimeCatalogScriptable>().Data;
        // before it is loaded everything would be new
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

    /// <summary>First he sees the car come home, or reads that it came without him.</summary>
    static bool IsComingHome() => Containers.Get<RuntimeGameplayScriptable>().Data is var gameplay && (gameplay.isLeavingAuction || gameplay.owesNews && !HelperCore.HasTutorial());

    /// <summary>What he has earned with it, or is just about, comes first.</summary>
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
                // a hasty one doesn't tap what lies behind as well
                TapShield.Over(Rect.World, Buttons.SecondTapSeconds);
            }
        }
    }

    void TapBeside()
    {
        if (isKnown)
            Continue();
    }

    /// <summary>The player only goes on, wherever he is.</summary>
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
