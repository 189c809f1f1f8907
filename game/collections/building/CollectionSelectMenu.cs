namespace Vantor.UI;

/// <summary>The page that lists the collections on several tabs, and shows the player's total progress and net worth.</summary>
public partial class CollectionSelectMenu : Component
{
    const string COMPLETED_KEY = "completed_collections_text";

    public CollectionSelectedMenu collectionSelectedMenu = null!;

    /// <summary>The tabs of the list. The id of a tab is a collection type, or a sub type of the normal collections.</summary>
    public TabGroup tabGroup = null!;

    /// <summary>
    /// The badges on tabs with a collection in which an item can be placed. The key is "TYPE_SUBTYPE" of the collections, or "TYPE_" without a sub type.
    /// </summary>
    public Dictionary<string, SceneObject> collectionTabNotices = [];

    /// <summary>
    /// The badges on tabs with a collection whose reward can be collected. The key is "TYPE_SUBTYPE" of the collections, or "TYPE_" without a sub type.
    /// </summary>
    public Dictionary<string, SceneObject> collectionTabRewardBadges = [];
    public CollectionScrollView scrollView = null!, big5crollView = null!;
    public Text completedCollectionsText = null!;
    public ValueBar networthBar = null!;

    /// <summary>The portrait and greeting of the woman who runs the collections building. Hidden on the tab of the Big Five.</summary>
    public SceneObject characterPainel = null!;
    public Text greetingText = null!;

    readonly Listeners listeners = new();
    readonly List<CollectionItemData> listCollectionItemData = [];

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(OnChangeTab);
        listeners
            .Add<OnPlayerDataChanged>(_ =>
            {
                UpdateTabNotices();
                UpdateTexts();
            })
            .Add<OnTutorialChange>(_ => UpdateGreeting());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public Task GenerateMenu()
    {
        GenerateCells();
        return Task.CompletedTask;
    }

    /// <summary>Fills the page when it opens.</summary>
    public void FillMenu()
    {
        UpdateSelectedTab();
        if (FindCollectionToShow() is { } next)
            GetCollectionScrollView().JumpTo(next, CollectionScrollView.Alignment.Middle);
        UpdateTexts();
        UpdateTabNotices();
    }

    /// <summary>
    /// Returns the id of the collection to scroll to: one with an empty slot for an item in the storage, or else the one that was open last. May be null.
    /// </summary>
    string? FindCollectionToShow()
    {
        var lastId = collectionSelectedMenu.lastCollectionId;
        var placeableIds = listCollectionItemData.ConvertAll(static one => one.collectionData.collectionId)
            .FindAll(id => PlaceableCollections.Any(collection => collection.collectionId == id));
        return placeableIds.Count == 0 || lastId is not null && placeableIds.Contains(lastId) ? lastId : placeableIds[0];
    }

    /// <summary>The collections that have an empty slot for an item in the storage.</summary>
    static IEnumerable<CollectionData> PlaceableCollections =>
        NotificationHelper.GetItemsPlaceableOnCollections().Select(static item => item.Definition.GetCollection()!);

    public void ChangeTab(CollectionType tab, string subType)
    {
        GameData.Collections.selectedTab = tab;
        GameData.Collections.selectedSubTab = subType;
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
        if (GameData.Collections.selectedTab == CollectionType.NONE)
            return;

        foreach (var collection in GameData.CollectionSettings.collections)
            if (collection.collectionType == GameData.Collections.selectedTab && (collection.collectionSubType ?? "") == GameData.Collections.selectedSubTab)
                listCollectionItemData.Add(new(collection, GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId),
                    collectionSelectedMenu.OpenCompletedCollectionView, collection.collectionOrder));
        listCollectionItemData.Sort(static (one, other) => one.GetSortScore().CompareTo(other.GetSortScore()));
        var isBigFive = GameData.Collections.selectedTab == CollectionType.BIG_5;
        big5crollView.Object.SetActive(isBigFive);
        scrollView.Object.SetActive(!isBigFive);
        UpdateGreeting();
        GetCollectionScrollView().UpdateData([.. listCollectionItemData]);
    }

    /// <summary>Shows the greeting, except on the tab of the Big Five and during a tutorial.</summary>
    void UpdateGreeting() => characterPainel.SetActive(GameData.Collections.selectedTab != CollectionType.BIG_5 && !HelperCore.HasTutorial());

    /// <summary>Selects the tab that the player has chosen, or else a tab with a collection in which an item can be placed.</summary>
    void UpdateSelectedTab()
    {
        if (GameData.Collections.selectedTab == CollectionType.NONE)
        {
            if (TryGetAnyItemPlacebleOnCollections(out var item))
            {
                JumpTo(item!);
                return;
            }

            GameData.Collections.selectedTab = CollectionType.BIG_5;
        }

        tabGroup.SetSelectedTab(GameData.Collections.selectedSubTab.Length > 0 ? GameData.Collections.selectedSubTab : GameData.Collections.selectedTab,
            forceRefresh: true);
    }

    /// <summary>Scrolls to the collection that an item belongs to. Does nothing if it belongs to none.</summary>
    public void JumpTo(SettingsItemScriptable settingsItemScriptable)
    {
        if (settingsItemScriptable.Data.GetCollection() is not { } collection)
            return;

        tabGroup.SetSelectedTab(string.IsNullOrEmpty(collection.collectionSubType) ? collection.collectionType : collection.collectionSubType,
            forceRefresh: true);
        GetCollectionScrollView().JumpTo(collection.collectionId, CollectionScrollView.Alignment.Middle);
    }

    public bool TryGetAnyItemPlacebleOnCollections(out SettingsItemScriptable? settingsItemScriptable)
    {
        var item = NotificationHelper.GetItemsPlaceableOnCollections().OrderByDescending(static one => one.Definition.IsBig5()).FirstOrDefault();
        settingsItemScriptable = item?.itemConfig;
        if (item is not null)
            GameData.Collections.selectedTab = item.Definition.GetCollection()!.collectionType;
        return settingsItemScriptable is not null;
    }

    void UpdateTexts()
    {
        completedCollectionsText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, COMPLETED_KEY),
            HelperConvertAndFormat.FormatNumber(GameData.Collections.GetTotalCompletedCollections()),
            HelperConvertAndFormat.FormatNumber(GameData.CollectionSettings.GetMaxCompletionAmount()));
        networthBar.SetValues((int)GameData.CollectionSettings.GetTotalNetworth(GameData.Collections.collectionsSaveData),
            GameData.CollectionSettings.GetMaxPossibleNetworthForAll());
    }

    void UpdateTabNotices()
    {
        var placeableTabs = PlaceableCollections.Select(GetTabKey).ToHashSet();
        var rewardTabs = GameData.CollectionSettings.collections
            .Where(static collection => GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId)?.CanReceiveReward() == true)
            .Select(GetTabKey).ToHashSet();
        greetingText.Localize(new(TextTables.Collection, placeableTabs.Count > 0 ? "keeper_has_place" : "keeper_greets"));
        foreach (var (key, notice) in collectionTabNotices)
            notice.SetActive(placeableTabs.Contains(key));
        foreach (var (key, rewardBadge) in collectionTabRewardBadges)
            rewardBadge.SetActive(rewardTabs.Contains(key));
    }

    static string GetTabKey(CollectionData collection) => $"{collection.collectionType}_{collection.collectionSubType}";

    public CollectionScrollView GetCollectionScrollView() => GameData.Collections.selectedTab == CollectionType.BIG_5 ? big5crollView : scrollView;

    public CellCollectionView? GetCollectionView(string collectionId) => GetCollectionScrollView().GetCellCollectionView(collectionId);

    public List<CollectionScrollView> GetCollectionScrollsView() => [big5crollView, scrollView];

    public void LockScroll() => GetCollectionScrollsView().ForEach(static view => view.GetScroller().Draggable = false);

    public void UnlockScroll() => GetCollectionScrollsView().ForEach(static view => view.GetScroller().Draggable = true);
}
