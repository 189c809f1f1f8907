namespace Vantor.UI;

/// <summary>The notice board. It has a tab for each kind of goals, and shows the page of the selected tab below them.</summary>
public partial class HubTasksController : Component
{
    public const string PageName = "IN_HUB_TASKS";

    const float CloseDelaySeconds = 0.3f;

    public TabGroup tabGroup = null!;
    public UISubPagesController subPages = null!;
    public Text[] tabBadges = [];
    public SceneObject[] newGoalIcons = [];

    readonly Listeners listeners = new();

    static RuntimeHubTasksData BoardState => GameData.Get<RuntimeHubTasksScriptable>().Data;

    /// <summary>True while another popup, such as the store, covers the notice board. The notice board is shown again when that popup is closed.</summary>
    public static bool IsCoveredByPopup =>
        GameData.Pages is var pages && pages.popupStack.Contains(PageName) && !pages.IsTopPopup(PageName);

    /// <summary>Opens the notice board with the given tab. With NONE, the notice board chooses the tab itself.</summary>
    public static void OpenBoard(HubTasksTab tab = HubTasksTab.NONE)
    {
        BoardState.currentTab = tab;
        if (!GameData.Pages.IsTopPopup(PageName))
        {
            Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
            return;
        }

        var board = World.Current.Scenes.Find<HubTasksController>()!;
        board.SelectCurrentTab();
        board.subPages.Object.PlayTapFeedback();
    }

    /// <summary>Closes the notice board, and then runs an action that leads the player to the place where a goal can be reached.</summary>
    public static void CloseAndGo(Action goTo)
    {
        Send(new TriggerChangeSubPage(""));
        Send(new TriggerClosePopup());
        HelperCity.RunInCity(() =>
        {
            HelperCity.ClearSelection();
            goTo();
        });
    }

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(tab =>
        {
            Send(new TriggerChangeSubPage(tab.id));
            UpdateBadges();
        });
        tabGroup.onLockedTabSelected.Add(static tab => tab.Object.TweenRotationSwing(new(0, 0, 5), 0.4f));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnPageEnter()
    {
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
        BoardState.tabToRestore = IsCoveredByPopup ? tabGroup.selectedTab?.id ?? "" : "";
        BoardState.currentTab = HubTasksTab.NONE;
        CallLater(CloseDelaySeconds, ClosePage);
    }

    /// <summary>Closes the selected page after the notice board has faded out. Does nothing if the notice board has been opened again meanwhile.</summary>
    void ClosePage()
    {
        if (!subPages.ownerPage.isPageEnabled)
            subPages.CloseSubPage();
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

    /// <summary>Selects the tab that a tutorial or another page needs. If there is none, selects the tab that was last open before another popup covered the
    /// board, or else the tab of the pinned goal. If the chosen tab is locked, selects the first unlocked one.</summary>
    void SelectCurrentTab()
    {
        var requestedTab = HelperCore.CheckTutorial(TutorialStageType.Mission) ? HubTasksTab.MISSIONS
            : HelperCore.CheckTutorial(TutorialStageType.Tasks) ? HubTasksTab.TASKS
            : HelperCore.CheckTutorial(TutorialStageType.BigTasks) ? HubTasksTab.BIG_TASKS
            : BoardState.currentTab;
        var pinnedTab = HelperConvertAndFormat.HubNotificationToTab(BoardState.currentPinnedToast);
        var tab = requestedTab != HubTasksTab.NONE ? FindTab(requestedTab)
            : tabGroup.GetTab(BoardState.tabToRestore) ?? FindTab(pinnedTab == HubTasksTab.NONE ? HubTasksTab.TASKS : pinnedTab);
        BoardState.tabToRestore = "";
        if (tab is not { tabState: not Tab.TabState.LOCKED })
            tab = tabGroup.tabs.Find(static one => one.tabState != Tab.TabState.LOCKED);
        if (tab is not null)
            tabGroup.SetSelectedTab(tab, forceRefresh: true);

        Tab? FindTab(HubTasksTab tabType) => tabGroup.GetTab(HubTasksPageDefinition.GetTabPageName(tabType));
    }

    void UpdateBadges()
    {
        for (var index = 0; index < tabBadges.Length; index++)
        {
            var count = HubTasksPageDefinition.AllPages[index].IsUnlocked() ? HubTasksPageDefinition.AllPages[index].CountCollectableRewards() : 0;
            tabBadges[index].Content = HelperConvertAndFormat.FormatNumberMax9(count);
            tabBadges[index].Object.Parent!.SetActive(count > 0);
            newGoalIcons[index].SetActive(count == 0 && tabGroup.tabs[index].tabState == Tab.TabState.DESELECTED
                && HubTasksPageDefinition.AllPages[index].HasNewGoals());
        }
    }
}
