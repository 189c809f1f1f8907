namespace Vantor.UI;

partial class HubTasksController
{
    /// <summary>Size of the notice board on the screen. 100 units are one metre of its model.</summary>
    const float Width = 1260, Height = 630;

    const float TopBar = 84, TabWidth = 256, TabHeight = 76, MaxTabSpacing = 272, SignsAbove = 72, SignsWidth = 1180;

    /// <summary>Distance between two tabs. It shrinks so that all tabs fit.</summary>
    static readonly float tabSpacing = MathF.Min(MaxTabSpacing, SignsWidth / HubPageDefinition.All.Count);

    /// <summary>Size of the area for the pages.</summary>
    static readonly Vector2 pageSize = new(1120, 438);

    const float SheetBelow = -68;

    static readonly TextStyle
        tabText = Theme.TextOnColour(21, Theme.TealEdge) with { Wraps = false },
        lockedTabText = Theme.CardName with { Size = 19, Colour = Colour.FromHex("6B4526"), Wraps = false };

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("notice board").FillParent();
        var page = home.Add<UIPage>(static page => page.showOn = [PageName]);
        home.Add<HubTasksController>(hub =>
        {
            var window = home.Child("window").FillParent();
            var veil = ScenePages.AddLayerBelowTopBar(window, "veil");
            veil.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            var board = window.Child("board").PinAt(new(0.5f), new(Width, Height), new(0, -TopBar / 2));
            board.Add<TextureLayer>();
            // stops taps on the board, which would close it
            board.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
            board.Picture(Icons.Portrait("notice_board"), new Vector2(Width, Height)).Object.FillParent();
            hub.BuildTabs(board);
            hub.subPages = board.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = page;
                pages.listenToGlobalEvents = true;
                foreach (var sheet in HubPageDefinition.All)
                    pages.AddLazyPage(sheet.SubPageName, () => BuildPage(board, sheet));
            });
            PinnedToastNotificationController.Build(board, hub.tabGroup);
            var cross = board.CloseButton(static () => Send(new TriggerClosePopup()));
            cross.Object.PinAt(Vector2.One, new(48, 50), new(-4, -6));
            OutsideTapCloser.AddTo(veil, cross.Click);
            page.transitions = [home.AddWindowTransition(window, board).AddSounds()];
            page.onEnterPage.Add(hub.OnPageEnter);
            page.onExitPage.Add(hub.OnPageExit);
        });
        return page;
    }

    static UIPage BuildPage(SceneObject board, HubPageDefinition sheet)
    {
        var place = board.Child(sheet.SubPageName).PinAt(new(0.5f), pageSize, new(0, SheetBelow));
        var page = sheet.Build(place);
        page.showOn = [sheet.SubPageName];
        return page;
    }

    void BuildTabs(SceneObject board)
    {
        var signs = board.Child("signs").PinAt(new(0.5f, 1), new(tabSpacing * HubPageDefinition.All.Count, TabHeight), new(0, -SignsAbove));
        tabGroup = signs.Add<TabGroup>(static group => group.onAwake = false);
        (badges, newGoalIcons) = (new Text[HubPageDefinition.All.Count], new SceneObject[HubPageDefinition.All.Count]);
        foreach (var (index, sheet) in HubPageDefinition.All.Index())
            (badges[index], newGoalIcons[index]) = BuildTab(signs, sheet, (index - (HubPageDefinition.All.Count - 1) / 2f) * tabSpacing);
    }

    (Text Badge, SceneObject NewMark) BuildTab(SceneObject signs, HubPageDefinition sheet, float x)
    {
        var sign = signs.Child(sheet.SubPageName).PinAt(new(0.5f), new(TabWidth, TabHeight), new(x, 0));
        sign.LocalScale = new(tabSpacing / MaxTabSpacing);
        sign.Add<TextureLayer>();
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var button = sign.Add<Button>().ScaleWhenTouched().AddClickSound();
        tabGroup.tabs.Add(sign.Add<Tab>(tab =>
        {
            tab.id = sheet.SubPageName;
            tab.selectedTab = Face("board_sign_on", tabText with { Outline = Theme.OrangeEdge }, new(Texts.HubTasks, sheet.TitleKey));
            tab.deselectedTab = Face("board_sign", tabText, new(Texts.HubTasks, sheet.TitleKey));
            tab.lockedTab = Face("board_sign_off", lockedTabText, new(Texts.HubTasks, sheet.TitleKey));
            // moves the title up to make room for the required level
            tab.lockedTab.GetInBranch<Text>(withInactive: true)!.Rect.OffsetMin = new(18, TabHeight * 0.36f);
            tab.lockedTab.Text("", lockedTabText with { Size = 15 }).Localized(new(Texts.HubTasks, "tab_unlock_level"), sheet.UnlockLevel).Object
                .PinAt(new(0.5f, 0), new(TabWidth - 36, 20), new(0, 10));
            button.Clicked.Add(tab.OnClick);
        }));
        var badge = sign.Badge("");
        badge.Object.Parent!.PinAt(Vector2.One, new(28), new(-2, -6));
        return (badge, sign.NewLabel(Vector2.One, new(4, -6)));

        SceneObject Face(string picture, TextStyle letters, LocalizedText text)
        {
            var face = sign.Child(picture).FillParent();
            face.ActiveSelf = false;
            face.Picture(Icons.Portrait(picture), new Vector2(TabWidth, TabHeight)).Object.FillParent();
            var label = face.Text("", letters).Localized(text);
            label.Object.FillParent(18);
            label.Rect.OffsetMax = new(-18, -20);
            label.Rect.OffsetMin = new(18, 6);
            return face;
        }
    }
}
