namespace Vantor.UI;

partial class HubTasksController
{
    /// <summary>Size of the notice board on the screen. 100 units correspond to one metre of its 3D model.</summary>
    const float BoardWidth = 1260, BoardHeight = 630;

    /// <summary>The width of the part of the board in which pages are visible. It ends in the middle of the two posts.</summary>
    const float VisiblePageWidth = 1200;

    /// <summary>How long the board needs to rise or sink, and how long a page needs to replace another one.</summary>
    const float MoveSeconds = 0.3f, PageMoveSeconds = 0.4f;

    const float TopBarHeight = 84, BoardY = -TopBarHeight / 2, TabWidth = 256, TabHeight = 76, MaxTabSpacing = 272, TabsTopMargin = 72, TabsWidth = 1180;

    /// <summary>The distance of a tab's title from the left and the right edge of the tab.</summary>
    const float TitleMargin = 18;

    /// <summary>Distance between two tabs. It is smaller if there are many tabs, so that all of them fit.</summary>
    static readonly float tabSpacing = MathF.Min(MaxTabSpacing, TabsWidth / HubTasksPageDefinition.AllPages.Count);

    /// <summary>Size of the area in which the selected page is shown.</summary>
    static readonly Vector2 pageSize = new(1120, 438);

    const float PageOffset = -68;

    /// <summary>The colours of the posts in the picture of the notice board.</summary>
    static readonly BoxStyle
        postSideStyle = new() { FillColour = Colour.FromHex("885831") },
        postFrontStyle = new() { FillColour = Colour.FromHex("CD8D53") },
        ledgeStyle = new()
        {
            FillColour = Colour.FromHex("D99A5E"),
            GradientBottomColour = Colour.FromHex("A96C3B"),
            CornerRadius = 8,
            ShadowWidth = 12,
            ShadowOffset = 5,
        };

    static readonly TextStyle
        tabTextStyle = Theme.CreateTextOnColour(21, Theme.TealEdge) with { Wraps = false },
        lockedTabTextStyle = Theme.CardName with { FontSize = 19, Colour = Colour.FromHex("6B4526"), Wraps = false };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("notice board").FillParent();
        var page = root.Add<UIPage>(static page => page.showOn = [PageName]);
        root.Add<HubTasksController>(hub =>
        {
            var window = root.AddChild("window").FillParent();

            // darkens the page behind the notice board
            var veil = ScenePages.AddLayerBelowTopBar(window, "veil");
            veil.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);

            var board = BuildEmptyBoard(window);
            hub.BuildTabs(board);
            hub.subPages = hub.AddSubPages(board, page);
            AddLedge(board);

            // pins a card with the player's most important goal to the upper edge
            PinnedToastNotificationController.AddToBoard(board, hub.tabGroup);
            AddCloseButton(board, veil);

            page.transitions = [AddBoardTransition(root, window, veil, board)];
            page.onEnterPage.Add(hub.OnPageEnter);
            page.onExitPage.Add(hub.OnPageExit);
        });
        return page;
    }

    /// <summary>Creates the transition that opens the notice board: the page behind it gets dark, and the board rises.</summary>
    static GroupTransition AddBoardTransition(SceneObject root, SceneObject window, SceneObject veil, SceneObject board)
    {
        var veilFade = veil.AddFadeInAndOut(MoveSeconds);
        var boardFade = board.Add<CanvasGroup>();
        var movement = board.Add<BoardRiseTransition>(rise =>
        {
            rise.Fade = boardFade;
            rise.movementTime = MoveSeconds;
            rise.OpenY = BoardY;
        });

        // this fade takes no time, and only deactivates the window when the board has left it
        var activation = window.AddFadeInAndOut(secondsPerFade: 0);
        activation.exitDelay = MoveSeconds;

        var transition = root.Add<GroupTransition>(group => group.groups = [activation, veilFade, movement]);
        transition.SetState(false);
        return transition.AddWindowSounds();
    }

    /// <summary>Adds the button that closes the notice board. A tap on the veil beside the notice board does the same.</summary>
    static void AddCloseButton(SceneObject board, SceneObject veil)
    {
        var closeButton = board.AddCloseButton(static () => Send(new TriggerClosePopup()));
        closeButton.PinAt(Anchor.TopRight, size: new(48, 50), offset: new(-4, -6));
        OutsideTapCloser.AddTo(veil, closeButton.Click);
    }

    static SceneObject BuildEmptyBoard(SceneObject window)
    {
        // centres the notice board in the part of the screen below the top bar
        var board = window.AddChild("board").PinAt(Anchor.Centre, size: new(BoardWidth, BoardHeight), offset: new(0, BoardY));
        board.Add<CachedUiLayer>();

        // an invisible background catches the taps on the notice board, because taps beside the notice board close it
        board.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        AddPostBelowBoard(board, Anchor.BottomLeft, distanceFromEdge: 10);
        AddPostBelowBoard(board, Anchor.BottomRight, distanceFromEdge: -10);
        board.AddPicture(Icons.GetModelPicture("notice_board"), new Vector2(BoardWidth, BoardHeight)).FillParent();
        return board;
    }

    /// <summary>Adds a ledge along the lower edge of the board. In a tall window, it covers the lower end of the characters who stand behind it.</summary>
    static void AddLedge(SceneObject board)
    {
        const float height = 46, distanceBelowBoard = 30;
        var ledge = board.AddChild("ledge").PinAt(Anchor.Bottom, size: new(BoardWidth, height), offset: new(0, -distanceBelowBoard));
        ledge.Add<CachedUiLayer>();
        ledge.AddBackground(ledgeStyle);
    }

    /// <summary>Continues a post of the picture downwards, so that it doesn't end in the air in a tall window.</summary>
    static void AddPostBelowBoard(SceneObject board, Vector2 corner, float distanceFromEdge)
    {
        const float postWidth = 52, postHeight = 1200, hiddenByPicture = 8, frontWidth = 28;
        var post = board.AddChild("post").PinAt(corner, size: new(postWidth, postHeight), offset: new(distanceFromEdge, hiddenByPicture - postHeight));
        post.Add<CachedUiLayer>();
        post.AddBackground(postSideStyle);
        post.AddChild("front").PinAt(Anchor.Centre, size: new(frontWidth, postHeight)).AddBackground(postFrontStyle);
    }

    /// <summary>Adds the pages of all tabs. Each page is built when the player opens it for the first time.</summary>
    UISubPagesController AddSubPages(SceneObject board, UIPage boardPage)
    {
        // hides the parts of a moving page that are beside the board
        var visibleArea = board.AddChild("pages").PinAt(Anchor.Centre, size: new(VisiblePageWidth, BoardHeight));
        visibleArea.Add<ClipMask>();

        return board.Add<UISubPagesController>(pages =>
        {
            pages.ownerPage = boardPage;
            pages.listenToGlobalEvents = true;
            foreach (var definition in HubTasksPageDefinition.AllPages)
                pages.AddLazyPage(definition.TabPageName, () => BuildPage(visibleArea, definition));
        });
    }

    /// <summary>Builds the page of a tab. It moves over the board as a whole, instead of showing its own transitions.</summary>
    UIPage BuildPage(SceneObject visibleArea, HubTasksPageDefinition definition)
    {
        var pageArea = visibleArea.AddChild(definition.TabPageName).PinAt(Anchor.Centre, size: pageSize, offset: new(0, PageOffset));
        var page = definition.BuildPage(pageArea);
        page.showOn = [definition.TabPageName];

        foreach (var transition in page.transitions)
            transition.SetState(doEnable: true);
        page.transitions = [AddPageTransition(pageArea)];

        // the parts of a moving page don't appear one after another
        page.onEnterPage.Add(() => pageArea.GetAllInBranch<StaggeredTransition>().ForEach(static part => part.SkipAnimation()));
        return page;
    }

    BoardPageTransition AddPageTransition(SceneObject pageArea)
    {
        var transition = pageArea.Add<BoardPageTransition>(slide =>
        {
            slide.Board = this;
            slide.HiddenX = (VisiblePageWidth + pageSize.X) / 2;
            slide.movementTime = PageMoveSeconds;
            slide.tweenType = Ease.QuadInOut;
        });
        transition.SetState(doEnable: false);
        return transition;
    }

    void BuildTabs(SceneObject board)
    {
        var tabCount = HubTasksPageDefinition.AllPages.Count;
        var tabRow = board.AddChild("signs").PinAt(Anchor.Top, new(tabSpacing * tabCount, TabHeight), new(0, -TabsTopMargin));

        // keeps the tab group from selecting the first tab by itself
        tabGroup = tabRow.Add<TabGroup>(static group => group.onAwake = false);
        tabBadges = new Text[tabCount];
        newGoalTags = new SceneObject[tabCount];

        for (var index = 0; index < tabCount; index++)
        {
            var distanceFromCentre = (index - (tabCount - 1) / 2f) * tabSpacing;
            var tab = BuildTab(tabRow, HubTasksPageDefinition.AllPages[index], distanceFromCentre);
            tabGroup.tabs.Add(tab);

            // UpdateBadges shows one of these two marks: the number of rewards, or the word "New"
            tabBadges[index] = tab.Object.AddNumberBadge("");
            GetBadgeCircle(index).PinAt(Anchor.TopRight, size: new(28), offset: new(-2, -6));
            newGoalTags[index] = tab.Object.AddNewTag(Anchor.TopRight, offset: new(4, -6));
        }
    }

    /// <summary>Returns the red circle on a tab, which contains the number of rewards.</summary>
    SceneObject GetBadgeCircle(int tabIndex) => tabBadges[tabIndex].Object.Parent!;

    /// <summary>Builds a tab with a sign for each of its states. Only the sign of the current state is visible.</summary>
    static Tab BuildTab(SceneObject tabRow, HubTasksPageDefinition definition, float x)
    {
        var tabObject = tabRow.AddChild(definition.TabPageName).PinAt(Anchor.Centre, size: new(TabWidth, TabHeight), offset: new(x, 0));

        // tabs that are closer together are also smaller
        var scale = tabSpacing / MaxTabSpacing;
        tabObject.LocalScale = new(scale);
        tabObject.Add<CachedUiLayer>();
        tabObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = tabObject.Add<Button>().ScaleWhenTouched().AddClickSound();

        var title = new LocalizedText(TextTables.HubTasks, definition.TabTitleTextKey);
        return tabObject.Add<Tab>(tab =>
        {
            tab.id = definition.TabPageName;
            tab.selectedTab = AddSign(tabObject, "board_sign_on", tabTextStyle with { OutlineColour = Theme.OrangeEdge }, title);
            tab.deselectedTab = AddSign(tabObject, "board_sign", tabTextStyle, title);
            tab.lockedTab = AddSign(tabObject, "board_sign_off", lockedTabTextStyle, title);
            AddRequiredLevel(tab.lockedTab, definition.RequiredLevel);
            button.Clicked.Add(tab.OnClick);
        });
    }

    /// <summary>Adds a wooden sign with the title of the tab. It is hidden at first.</summary>
    static SceneObject AddSign(SceneObject tabObject, string picture, TextStyle style, LocalizedText title)
    {
        var sign = tabObject.AddChild(picture).FillParent();
        sign.IsActiveSelf = false;
        sign.AddPicture(Icons.GetModelPicture(picture), new Vector2(TabWidth, TabHeight)).FillParent();

        // the title ends 20 units below the upper edge of the picture, and 6 units above its lower edge
        var titleText = sign.AddEmptyText(style).Localize(title);
        titleText.FillParent();
        titleText.Rect.OffsetMax = new(-TitleMargin, -20);
        titleText.Rect.OffsetMin = new(TitleMargin, 6);
        titleText.Object.Add<TallWindowText>();
        return sign;
    }

    static void AddRequiredLevel(SceneObject lockedSign, int requiredLevel)
    {
        // moves the lower end of the title up, so that the required level fits below it
        var titleText = lockedSign.GetInBranch<Text>(withInactive: true)!;
        titleText.Rect.OffsetMin = new(TitleMargin, TabHeight * 0.36f);

        lockedSign.AddEmptyText(lockedTabTextStyle with { FontSize = 15 })
            .Localize(new(TextTables.HubTasks, "tab_unlock_level"), requiredLevel)
            .PinAt(Anchor.Bottom, size: new(TabWidth - 2 * TitleMargin, 20), offset: new(0, 10));
    }
}
