namespace Vantor.UI;

/// <summary>The notice board. It has a tab for each kind of goals, and shows the page of the selected tab below them.</summary>
public partial class HubTasksController : Component
{
    public const string PageName = "IN_HUB_TASKS";

    const float CloseDelaySeconds = MoveSeconds + 0.05f;

    public TabGroup tabGroup = null!;
    public UISubPagesController subPages = null!;
    public Text[] tabBadges = [];
    public SceneObject[] newGoalTags = [];

    readonly Listeners listeners = new();

    /// <summary>The time when the notice board was opened last, in seconds.</summary>
    double openingTime;

    /// <summary>True while the notice board is open and stands still.</summary>
    public bool HasRisen => subPages.ownerPage.isPageEnabled && World.Time.UnscaledSeconds > openingTime + MoveSeconds;

    /// <summary>1 if the selected tab is to the right of the previous one, -1 if it is to the left.</summary>
    public int TabDirection { get; private set; } = 1;

    /// <summary>True while another popup, such as the store, covers the notice board. The notice board is shown again when that popup is closed.</summary>
    public static bool IsCoveredByPopup => GameData.Pages.popupStack.Contains(PageName) && !GameData.Pages.IsTopPopup(PageName);

    /// <summary>Opens the notice board with the given tab. With NONE, the notice board chooses the tab itself.</summary>
    public static void OpenBoard(HubTasksTab tab = HubTasksTab.NONE)
    {
        GameData.NoticeBoard.currentTab = tab;
        if (!GameData.Pages.IsTopPopup(PageName))
        {
            Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
            return;
        }

        // the notice board is already open, so it only changes its tab. A short movement shows that it has reacted
        var board = World.Current.Scenes.Find<HubTasksController>()!;
        board.SelectCurrentTab();
        board.subPages.Object.PlayTapFeedback();
    }

    /// <summary>Closes the notice board, and then runs an action that leads the player to the place where a goal can be reached.</summary>
    public static void CloseAndGo(Action goTo)
    {
        ClosePageOfSelectedTab();
        Send(new TriggerClosePopup());
        HelperCity.RunInCity(() =>
        {
            // closes the page of the selected building, so that another building can be opened
            HelperCity.ClearSelection();
            goTo();
        });
    }

    /// <summary>Sends an event that normally opens a page. Without a page, it only closes the current one.</summary>
    static void ClosePageOfSelectedTab() => Send(new TriggerChangeSubPage(subPageState: ""));

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(tab =>
        {
            var previousTab = tabGroup.GetTab(subPages.currentSubPage ?? "");
            var isToTheLeft = previousTab is not null && tabGroup.tabs.IndexOf(tab) < tabGroup.tabs.IndexOf(previousTab);
            TabDirection = isToTheLeft ? -1 : 1;

            // opens the page of the tab, which has the same name as the tab
            Send(new TriggerChangeSubPage(tab.id));
            UpdateBadges();
        });

        // shakes a locked tab, to show that it can't be opened yet
        tabGroup.onLockedTabSelected.Add(static tab => tab.Object.TweenRotationSwing(new(0, 0, 5), 0.4f));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnPageEnter()
    {
        openingTime = World.Time.UnscaledSeconds;
        listeners.Add<OnPlayerDataChanged>(_ =>
        {
            UnlockTabs();
            UpdateBadges();
        });
        ConfigureTabs();
        SelectCurrentTab();
        UpdateBadges();
    }

    void OnPageExit()
    {
        listeners.RemoveAll();

        // the notice board may be opened again while it still sinks, or when another popup no longer covers it
        GameData.NoticeBoard.tabToRestore = tabGroup.selectedTab?.id ?? "";
        GameData.NoticeBoard.currentTab = HubTasksTab.NONE;

        // the page of the selected tab stays visible while the notice board sinks out of the window
        CallLater(CloseDelaySeconds, CloseTabPage);
    }

    /// <summary>Closes the page of the selected tab. Does nothing if the notice board has been opened again meanwhile.</summary>
    void CloseTabPage()
    {
        var isBoardOpen = subPages.ownerPage.isPageEnabled;
        if (isBoardOpen)
            return;

        subPages.CloseSubPage();
        if (!IsCoveredByPopup)
            GameData.NoticeBoard.tabToRestore = "";
    }

    void ConfigureTabs()
    {
        foreach (var (tab, definition) in tabGroup.tabs.Zip(HubTasksPageDefinition.AllPages))
            tab.SetTabState(definition.IsUnlocked() ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED, force: true);
    }

    /// <summary>Unlocks the tabs whose required level the player has reached while the notice board is open.</summary>
    void UnlockTabs()
    {
        foreach (var (tab, definition) in tabGroup.tabs.Zip(HubTasksPageDefinition.AllPages))
            if (tab.tabState == Tab.TabState.LOCKED && definition.IsUnlocked())
                tab.SetTabState(Tab.TabState.DESELECTED, force: true);
    }

    /// <summary>Selects the tab that a tutorial or another page needs, or else the default tab. If this tab is locked, selects another one.</summary>
    void SelectCurrentTab()
    {
        var requestedTab = GetRequestedTab();
        var tab = requestedTab == HubTasksTab.NONE ? FindDefaultTab() : FindTab(requestedTab);
        GameData.NoticeBoard.tabToRestore = "";

        var unlockedTab = IsUnlocked(tab) ? tab : tabGroup.tabs.Find(IsUnlocked);
        if (unlockedTab is not null)
            tabGroup.SetSelectedTab(unlockedTab, forceRefresh: true);
    }

    static bool IsUnlocked(Tab? tab) => tab is not null && tab.tabState != Tab.TabState.LOCKED;

    /// <summary>Returns the tab that a tutorial or another page needs, or NONE.</summary>
    static HubTasksTab GetRequestedTab()
    {
        if (HelperCore.CheckTutorial(TutorialStageType.Mission))
            return HubTasksTab.MISSIONS;
        if (HelperCore.CheckTutorial(TutorialStageType.Tasks))
            return HubTasksTab.TASKS;
        if (HelperCore.CheckTutorial(TutorialStageType.BigTasks))
            return HubTasksTab.BIG_TASKS;
        return GameData.NoticeBoard.currentTab;
    }

    /// <summary>Returns the tab that was open before another popup covered the board, or else that of the pinned goal, or else that of the tasks.</summary>
    Tab? FindDefaultTab()
    {
        var tabToRestore = tabGroup.GetTab(GameData.NoticeBoard.tabToRestore);
        if (tabToRestore is not null)
            return tabToRestore;

        var pinnedGoalType = GameData.NoticeBoard.currentPinnedToast;
        var tabOfPinnedGoal = HelperConvertAndFormat.HubNotificationToTab(pinnedGoalType);
        var hasPinnedGoal = tabOfPinnedGoal != HubTasksTab.NONE;
        return FindTab(hasPinnedGoal ? tabOfPinnedGoal : HubTasksTab.TASKS);
    }

    Tab? FindTab(HubTasksTab tab) => tabGroup.GetTab(HubTasksPageDefinition.GetTabPageName(tab));

    /// <summary>Shows on each tab how many rewards can be collected there or, if there are none, whether it contains new goals.</summary>
    void UpdateBadges()
    {
        for (var index = 0; index < tabBadges.Length; index++)
        {
            var page = HubTasksPageDefinition.AllPages[index];
            var rewardCount = page.IsUnlocked() ? page.CountCollectableRewards() : 0;
            tabBadges[index].Content = HelperConvertAndFormat.FormatNumberMax9(rewardCount);
            GetBadgeCircle(index).SetActive(rewardCount > 0);

            // the selected tab needs no mark, because the player already sees its goals
            var isDeselected = tabGroup.tabs[index].tabState == Tab.TabState.DESELECTED;
            newGoalTags[index].SetActive(rewardCount == 0 && isDeselected && page.HasNewGoals());
        }
    }
}
