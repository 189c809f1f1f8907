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

    /// <summary>The collections of the selected tab.</summary>
    readonly List<CollectionItemData> listCollectionItemData = [];

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(OnChangeTab);
        listeners
            .Add<OnPlayerDataChanged>(_ => UpdateProgress())
            .Add<OnTutorialChange>(_ => UpdateGreeting());
    }

    void UpdateProgress()
    {
        UpdateTabNotices();
        UpdateTexts();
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
        var idsOnThisTab = listCollectionItemData.ConvertAll(static item => item.collectionData.collectionId);
        var placeableIds = PlaceableCollections.Select(static collection => collection.collectionId).ToHashSet();
        var placeableIdsOnThisTab = idsOnThisTab.FindAll(placeableIds.Contains);

        var lastId = collectionSelectedMenu.lastCollectionId;
        if (placeableIdsOnThisTab.Count == 0)
            return lastId;

        // if an item can be placed in several collections, the one that was open last comes first
        var canPlaceInLast = lastId is not null && placeableIdsOnThisTab.Contains(lastId);
        return canPlaceInLast ? lastId : placeableIdsOnThisTab[0];
    }

    /// <summary>The collections that have an empty slot for an item in the storage.</summary>
    static IEnumerable<CollectionData> PlaceableCollections =>
        NotificationHelper.GetItemsPlaceableOnCollections().Select(static item => item.Definition.GetCollection()!);

    /// <summary>Shows the collections of a type.</summary>
    /// <param name="subType">The sub type of normal collections that have a tab of their own, or an empty text.</param>
    public void ChangeTab(CollectionType tab, string subType)
    {
        GameData.Collections.selectedTab = tab;
        GameData.Collections.selectedSubTab = subType;
        GenerateCells();
    }

    /// <summary>Shows the collections of the tapped tab. Its id is a collection type, or a sub type of the normal collections.</summary>
    public void OnChangeTab(Tab tab)
    {
        if (Enum.TryParse<CollectionType>(tab.id, out var type))
            ChangeTab(type, "");
        else
            ChangeTab(CollectionType.NORMAL, tab.id);
    }

    public void SetSelectedTab(CollectionType collectionType) => tabGroup.SetSelectedTab(collectionType, forceRefresh: true);

    /// <summary>Shows the collections of the selected tab, the rarest ones first.</summary>
    void GenerateCells()
    {
        listCollectionItemData.Clear();
        var selectedTab = GameData.Collections.selectedTab;
        if (selectedTab == CollectionType.NONE)
            return;

        var collections = GameData.CollectionSettings.collections.Where(BelongsToSelectedTab);
        listCollectionItemData.AddRange(collections.Select(CreateItemData));

        // rarer collections have lower scores
        listCollectionItemData.Sort(static (one, other) => one.GetSortScore().CompareTo(other.GetSortScore()));

        // the Big Five have a grid of their own, with larger cells
        var isBigFive = selectedTab == CollectionType.BIG_5;
        big5crollView.Object.SetActive(isBigFive);
        scrollView.Object.SetActive(!isBigFive);
        UpdateGreeting();
        GetCollectionScrollView().UpdateData([.. listCollectionItemData]);
    }

    static bool BelongsToSelectedTab(CollectionData collection)
    {
        var subType = collection.collectionSubType ?? "";
        return collection.collectionType == GameData.Collections.selectedTab && subType == GameData.Collections.selectedSubTab;
    }

    CollectionItemData CreateItemData(CollectionData collection)
    {
        var save = GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId);
        return new(collection, save, collectionSelectedMenu.OpenCompletedCollectionView, collection.collectionOrder);
    }

    /// <summary>Shows the greeting, except on the tab of the Big Five and during a tutorial.</summary>
    void UpdateGreeting()
    {
        var isBigFive = GameData.Collections.selectedTab == CollectionType.BIG_5;
        characterPainel.SetActive(!isBigFive && !HelperCore.HasTutorial());
    }

    /// <summary>Selects the tab that the player has chosen, or else a tab with a collection in which an item can be placed.</summary>
    void UpdateSelectedTab()
    {
        var isTabChosen = GameData.Collections.selectedTab != CollectionType.NONE;
        if (isTabChosen)
            SelectStoredTab();
        else if (TryGetAnyItemPlacebleOnCollections(out var placeableItem))
            JumpTo(placeableItem!);
        else
        {
            // there is nothing to place, so the page begins with the Big Five
            GameData.Collections.selectedTab = CollectionType.BIG_5;
            SelectStoredTab();
        }
    }

    void SelectStoredTab() =>
        tabGroup.SetSelectedTab(GetTabId(GameData.Collections.selectedTab, GameData.Collections.selectedSubTab), forceRefresh: true);

    static string GetTabId(CollectionType type, string? subType) => string.IsNullOrEmpty(subType) ? type.ToString() : subType;

    /// <summary>Selects the tab of the collection that an item belongs to, and scrolls to this collection. Does nothing if the item belongs to none.</summary>
    public void JumpTo(SettingsItemScriptable settingsItemScriptable)
    {
        if (settingsItemScriptable.Data.GetCollection() is not { } collection)
            return;

        tabGroup.SetSelectedTab(GetTabId(collection.collectionType, collection.collectionSubType), forceRefresh: true);
        GetCollectionScrollView().JumpTo(collection.collectionId, CollectionScrollView.Alignment.Middle);
    }

    /// <summary>Finds an item that can be placed in a collection, preferably one of the Big Five, and stores the tab of this collection as selected.</summary>
    public bool TryGetAnyItemPlacebleOnCollections(out SettingsItemScriptable? settingsItemScriptable)
    {
        var item = NotificationHelper.GetItemsPlaceableOnCollections().OrderByDescending(static item => item.Definition.IsBig5()).FirstOrDefault();
        settingsItemScriptable = item?.itemConfig;
        if (item is not null)
            GameData.Collections.selectedTab = item.Definition.GetCollection()!.collectionType;
        return settingsItemScriptable is not null;
    }

    /// <summary>Shows how many collections are completed, and their net worth.</summary>
    void UpdateTexts()
    {
        var settings = GameData.CollectionSettings;

        // a collection that can be completed several times counts once for each time
        var completedCount = HelperConvertAndFormat.FormatNumber(GameData.Collections.GetTotalCompletedCollections());
        var highestCount = HelperConvertAndFormat.FormatNumber(settings.GetMaxCompletionAmount());
        var text = StringTables.Get(TextTables.Collection, COMPLETED_KEY);
        completedCollectionsText.Content = TextFormat.FillPlaceholders(text, completedCount, highestCount);

        var networth = (int)settings.GetTotalNetworth(GameData.Collections.collectionsSaveData);
        networthBar.SetValues(networth, settings.GetMaxPossibleNetworthForAll());
    }

    /// <summary>Shows badges on the tabs where the player can place an item or collect a reward. The greeting also mentions items to place.</summary>
    void UpdateTabNotices()
    {
        var tabsWithPlaceableItem = PlaceableCollections.Select(GetBadgeKey).ToHashSet();
        ShowBadges(collectionTabNotices, tabsWithPlaceableItem);
        var canPlaceItem = tabsWithPlaceableItem.Count > 0;
        greetingText.Localize(new(TextTables.Collection, canPlaceItem ? "keeper_has_place" : "keeper_greets"));

        var tabsWithReward = GameData.CollectionSettings.collections.Where(CanCollectReward).Select(GetBadgeKey).ToHashSet();
        ShowBadges(collectionTabRewardBadges, tabsWithReward);
    }

    /// <summary>Shows the badges whose keys are in the set, and hides the others.</summary>
    static void ShowBadges(Dictionary<string, SceneObject> badges, HashSet<string> shownKeys)
    {
        foreach (var (key, badge) in badges)
            badge.SetActive(shownKeys.Contains(key));
    }

    static bool CanCollectReward(CollectionData collection) =>
        GameData.Collections.GetCollectionSaveByCollectionId(collection.collectionId)?.CanReceiveReward() == true;

    /// <summary>Returns the key of the badges on the tab to which a collection belongs.</summary>
    static string GetBadgeKey(CollectionData collection) => $"{collection.collectionType}_{collection.collectionSubType}";

    public CollectionScrollView GetCollectionScrollView() => GameData.Collections.selectedTab == CollectionType.BIG_5 ? big5crollView : scrollView;

    public CellCollectionView? GetCollectionView(string collectionId) => GetCollectionScrollView().GetCellCollectionView(collectionId);

    public List<CollectionScrollView> GetCollectionScrollsView() => [big5crollView, scrollView];

    public void LockScroll() => GetCollectionScrollsView().ForEach(static view => view.GetScroller().Draggable = false);

    public void UnlockScroll() => GetCollectionScrollsView().ForEach(static view => view.GetScroller().Draggable = true);
}
