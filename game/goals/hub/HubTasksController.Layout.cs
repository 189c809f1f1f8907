namespace Vantor.UI;

partial class HubTasksController
{
    /// <summary>Size of the notice board on the screen. 100 units correspond to one metre of its 3D model.</summary>
    const float Width = 1260, Height = 630;

    const float TopBar = 84, TabWidth = 256, TabHeight = 76, MaxTabSpacing = 272, SignsAbove = 72, SignsWidth = 1180;

    /// <summary>Distance between two tabs. It is smaller if there are many tabs, so that all of them fit.</summary>
    static readonly float tabSpacing = MathF.Min(MaxTabSpacing, SignsWidth / HubPageDefinition.All.Count);

    /// <summary>Size of the area in which the selected page is shown.</summary>
    static readonly Vector2 pageSize = new(1120, 438);

    const float SheetBelow = -68;

    static readonly TextStyle
        tabText = Theme.TextOnColour(21, Theme.TealEdge) with { Wraps = false },
        lockedTabText = Theme.CardName with { Size = 19, Colour = Colour.FromHex("6B4526"), Wraps = false };

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("notice board").FillParent();
        var page = root.Add<UIPage>(static page => page.showOn = [PageName]);
        root.Add<HubTasksController>(hub =>
        {
            var window = root.Child("window").FillParent();
            var veil = ScenePages.AddLayerBelowTopBar(window, "veil");
            veil.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var board = window.Child("board").PinAt(new(0.5f), new(Width, Height), new(0, -TopBar / 2));
            board.Add<TextureLayer>();
            // catches taps on the board, because a tap outside it closes it
            board.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            board.Picture(Icons.Portrait("notice_board"), new Vector2(Width, Height)).Object.FillParent();
            hub.BuildTabs(board);
            hub.subPages = board.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = page;
                pages.listenToGlobalEvents = true;
                foreach (var definition in HubPageDefinition.All)
                    pages.AddLazyPage(definition.SubPageName, () => BuildPage(board, definition));
            });
            PinnedToastNotificationController.Build(board, hub.tabGroup);
            var closeButton = board.CloseButton(static () => Send(new TriggerClosePopup()));
            closeButton.Object.PinAt(Vector2.One, new(48, 50), new(-4, -6));
            OutsideTapCloser.AddTo(veil, closeButton.Click);
            page.transitions = [root.AddWindowTransition(window, board).AddSounds()];
            page.onEnterPage.Add(hub.OnPageEnter);
            page.onExitPage.Add(hub.OnPageExit);
        });
        return page;
    }

    static UIPage BuildPage(SceneObject board, HubPageDefinition definition)
    {
        var pageArea = board.Child(definition.SubPageName).PinAt(new(0.5f), pageSize, new(0, SheetBelow));
        var page = definition.Build(pageArea);
        page.showOn = [definition.SubPageName];
        return page;
    }

    void BuildTabs(SceneObject board)
    {
        var tabRow = board.Child("signs").PinAt(new(0.5f, 1), new(tabSpacing * HubPageDefinition.All.Count, TabHeight), new(0, -SignsAbove));
        tabGroup = tabRow.Add<TabGroup>(static group => group.onAwake = false);
        (badges, newGoalIcons) = (new Text[HubPageDefinition.All.Count], new SceneObject[HubPageDefinition.All.Count]);
        foreach (var (index, definition) in HubPageDefinition.All.Index())
            (badges[index], newGoalIcons[index]) = BuildTab(tabRow, definition, (index - (HubPageDefinition.All.Count - 1) / 2f) * tabSpacing);
    }

    (Text Badge, SceneObject NewMark) BuildTab(SceneObject tabRow, HubPageDefinition definition, float x)
    {
        var tabObject = tabRow.Child(definition.SubPageName).PinAt(new(0.5f), new(TabWidth, TabHeight), new(x, 0));
        tabObject.LocalScale = new(tabSpacing / MaxTabSpacing);
        tabObject.Add<TextureLayer>();
        tabObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = tabObject.Add<Button>().ScaleWhenTouched().AddClickSound();
        tabGroup.tabs.Add(tabObject.Add<Tab>(tab =>
        {
            tab.id = definition.SubPageName;
            tab.selectedTab = AddFace("board_sign_on", tabText with { Outline = Theme.OrangeEdge }, new(Texts.HubTasks, definition.TitleKey));
            tab.deselectedTab = AddFace("board_sign", tabText, new(Texts.HubTasks, definition.TitleKey));
            tab.lockedTab = AddFace("board_sign_off", lockedTabText, new(Texts.HubTasks, definition.TitleKey));
            // moves the tab's title up, so that the required level fits below it
            tab.lockedTab.GetInBranch<Text>(withInactive: true)!.Rect.OffsetMin = new(18, TabHeight * 0.36f);
            tab.lockedTab.Text("", lockedTabText with { Size = 15 }).Localized(new(Texts.HubTasks, "tab_unlock_level"), definition.UnlockLevel).Object
                .PinAt(new(0.5f, 0), new(TabWidth - 36, 20), new(0, 10));
            button.Clicked.Add(tab.OnClick);
        }));
        var badge = tabObject.Badge("");
        badge.Object.Parent!.PinAt(Vector2.One, new(28), new(-2, -6));
        return (badge, tabObject.NewLabel(Vector2.One, new(4, -6)));

        SceneObject AddFace(string picture, TextStyle style, LocalizedText text)
        {
            var face = tabObject.Child(picture).FillParent();
            face.ActiveSelf = false;
            face.Picture(Icons.Portrait(picture), new Vector2(TabWidth, TabHeight)).Object.FillParent();
            var label = face.Text("", style).Localized(text);
            label.Object.FillParent(18);
            label.Rect.OffsetMax = new(-18, -20);
            label.Rect.OffsetMin = new(18, 6);
            return face;
        }
    }
}
