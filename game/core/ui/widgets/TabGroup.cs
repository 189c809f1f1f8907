namespace Vantor.UI;

/// <summary>A group of tabs, one of which is selected. Tapping a locked tab only invokes a callback.</summary>
public class TabGroup : Component
{
    /// <summary>True to select the first tab at the start, if no other tab is selected.</summary>
    public bool onAwake = true;
    public List<Tab> tabs = [];

    /// <summary>True if <see cref="CreateTabs"/> creates the tabs. False if the layout already contains them.</summary>
    public bool instantiateTabs;

    /// <summary>Parent for tabs that are created at run time. Null if the layout contains the tabs.</summary>
    public SceneObject? container;
    public PooledTemplate<Tab>? tabPrefab;
    public CallbackList<Tab> onSelectTabChange = new();
    public CallbackList<Tab> onLockedTabSelected = new();

    readonly ObjectPool<Tab> tabPoolPrefab = new();
    bool isInitialized;

    /// <summary>True if the last tapped tab was locked. The selected tab then reacts to the next tap as if it was new.</summary>
    bool lockedTabIsSelected;

    public Tab? selectedTab { get; private set; }

    protected override void OnStarted()
    {
        // CreateTabs will create the tabs and select one of them
        if (instantiateTabs)
            return;

        Initialize();
        var needsSelection = onAwake && selectedTab is null;
        if (needsSelection && tabs.Count > 0)
            SetFirstTab();
    }

    void Initialize()
    {
        if (isInitialized)
            return;

        isInitialized = true;
        foreach (var tab in tabs)
            tab.Initialize(this);
    }

    /// <summary>Replaces all tabs by new ones with the ids "0", "1", "2" …</summary>
    public void CreateTabs(int tabCount, int selectedTabIndex)
    {
        tabPoolPrefab.DespawnAll();
        tabs.Clear();
        selectedTab = null;

        for (var index = 0; index < tabCount; index++)
            CreateTab(index.ToString(CultureInfo.InvariantCulture));
        isInitialized = true;

        var tab = GetTab(selectedTabIndex);
        if (tab is not null)
            SetSelectedTab(tab, forceRefresh: false);
    }

    /// <summary>Adds a new tab. It isn't selected.</summary>
    public Tab CreateTab(string id)
    {
        var tab = tabPoolPrefab.Spawn(tabPrefab!, container!);
        tab.ResetTab();
        tab.id = id;
        tab.tabGroup = this;
        tabs.Add(tab);
        return tab;
    }

    /// <summary>Selects a tab, unless it is locked.</summary>
    /// <param name="forceRefresh">True to select the tab again if it is selected already. Its new state then appears without an animation.</param>
    public void SetSelectedTab(Tab tab, bool forceRefresh)
    {
        Initialize();
        if (tab.tabState == Tab.TabState.LOCKED)
        {
            lockedTabIsSelected = true;
            onLockedTabSelected.Invoke(tab);
            return;
        }

        // after a tap on a locked tab, the selected tab can be selected again
        var canSelectAgain = forceRefresh || lockedTabIsSelected;
        var isAlreadySelected = tab.id == selectedTab?.id;
        if (isAlreadySelected && !canSelectAgain)
            return;

        var isFirstSelection = selectedTab is null;
        selectedTab = tab;
        lockedTabIsSelected = false;
        ShowSelection(withAnimation: !isFirstSelection && !forceRefresh);
        onSelectTabChange.Invoke(tab);
    }

    void ShowSelection(bool withAnimation)
    {
        foreach (var tab in tabs)
            if (tab.tabState != Tab.TabState.LOCKED)
                tab.SetTabState(tab == selectedTab ? Tab.TabState.SELECTED : Tab.TabState.DESELECTED, force: !withAnimation);
    }

    /// <summary>Selects the tab with this id. The id may also be an enum member or a number, which is converted to text.</summary>
    public void SetSelectedTab(object id, bool forceRefresh)
    {
        var tab = GetTab(id.ToString()!);
        if (tab is not null)
            SetSelectedTab(tab, forceRefresh);
    }

    public void SetFirstTab() => SetSelectedTab(tabs[0], forceRefresh: false);

    public Tab? GetTab(string tabId) => tabs.Find(tab => tab.id == tabId);

    public Tab? GetTab(int orderInList) => orderInList >= 0 && orderInList < tabs.Count ? tabs[orderInList] : null;

    public int GetTabIndex(Tab tab) => tabs.IndexOf(tab);
}
