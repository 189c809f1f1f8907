namespace Vantor.UI;

partial class PopupGameReviewController
{
    const int StarCount = 5;
    const float PopupWidth = 640, SceneHeight = 290, BookWidth = 880, BookHeight = 500, PageWidth = 410, EntryHeight = 138, PortraitSize = 84;

    static readonly BoxStyle
        coverStyle = new()
        {
            FillColour = Colour.FromHex("9C4A3C"),
            GradientBottomColour = Colour.FromHex("7A352B"),
            CornerRadius = 16,
            ShadowWidth = 26,
            ShadowOffset = 10,
        },
        pageStyle = new() { FillColour = Colour.FromHex("FFF8E6"), GradientBottomColour = Colour.FromHex("F3E5C4"), CornerRadius = 6 };

    /// <summary>Style of the golden frame on the cover of the book.</summary>
    static readonly BoxStyle goldFrame = new() { FillColour = Colour.Transparent, BorderWidth = 3, BorderColour = Theme.GoldFrame, CornerRadius = 10 };

    static readonly TextStyle inkStyle = Theme.Body with { Colour = Colour.FromHex("34508A"), FontSize = 18, MinFontSize = 12 };

    static LocalizedText GetLocalizedText(string key) => new(TextTables.GameReviewTableName, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("guest book").FillParent();
        var popup = root.Add<PopupGameReviewController>();
        var dialog = root.AddDialog(GetLocalizedText("title"), popup.BuildQuestion, PopupWidth, ClosePopup);
        popup.questionPanel = root.Find("panel")!;
        popup.BuildOpenBook(popup.questionPanel.Parent!);
        popup.BuildCover(popup.questionPanel.Parent!);
        var page = dialog.ConvertToPage(GameReviewController.IN_GAME_REVIEW);
        page.onEnterPage.Add(popup.OnEnterPage);
        page.onExitPage.Add(popup.OnExitPage);
        return page;
    }

    void BuildQuestion(SceneObject panel)
    {
        var view = panel.AddChild("evening").SetSize(height: SceneHeight);
        view.Add<ClipMask>();
        view.AddPicture(Icons.GetPortrait("guest_book-scene"), new Vector2(PanelFactory.GetContentWidth(PopupWidth), SceneHeight)).FillParent();
        panel.AddPopupMessage(GetLocalizedText("question"));
        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetLocalizedText("not_now"), ClosePopup);
            row.AddActionButton(ButtonStyle.Accent, GetLocalizedText("open"), DoRate).PressOnEnterKey();
        });
    }

    /// <summary>Builds the closed guest book, which is shown after the player has rated the game.</summary>
    void BuildCover(SceneObject window)
    {
        closedBook = window.AddChild("cover").PinAt(Anchor.Centre, size: new(BookWidth / 2, BookHeight));
        closedBook.AddBackground(coverStyle);
        closedBook.AddChild("spine").PinAt(Anchor.Left, size: new(44, BookHeight))
            .AddBackground(new() { FillColour = Colour.Black.WithAlpha(0.18f), CornerRadius = 16 });
        var front = closedBook.AddChild("front").PinAt(Anchor.Right, size: new(BookWidth / 2 - 84, BookHeight - 48), offset: new(-Theme.SpacingL, 0));
        front.AddBackground(goldFrame);
        front.AddChild("inner edge").FillParent(Theme.SpacingXS).AddBackground(goldFrame with { BorderWidth = 1.5f, CornerRadius = 6 });
        front.AddPicture(Icons.GetPortrait("clock_tower"), 230).PinAt(Anchor.Centre, size: new(230), offset: new(0, 64));
        front.AddText(GetLocalizedText("title"),
            Theme.CreateTextOnColour(30, coverStyle.GradientBottomColour!.Value) with { Colour = Theme.GoldFrame, Align = TextAlign.Centre })
            .PinAt(Anchor.Centre, size: new(BookWidth / 2 - 130, 60), offset: new(0, -90));
        var row = front.AddRow(spacing: 4, name: "stars").PinAt(Anchor.Centre, size: new(200, 32), offset: new(0, -146)).AlignChildren(Anchor.Centre);
        for (var star = 0; star < StarCount; star++)
            row.AddIcon("star", 32);
    }

    void BuildOpenBook(SceneObject window)
    {
        openBook = window.AddChild("open book").PinAt(Anchor.Centre, size: new(BookWidth, BookHeight));
        openBook.AddBackground(coverStyle);
        var left = AddPage(-1);
        foreach (var (index, (character, starCount)) in new[] { (CharacterType.BOB, 5), (CharacterType.KAREN, 1), (CharacterType.NED, 0) }.Index())
        {
            var entry = left.AddChild("entry").PinAt(Anchor.Top,
                size: new(PageWidth - 2 * Theme.SpacingL, EntryHeight), offset: new(0, -Theme.SpacingL - index * EntryHeight));
            entry.AddRoundPortrait(character, size: PortraitSize).PinAt(Anchor.Left, size: new(PortraitSize));
            var column = entry.AddColumn(spacing: Theme.SpacingXS, name: "words").FillParent();
            column.Rect!.OffsetMin = new(PortraitSize + Theme.SpacingM, 0);
            column.CentreChildrenVertically();
            column.AddText(GetLocalizedText($"entry_{character}".ToLowerInvariant()), inkStyle);
            if (starCount == 0)
                continue;
            var row = column.AddRow(spacing: 4, name: "stars").SetSize(height: 28);
            for (var star = 0; star < starCount; star++)
                row.AddIcon("star", 28);
        }
        var right = AddPage(1);
        var picture = right.AddChild("picture").PinAt(Anchor.Top, size: new(PageWidth - 2 * Theme.SpacingL, 150), offset: new(0, -Theme.SpacingL));
        picture.Add<ClipMask>();
        picture.AddPicture(Icons.GetPortrait("guest_book-scene"), new Vector2(PageWidth - 2 * Theme.SpacingL, 186))
            .PinAt(Anchor.Centre, size: new(PageWidth - 2 * Theme.SpacingL, 186));
        right.AddText(GetLocalizedText("your_line"), Theme.Message).PinAt(Anchor.Top, size: new(PageWidth - 2 * Theme.SpacingL, 30), offset: new(0, -188));
        var name = right.AddEmptyText(inkStyle with { FontSize = 30, MinFontSize = 14, Align = TextAlign.Centre, Wraps = false });
        name.PinAt(Anchor.Top, size: new(PageWidth - 2 * Theme.SpacingL, 50), offset: new(0, -224));
        name.Object.Add<PlayerNameText>(player => player.text = name);
        starChoice = right.Add<StarChoiceController>(choice =>
        {
            choice.content = right.AddRow(spacing: Theme.SpacingXS, name: "stars")
                .PinAt(Anchor.Top, size: new(5 * StarView.StarSize + 4 * Theme.SpacingXS, StarView.StarSize), offset: new(0, -288)).CentreChildrenVertically();
            choice.rateButton = right.AddActionButton(ButtonStyle.Primary, GetLocalizedText("sign"), width: 220).PressOnEnterKey();
            choice.rateButton.PinAt(Anchor.Bottom, size: new(220, Theme.ButtonHeight), offset: new(0, Theme.SpacingXL));
        });
        openBook.AddCloseButton(ClosePopup).PinAt(Anchor.TopRight, size: new(52), offset: new(14, 14));

        SceneObject AddPage(int direction)
        {
            var page = openBook.AddChild("page").PinAt(Anchor.Centre, size: new(PageWidth, BookHeight - 40), offset: new(direction * (PageWidth / 2 + 1), 0));
            page.AddBackground(pageStyle);
            return page;
        }
    }
}
