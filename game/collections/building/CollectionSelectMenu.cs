namespace Vantor.UI;

/// <summary>All collections of one tab, and what they add up to.</summary>
public partial class CollectionSelectMenu : Component
{
    const string COMPLETED_KEY = "completed_collections_text";

    public CollectionSelectedMenu collectionSelectedMenu = null!;

    /// <summary>Each tab bears the name of a kind of collections, or of a tab within the normal ones.</summary>
    public TabGroup tabGroup = null!;

    /// <summary>By kind and sub tab, such as "NORMAL_".</summary>
    public Dictionary<string, SceneObject> collectionTabNotices = [];

    /// <summary>By the same names: something there is complete, and its reward waits.</summary>
    public Dictionary<string, SceneObject> collectionTabGifts = [];
    public CollectionScrollView scrollView = null!, big5crollView = null!;
    public Text completedCollectionsText = null!;
    public ValueBar networthBar = null!;

    /// <summary>The keeper of the house and her greeting; the great finds speak for themselves.</summary>
    public SceneObject characterPainel = null!;
    public Text greeting = null!;

    readonly Listeners listeners = new();
    readonly List<CollectionItemData> listCollectionItemData = [];

    static RuntimeCollectionScriptableData Collections => Containers.Get<RuntimeCollectionsScriptable>().CurrentData;

    static CollectionsData Settings => Containers.Get<SettingsCollectionsScriptable>().Data;

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(OnChangeTab);
        listeners
            .Add<OnRecordsChanged>(_ =>
            {
                UpdateTabNotices();
                UpdateTexts();
            })
            .Add<OnTutorialChange>(_ => ShowKeeper());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public Task GenerateMenu()
    {
        GenerateCells();
        return Task.CompletedTask;
    }

    /// <summary>The page opens.</summary>
    public void FillMenu()
    {
        UpdateSelectedTab();
        if (FindNext() is { } next)
            GetCollectionScrollView().JumpTo(next, CollectionScrollView.Alignment.Middle);
        UpdateTexts();
        UpdateTabNotices();
    }

    /// <summary>The collection that the list shows first: one for which the player has a find, or else the one that he comes from.</summary>
    string? FindNext()
    {
        var left = collectionSelectedMenu.leftCollectionId;
        var wanted = listCollectionItemData.ConvertAll(static one => one.collectionData.collectionId)
            .FindAll(id => Placeable.Any(collection => collection.collectionId == id));
        return wanted.Count == 0 || left is not null && wanted.Contains(left) ? left : wanted[0];
    }

    /// <summary>Collections that have a place for something in the storage.</summary>
    static IEnumerable<CollectionData> Placeable => NotificationHelper.GetItemsPlaceableOnCollections().Select(static item => item.Kind.GetCollection()!);

    public void ChangeTab(CollectionType tab, string subType)
    {
        (Collections.selectedTab, Collections.selectedSubTab) = (tab, subType);
        GenerateCells();
    }

    public void OnChangeTab(Tab tab)
    {
        if (Enum.TryParse<CollectionType>(tab.id, out var type))
            ChangeTab(type, "");
        else
            ChangeTab(CollectionType.NORMAL, tab.id);
    }

    public void SetSelectedTab(CollectionType collectionType) => tabGroup.SetSelectedTab(collectionType, forceRefresh: true);

    void GenerateCells()
    {
        listCollectionItemData.Clear();
        if (Collections.selectedTab == CollectionType.NONE)
            return;
        foreach (var collection in Settings.collections)
            if (collection.collectionType == Collections.selectedTab && (collection.collectionSubType ?? "") == Collections.selectedSubTab)
                listCollectionItemData.Add(new(collection, Collections.GetCollectionSaveByCollectionId(collection.collectionId),
                    collectionSelectedMenu.OpenCompletedCollectionView, collection.collectionOrder));
        listCollectionItemData.Sort(static (one, other) => one.GetSortScore().CompareTo(other.GetSortScore()));
        var isBigFive = Collections.selectedTab == CollectionType.BIG_5;
        big5crollView.Object.SetActive(isBigFive);
        scrollView.Object.SetActive(!isBigFive);
        ShowKeeper();
        GetCollectionScrollView().UpdateData([.. listCollectionItemData]);
    }

    /// <summary>She is silent while a lesson speaks.</summary>
    void ShowKeeper() => characterPainel.SetActive(Collections.selectedTab != CollectionType.BIG_5 && !HelperCore.HasTutorial());

    /// <summary>Where the player hasn't chosen, he sees where he can place something.</summary>
    void UpdateSelectedTab()
    {
        if (Collections.selectedTab == CollectionType.NONE)
        {
            if (TryGetAnyItemPlacebleOnCollections(out var item))
            {
                JumpTo(item!);
                return;
            }
            Collections.selectedTab = CollectionType.BIG_5;
        }
        tabGroup.SetSelectedTab(Collections.selectedSubTab.Length > 0 ? Collections.selectedSubTab : Collections.selectedTab, forceRefresh: true);
    }

    /// <summary>To the collection to which a kind belongs; one that nobody knows moves nothing.</summary>
    public void JumpTo(SettingsItemScriptable settingsItemScriptable)
    {
        if (settingsItemScriptable.Data.GetCollection() is not { } collection)
            return;
        tabGroup.SetSelectedTab(string.IsNullOrEmpty(collection.collectionSubType) ? collection.collectionType : collection.collectionSubType, forceRefresh: true);
        GetCollectionScrollView().JumpTo(collection.collectionId, CollectionScrollView.Alignment.Middle);
    }

    public bool TryGetAnyItemPlacebleOnCollections(out SettingsItemScriptable? settingsItemScriptable)
    {
        var item = NotificationHelper.GetItemsPlaceableOnCollections().OrderByDescending(static one => one.Kind.IsBig5()).FirstOrDefault();
        settingsItemScriptable = item?.itemConfig;
        if (item is not null)
            Collections.selectedTab = item.Kind.GetCollection()!.collectionType;
        return settingsItemScriptable is not null;
    }

    void UpdateTexts()
    {
        completedCollectionsText.Content = TextFormat.Fill(StringTables.Get(Texts.Collection, COMPLETED_KEY),
            HelperConvertAndFormat.FormatNumber(Collections.GetTotalCompletedCollections()), HelperConvertAndFormat.FormatNumber(Settings.GetMaxCompletionAmount()));
        networthBar.SetValues((int)Settings.GetTotalNetworth(Collections.collectionsSaveData), Settings.GetMaxPossibleNetworthForAll());
    }

    void UpdateTabNotices()
    {
        var wanted = Placeable.Select(TabOf).ToHashSet();
        var complete = Settings.collections.Where(static collection => Collections.GetCollectionSaveByCollectionId(collection.collectionId)?.CanReceiveReward() == true).Select(TabOf).ToHashSet();
        greeting.Localized(new(Texts.Collection, wanted.Count > 0 ? "keeper_has_place" : "keeper_greets"));
        foreach (var (key, notice) in collectionTabNotices)
            notice.SetActive(wanted.Contains(key));
        foreach (var (key, gift) in collectionTabGifts)
            gift.SetActive(complete.Contains(key));
    }

    static string TabOf(CollectionData collection) => $"{collection.collectionType}_{collection.collectionSubType}";

    public CollectionScrollView GetCollectionScrollView() => Collections.selectedTab == CollectionType.BIG_5 ? big5crollView : scrollView;

    public CellCollectionView? GetCollectionView(string collectionId) => GetCollectionScrollView().GetCellCollectionView(collectionId);

    public List<CollectionScrollView> GetCollectionScrollsView() => [big5crollView, scrollView];

    public void LockScroll() => GetCollectionScrollsView().ForEach(static view => view.GetScroller().Draggable = false);

    public void UnlockScroll() => GetCollectionScrollsView().ForEach(static view => view.GetScroller().Draggable = true);
}
