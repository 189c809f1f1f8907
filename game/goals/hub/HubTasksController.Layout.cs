namespace Vantor.UI;

partial class HubTasksController
{
    /// <summary>Size of the notice board on the screen. 100 units are one metre of its model.</summary>
    const float Width = 1260, Height = 630;

    const float TopBar = 84, SignWidth = 256, SignHeight = 76, MostSignStep = 272, SignsAbove = 72, SignsWidth = 1180;

    /// <summary>Distance between two tabs. It shrinks so that all tabs fit.</summary>
    static readonly float signStep = MathF.Min(MostSignStep, SignsWidth / HubSheet.All.Count);

    /// <summary>Size of the area for the pages.</summary>
    static readonly Vector2 sheetSize = new(1120, 438);

    const float SheetBelow = -68;

    static readonly TextStyle
        onSign = Theme.OnColour(21, Theme.TealEdge) with { Wraps = false },
        burnt = Theme.CardName with { Size = 19, Colour = Colour.FromHex("6B4526"), Wraps = false };

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("notice board").Filling();
        var page = home.Add<UIPage>(static page => page.showOn = [PageName]);
        home.Add<HubTasksController>(hub =>
        {
            var window = home.Child("window").Filling();
            var veil = ScenePages.BehindTopBar(window, "veil");
            veil.Add<Shape>(static shape => shape.Style = Theme.Veil);
            var board = window.Child("board").Pinned(new(0.5f), new(Width, Height), new(0, -TopBar / 2));
            board.Add<Layer>();
            // stops taps on the board, which would close it
            board.Add<Shape>(static shape => shape.Style = Theme.Bare);
            board.Picture(Icons.Portrait("notice_board"), new Vector2(Width, Height)).Object.Filling();
            hub.BuildSigns(board);
            hub.subPages = board.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = page;
                pages.listenToGlobalEvents = true;
                foreach (var sheet in HubSheet.All)
                    pages.AddLater(sheet.Page, () => BuildSheet(board, sheet));
            });
            PinnedToastNotificationController.Build(board, hub.tabGroup);
            var cross = board.CloseButton(static () => Send(new TriggerClosePopup()));
            cross.Object.Pinned(Vector2.One, new(48, 50), new(-4, -6));
            Outside.Closes(veil, cross.Click);
            page.transitions = [home.Appearing(window, board).Heard()];
            page.onEnterPage.Add(hub.OnPageEnter);
            page.onExitPage.Add(hub.OnPageExit);
        });
        return page;
    }

    static UIPage BuildSheet(SceneObject board, HubSheet sheet)
    {
        var place = board.Child(sheet.Page).Pinned(new(0.5f), sheetSize, new(0, SheetBelow));
        var page = sheet.Build(place);
        page.showOn = [sheet.Page];
        return page;
    }

    void BuildSigns(SceneObject board)
    {
        var signs = board.Child("signs").Pinned(new(0.5f, 1), new(signStep * HubSheet.All.Count, SignHeight), new(0, -SignsAbove));
        tabGroup = signs.Add<TabGroup>(static group => group.onAwake = false);
        (badges, newMarks) = (new Text[HubSheet.All.Count], new SceneObject[HubSheet.All.Count]);
        foreach (var (index, sheet) in HubSheet.All.Index())
            (badges[index], newMarks[index]) = BuildSign(signs, sheet, (index - (HubSheet.All.Count - 1) / 2f) * signStep);
    }

    (Text Badge, SceneObject NewMark) BuildSign(SceneObject signs, HubSheet sheet, float x)
    {
        var sign = signs.Child(sheet.Page).Pinned(new(0.5f), new(SignWidth, SignHeight), new(x, 0));
        sign.LocalScale = new(signStep / MostSignStep);
        sign.Add<Layer>();
        sign.Add<Shape>(static shape => shape.Style = Theme.Bare);
        var button = sign.Add<Button>().Springy().Heard();
        tabGroup.tabs.Add(sign.Add<Tab>(tab =>
        {
            tab.id = sheet.Page;
            tab.selectedTab = Face("board_sign_on", onSign with { Outline = Theme.OrangeEdge }, new(Texts.HubTasks, sheet.Title));
            tab.deselectedTab = Face("board_sign", onSign, new(Texts.HubTasks, sheet.Title));
            tab.lockedTab = Face("board_sign_off", burnt, new(Texts.HubTasks, sheet.Title));
            // moves the title up to make room for the required level
            tab.lockedTab.GetInBranch<Text>(withInactive: true)!.Rect.OffsetMin = new(18, SignHeight * 0.36f);
            tab.lockedTab.Text("", burnt with { Size = 15 }).Localized(new(Texts.HubTasks, "tab_unlock_level"), sheet.UnlockLevel).Object.Pinned(new(0.5f, 0), new(SignWidth - 36, 20), new(0, 10));
            button.Clicked.Add(tab.OnClick);
        }));
        var badge = sign.Badge("");
        badge.Object.Parent!.Pinned(Vector2.One, new(28), new(-2, -6));
        return (badge, sign.NewMark(Vector2.One, new(4, -6)));

        SceneObject Face(string picture, TextStyle letters, LocalizedText text)
        {
            var face = sign.Child(picture).Filling();
            face.ActiveSelf = false;
            face.Picture(Icons.Portrait(picture), new Vector2(SignWidth, SignHeight)).Object.Filling();
            var label = face.Text("", letters).Localized(text);
            label.Object.Filling(18);
            label.Rect.OffsetMax = new(-18, -20);
            label.Rect.OffsetMin = new(18, 6);
            return face;
        }
    }
}
