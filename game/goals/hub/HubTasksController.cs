namespace Vantor.UI;

/// <summary>The notice board: tabs for the kinds of goals, and below them the selected page.</summary>
public partial class HubTasksController : Component
{
    public const string PageName = "IN_HUB_TASKS";

    const float CloseDelay = 0.3f;

    public TabGroup tabGroup = null!;
    public UISubPagesController subPages = null!;
    public Text[] badges = [];
    public SceneObject[] newGoalIcons = [];

    readonly Listeners listeners = new();

    static RuntimeHubTasksData Hub => DataContainers.Get<RuntimeHubTasksScriptable>().Data;

    /// <summary>True while another popup, such as the store, covers the notice board. The board appears again when that popup closes.</summary>
    public static bool IsCoveredByPopup =>
        DataContainers.Get<RuntimePagesScriptable>().Data is var pages && pages.popupStack.Contains(PageName) && pages.GetCurrentPopup() != PageName;

    /// <summary>Opens the notice board. NONE selects the tab automatically.</summary>
    public static void Open(HubTasksTab tab = HubTasksTab.NONE)
    {
        Hub.currentTab = tab;
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() != PageName)
        {
            Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
            return;
        }
        var board = World.Current.Scenes.Find<HubTasksController>()!;
        board.SetCurrentTab();
        board.subPages.Object.PlayTapFeedback();
    }

    /// <summary>Closes the notice board, and then runs the action that leads to the goal's place.</summary>
    public static void CloseAndGo(Action goTo)
    {
        Send(new TriggerChangeSubPage(""));
        Send(new TriggerClosePopup());
        HelperCity.RunInCity(() =>
        {
            HelperCity.EndSelection();
            goTo();
        });
    }

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(tab =>
        {
            Send(new TriggerChangeSubPage(tab.id));
            ShowBadges();
        });
        tabGroup.onLockedTabSelected.Add(static tab => tab.Object.TweenPunch(new(0, 0, 5), 0.4f));
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void OnPageEnter()
    {
        listeners.Add<OnPlayerDataChanged>(_ =>
        {
            UnlockTabs();
            ShowBadges();
        });
        ConfigureTabs();
        SetCurrentTab();
        ShowBadges();
    }

    void OnPageExit()
    {
        listeners.RemoveAll();
        Hub.tabToRestore = IsCoveredByPopup ? tabGroup.selectedTab?.id ?? "" : "";
        Hub.currentTab = HubTasksTab.NONE;
        CallLater(CloseDelay, ClosePage);
    }

    /// <summary>Closes the current page after the notice board has disappeared, unless the board has been opened again.</summary>
    void ClosePage()
    {
        if (!subPages.ownerPage.isPageEnabled)
            subPages.CloseSubPage();
    }

    void ConfigureTabs()
    {
        foreach (var (tab, sheet) in tabGroup.tabs.Zip(HubPageDefinition.All))
            tab.SetTabState(sheet.IsUnlocked() ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED, force: true);
    }

    /// <summary>Unlocks the tabs whose required level the player reaches while the notice board is open.</summary>
    void UnlockTabs()
    {
        foreach (var (tab, sheet) in tabGroup.tabs.Zip(HubPageDefinition.All))
            if (tab.tabState == Tab.TabState.LOCKED && sheet.IsUnlocked())
                tab.SetTabState(Tab.TabState.DESELECTED, force: true);
    }

    /// <summary>
    /// Selects the tab, in this order of priority: the one that a running tutorial needs, the requested one, the one that another popup had covered, the one of
    /// the last pinned notification. If that tab is locked, selects the first unlocked one.
    /// </summary>
    void SetCurrentTab()
    {
        var wanted = HelperCore.CheckTutorial(TutorialStageType.Mission) ? HubTasksTab.MISSIONS
            : HelperCore.CheckTutorial(TutorialStageType.Tasks) ? HubTasksTab.TASKS
            : HelperCore.CheckTutorial(TutorialStageType.BigTasks) ? HubTasksTab.BIG_TASKS
            : Hub.currentTab;
        var told = HelperConvertAndFormat.HubNotificationToTab(Hub.currentPinnedToast);
        var tab = wanted != HubTasksTab.NONE ? TabOf(wanted) : tabGroup.GetTab(Hub.tabToRestore) ?? TabOf(told == HubTasksTab.NONE ? HubTasksTab.TASKS : told);
        Hub.tabToRestore = "";
        if (tab is not { tabState: not Tab.TabState.LOCKED })
            tab = tabGroup.tabs.Find(static one => one.tabState != Tab.TabState.LOCKED);
        if (tab is not null)
            tabGroup.SetSelectedTab(tab, forceRefresh: true);

        Tab? TabOf(HubTasksTab one) => tabGroup.GetTab(HubPageDefinition.GetSubPageName(one));
    }

    void ShowBadges()
    {
        for (var index = 0; index < badges.Length; index++)
        {
            var count = HubPageDefinition.All[index].IsUnlocked() ? HubPageDefinition.All[index].CountCollectableRewards() : 0;
            badges[index].Content = HelperConvertAndFormat.FormatNumberMax9(count);
            badges[index].Object.Parent!.SetActive(count > 0);
            newGoalIcons[index].SetActive(count == 0 && tabGroup.tabs[index].tabState == Tab.TabState.DESELECTED && HubPageDefinition.All[index].HasNewGoals());
        }
    }
}
