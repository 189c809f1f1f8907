namespace Vantor.NetworthViews;

/// <summary>The net worth page. Its tabs show the road with the rewards, the ranking, and the sources of the player's net worth.</summary>
public sealed class NetworthMenu : Component, ILoadPage
{
    const float TopMargin = 94, HeaderHeight = 62;

    static readonly BoxStyle skyStyle = new() { FillColour = Colour.FromHex("7DBDE6"), GradientBottomColour = Colour.FromHex("DDF1E4") };

    TabGroup tabs = null!;

    /// <summary>The tab that was open last. It is selected when the page opens again.</summary>
    public static MenuType currentMenu { get; private set; } = MenuType.MILESTONES;

    /// <summary>Opens the page with the given tab. NONE opens the tab that was open last. Does nothing inside buildings.</summary>
    public static void OpenPage(MenuType menu = MenuType.NONE)
    {
        var isInsideBuilding = World.Current.Scenes.FindAll<ScenePages>().Any(static pages => pages.isSceneInsideBuilding);
        if (isInsideBuilding)
            return;

        var isTabRequested = menu != MenuType.NONE;
        if (isTabRequested)
            currentMenu = menu;

        // closes all popups, such as the notice board, because they would cover the page
        if (GameData.Pages.HasPopupOpen)
            Send(new TriggerClosePopup(closeAllPopups: true));

        // a page that opens only now selects the tab itself, as soon as it has loaded the ranking
        var isAlreadyOpen = GameData.Pages.currentPage == NetworthPageNames.MainPage;
        Send(new TriggerChangePage(NetworthPageNames.MainPage));
        if (isAlreadyOpen)
            World.Current.Scenes.Find<NetworthMenu>()?.ChangeMenu(currentMenu);
    }

    public static UIBasePage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("net worth").FillParent();
        var menu = root.Add<NetworthMenu>();
        var window = root.AddChild("window").FillParent();

        // the sky fills the screen behind the window
        var skyFade = PageBackdrop.BuildWithFade(canvas, skyStyle);

        // the window contains a panel with the tabs at the top, and the content of the selected tab below them
        var panel = BuildPanel(window);
        menu.BuildHeader(panel);
        var subPages = BuildSubPages(panel);
        var windowFade = window.AddFadeInAndOut();

        var page = root.Add<CustomUIPage>(page =>
        {
            // shows no loading overlay in front of the page
            page.fadeTransition = false;
            page.transitions = [skyFade, windowFade];
            page.onEnterPage.Add(menu.OnEnterPage);
        });
        AddSubPagesController(page, subPages);
        return page;
    }

    /// <summary>Adds the component that shows the content of the selected tab.</summary>
    static void AddSubPagesController(UIPage page, List<UIBasePage> subPages) => page.Object.Add<UISubPagesController>(controller =>
    {
        controller.ownerPage = page;
        controller.controlledPages = subPages;

        // OpenSubPage selects a page by sending an event
        controller.listenToGlobalEvents = true;
        page.onExitPage.Add(controller.CloseSubPage);
    });

    static SceneObject BuildPanel(SceneObject window)
    {
        var panel = window.AddChild("panel").FillParent();
        panel.Rect!.OffsetMin = new(Theme.SpacingM);
        panel.Rect.OffsetMax = new(-Theme.SpacingM, -TopMargin);
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel);
        return panel;
    }

    /// <summary>Builds the contents of the three tabs. They fill the panel below its header.</summary>
    static List<UIBasePage> BuildSubPages(SceneObject panel)
    {
        var body = panel.AddChild("body").FillParent();
        body.Rect!.OffsetMin = new(Theme.SpacingS, Theme.SpacingM);
        body.Rect.OffsetMax = new(-Theme.SpacingS, -HeaderHeight - Theme.SpacingXS);

        var road = MilestonesNetworthMenu.Build(body);
        var ranking = RankingMenu.Build(body);
        var report = ReportNetworthMenu.Build(body, isOwn: true);

        // reports what the player has done in the ranking when the player leaves it
        var rankingPage = ranking.Object.ConvertToSubPage(NetworthPageNames.Ranking, onEntered: ranking.OnEnterPopup);
        rankingPage.onExitPage.Add(ranking.OnRankingFinished);

        var roadPage = road.Object.ConvertToSubPage(NetworthPageNames.Milestones, onEntered: road.OnEnterPage);
        var reportPage = report.Object.ConvertToSubPage(NetworthPageNames.Report, onEntered: report.ShowOwnReport);
        return [roadPage, rankingPage, reportPage];
    }

    /// <summary>Adds the tabs and the button that closes the page.</summary>
    void BuildHeader(SceneObject panel)
    {
        BuildTabs(panel);
        var closeButton = panel.AddCloseButton(Close);
        closeButton.PinAt(Anchor.TopRight, size: new(44, 46), offset: new(-Theme.SpacingM, -Theme.SpacingXS));
    }

    /// <summary>Adds the three tabs. That of the milestones has a badge for the mystery boxes that the player can collect.</summary>
    void BuildTabs(SceneObject panel)
    {
        // the tabs have no text yet
        tabs = panel.AddTabs(("MILESTONES", ""), ("RANKING", ""), ("REPORT", ""));
        tabs.PinAt(Anchor.TopLeft, size: new(660, Theme.MinTouchSize), offset: new(Theme.SpacingM, -Theme.SpacingS));
        tabs.tabs.ForEach(SetTabText);
        NotificationWithNumberTriggerComponent.AddToButton<NetworthBoxesNotificationTrigger>(tabs.GetTab($"{MenuType.MILESTONES}")!);

        // OnEnterPage selects the tab that was open last
        PreventSelectionAtStart(tabs);
        tabs.onSelectTabChange.Add(static tab => OpenSubPage(Enum.Parse<MenuType>(tab.id)));
    }

    /// <summary>Prevents the first tab from being selected automatically.</summary>
    static void PreventSelectionAtStart(TabGroup tabs) => tabs.onAwake = false;

    /// <summary>Sets the name of a tab. It has a text for each of its states, such as selected or locked.</summary>
    static void SetTabText(Tab tab)
    {
        foreach (var text in tab.tabTexts)
            text.Localize(new(TextTables.NetworthLevels, $"tab_{tab.id}".ToLowerInvariant()));
    }

    static void OpenSubPage(MenuType menu)
    {
        currentMenu = menu;
        Send(new TriggerChangeSubPage($"IN_NETWORTH_{menu}_MENU"));
    }

    public Task Load() => GameData.Get<RuntimeRankingScriptable>().LoadRanking();

    void OnEnterPage()
    {
        var canOpenRanking = GameData.PlayerStatus.CheckRequirements(GameData.Get<SettingsRankingScriptable>().Data.rankingRequirements);
        tabs.GetTab($"{MenuType.RANKING}")!.Object.SetActive(canOpenRanking);
        ChangeMenu(currentMenu);
    }

    public void ChangeMenu(MenuType menuType) => tabs.SetSelectedTab(menuType, forceRefresh: true);

    /// <summary>Returns to the previous page if that was the map or a full-screen page. Otherwise, returns to the city.</summary>
    public static void Close()
    {
        // the auction info is a panel on the map
        var previousPage = GameData.Pages.previousPage;
        var wasOnMap = previousPage is MapPageNames.Map or MapPageNames.AuctionInfo;
        if (wasOnMap || ScenePages.CoversCity(previousPage))
            Send(new TriggerChangePage(previousPage));
        else
            HelperCity.GoToCityPage();
    }

    public enum MenuType
    {
        NONE = 0,
        MILESTONES = 1,
        RANKING = 2,
        REPORT = 3,
    }
}
