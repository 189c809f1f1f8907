namespace Vantor.UI;

/// <summary>The notice board: tabs for the kinds of goals, and below them the selected page.</summary>
public partial class HubTasksController : Component
{
    public const string PageName = "IN_HUB_TASKS";

    const float TimeToGo = 0.3f;

    public TabGroup tabGroup = null!;
    public UISubPagesController subPages = null!;
    public Text[] badges = [];
    public SceneObject[] newMarks = [];

    readonly Listeners listeners = new();

    static RuntimeHubTasksData Hub => Containers.Get<RuntimeHubTasksScriptable>().Data;

    /// <summary>True while another popup, such as the store, covers the notice board. The board appears again when that popup closes.</summary>
    public static bool IsCovered => Containers.Get<RuntimePagesScriptable>().Data is var pages && pages.popupStack.Contains(PageName) && pages.GetCurrentPopup() != PageName;

    /// <summary>Opens the notice board. NONE selects the tab automatically.</summary>
    public static void Open(HubTasksTab tab = HubTasksTab.NONE)
    {
        Hub.currentTab = tab;
        if (Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() != PageName)
        {
            Send(new TriggerOpenPopup(PageName, closeCurrentOpenPopup: true));
            return;
        }
        var board = World.Current.Scenes.Find<HubTasksController>()!;
        board.SetCurrentTab();
        board.subPages.Object.Nod();
    }

    /// <summary>Closes the notice board, and then runs the action that leads to the goal's place.</summary>
    public static void GoFromHere(Action goTo)
    {
        Send(new TriggerChangeSubPage(""));
        Send(new TriggerClosePopup());
        HelperCity.FromTown(() =>
        {
            HelperCity.LetGo();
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
        listeners.Add<OnRecordsChanged>(_ =>
        {
            OpenSheets();
            ShowBadges();
        });
        ConfigureTabs();
        SetCurrentTab();
        ShowBadges();
    }

    void OnPageExit()
    {
        listeners.RemoveAll();
        Hub.coveredTab = IsCovered ? tabGroup.selectedTab?.id ?? "" : "";
        Hub.currentTab = HubTasksTab.NONE;
        CallLater(TimeToGo, CloseSheet);
    }

    /// <summary>Closes the current page after the notice board has disappeared, unless the board has been opened again.</summary>
    void CloseSheet()
    {
        if (!subPages.ownerPage.isPageEnabled)
            subPages.Leave();
    }

    void ConfigureTabs()
    {
        foreach (var (tab, sheet) in tabGroup.tabs.Zip(HubSheet.All))
            tab.SetTabState(sheet.IsUnlocked() ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED, force: true);
    }

    /// <summary>Unlocks the tabs whose required level the player reaches while the notice board is open.</summary>
    void OpenSheets()
    {
        foreach (var (tab, sheet) in tabGroup.tabs.Zip(HubSheet.All))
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
        var tab = wanted != HubTasksTab.NONE ? TabOf(wanted) : tabGroup.GetTab(Hub.coveredTab) ?? TabOf(told == HubTasksTab.NONE ? HubTasksTab.TASKS : told);
        Hub.coveredTab = "";
        if (tab is not { tabState: not Tab.TabState.LOCKED })
            tab = tabGroup.tabs.Find(static one => one.tabState != Tab.TabState.LOCKED);
        if (tab is not null)
            tabGroup.SetSelectedTab(tab, forceRefresh: true);

        Tab? TabOf(HubTasksTab one) => tabGroup.GetTab(HubSheet.GetTab(one));
    }

    void ShowBadges()
    {
        for (var index = 0; index < badges.Length; index++)
        {
            var count = HubSheet.All[index].IsUnlocked() ? HubSheet.All[index].CountReady() : 0;
            badges[index].Content = HelperConvertAndFormat.FormatNumberMax9(count);
            badges[index].Object.Parent!.SetActive(count > 0);
            newMarks[index].SetActive(count == 0 && tabGroup.tabs[index].tabState == Tab.TabState.DESELECTED && HubSheet.All[index].HasNew());
        }
    }
}
