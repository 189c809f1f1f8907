namespace Vantor.UI;

partial class PopupGameReviewController
{
    const int StarCount = 5;
    const float PopupWidth = 640, SceneHeight = 290, BookWidth = 880, BookHeight = 500, PageWidth = 410, EntryHeight = 138, PortraitSize = 84;

    /// <summary>The height of the picture on the right page, and the distances of the controls below it from the upper edge of this page.</summary>
    const float PagePictureHeight = 150, SignatureLabelTop = 188, PlayerNameTop = 224, StarChoiceTop = 288;

    /// <summary>The width of a page of the book without its margins.</summary>
    const float PageContentWidth = PageWidth - 2 * Theme.SpacingL;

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
        var dialog = root.AddDialog(GetLocalizedText("title"), popup.BuildQuestion, PopupWidth, close: ClosePopup);
        popup.questionPanel = root.Find("panel")!;

        // the guest book is in the same window as the question, because it replaces it
        var window = popup.questionPanel.Parent!;
        popup.BuildOpenBook(window);
        popup.BuildCover(window);

        var page = dialog.ConvertToPage(GameReviewController.IN_GAME_REVIEW);
        page.onEnterPage.Add(popup.OnEnterPage);
        page.onExitPage.Add(popup.OnExitPage);
        return page;
    }

    /// <summary>Builds a picture, the question whether the player wants to open the guest book, and the buttons for both answers.</summary>
    void BuildQuestion(SceneObject panel)
    {
        var pictureArea = panel.AddChild("evening").SetSize(height: SceneHeight);
        pictureArea.Add<ClipMask>();
        var pictureSize = new Vector2(PanelFactory.GetContentWidth(PopupWidth), SceneHeight);
        pictureArea.AddPicture(Icons.GetModelPicture("guest_book-scene"), pictureSize).FillParent();

        panel.AddPopupMessage(GetLocalizedText("question"));
        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, GetLocalizedText("not_now"), ClosePopup);
            row.AddActionButton(ButtonStyle.Accent, GetLocalizedText("open"), OpenGuestBook).PressOnEnterKey();
        });
    }

    /// <summary>Builds the closed guest book, which is shown after the player has rated the game.</summary>
    void BuildCover(SceneObject window)
    {
        const float coverWidth = BookWidth / 2, spineWidth = 44;
        closedBook = window.AddChild("cover").PinAt(Anchor.Centre, size: new(coverWidth, BookHeight));
        closedBook.AddBackground(coverStyle);
        var spine = closedBook.AddChild("spine").PinAt(Anchor.Left, size: new(spineWidth, BookHeight));
        spine.AddBackground(new() { FillColour = Colour.Black.WithAlpha(0.18f), CornerRadius = 16 });

        // the golden frame fills the cover at the right of the spine, except for a margin
        const float spaceBesideSpine = 16, margin = Theme.SpacingL;
        var frameSize = new Vector2(coverWidth - spineWidth - spaceBesideSpine - margin, BookHeight - 2 * margin);
        var frame = closedBook.AddChild("front").PinAt(Anchor.Right, size: frameSize, offset: new(-margin, 0));
        frame.AddBackground(goldFrame);
        frame.AddChild("inner edge").FillParent(Theme.SpacingXS).AddBackground(goldFrame with { BorderWidth = 1.5f, CornerRadius = 6 });

        const float titleMargin = 23;
        BuildCoverContent(frame, titleWidth: frameSize.X - 2 * titleMargin);
    }

    /// <summary>Builds a picture in the upper part of the cover, and below it the title and a row of stars.</summary>
    static void BuildCoverContent(SceneObject frame, float titleWidth)
    {
        // positions above (positive) and below (negative) the centre of the cover
        const float pictureY = 64, titleY = -90, starsY = -146;
        const float pictureSize = 230, titleHeight = 60, starSize = 32;

        frame.AddPicture(Icons.GetModelPicture("clock_tower"), pictureSize).PinAt(Anchor.Centre, size: new(pictureSize), offset: new(0, pictureY));

        // golden letters, outlined in the dark colour of the cover
        var darkCoverColour = coverStyle.GradientBottomColour!.Value;
        var titleStyle = Theme.CreateTextOnColour(size: 30, outlineColour: darkCoverColour) with { Colour = Theme.GoldFrame, Align = TextAlign.Centre };
        var title = frame.AddText(GetLocalizedText("title"), titleStyle);
        title.PinAt(Anchor.Centre, size: new(titleWidth, titleHeight), offset: new(0, titleY));

        var stars = frame.AddRow(spacing: 4, name: "stars").AlignChildren(Anchor.Centre);
        stars.PinAt(Anchor.Centre, size: new(200, starSize), offset: new(0, starsY));
        AddStars(stars, StarCount, starSize);
    }

    static void AddStars(SceneObject row, int count, float size)
    {
        for (var star = 0; star < count; star++)
            row.AddIcon("star", size);
    }

    /// <summary>Builds the open guest book: entries of the game's characters on the left page, and the player's own entry on the right one.</summary>
    void BuildOpenBook(SceneObject window)
    {
        openBook = window.AddChild("open book").PinAt(Anchor.Centre, size: new(BookWidth, BookHeight));
        openBook.AddBackground(coverStyle);

        var leftPage = AddPage(direction: -1);
        AddEntry(leftPage, index: 0, CharacterType.BOB, starCount: 5);
        AddEntry(leftPage, index: 1, CharacterType.KAREN, starCount: 1);
        AddEntry(leftPage, index: 2, CharacterType.NED, starCount: 0);

        var rightPage = AddPage(direction: 1);
        AddPagePicture(rightPage);
        BuildPlayerName(rightPage);
        BuildStarChoice(rightPage);
        openBook.AddCloseButton(ClosePopup).PinAt(Anchor.TopRight, size: new(52), offset: new(14, 14));
    }

    /// <summary>Adds one of the two pages of the open book.</summary>
    /// <param name="direction">-1 for the left page, and 1 for the right one.</param>
    SceneObject AddPage(int direction)
    {
        // the cover is visible above and below the page
        const float visibleCoverHeight = 20, pageHeight = BookHeight - 2 * visibleCoverHeight;

        // the distance from the middle of the book to the centre of the page
        const float gapBetweenPages = 2, distanceFromMiddle = (PageWidth + gapBetweenPages) / 2;

        var page = openBook.AddChild("page").PinAt(Anchor.Centre, size: new(PageWidth, pageHeight), offset: new(direction * distanceFromMiddle, 0));
        page.AddBackground(pageStyle);
        return page;
    }

    /// <summary>Adds a character's entry: a portrait at the left, and beside it the character's text and stars.</summary>
    /// <param name="index">The number of entries above this one.</param>
    /// <param name="starCount">0 for an entry that consists only of a text.</param>
    static void AddEntry(SceneObject page, int index, CharacterType character, int starCount)
    {
        var distanceFromTop = Theme.SpacingL + index * EntryHeight;
        var entry = page.AddChild("entry").PinAt(Anchor.Top, size: new(PageContentWidth, EntryHeight), offset: new(0, -distanceFromTop));
        entry.AddRoundPortrait(character, size: PortraitSize).PinAt(Anchor.Left, size: new(PortraitSize));

        // the column begins at the right of the portrait
        var column = entry.AddColumn(spacing: Theme.SpacingXS, name: "words").FillParent();
        column.Rect!.OffsetMin = new(PortraitSize + Theme.SpacingM, 0);
        column.CentreChildrenVertically();

        var textKey = $"entry_{character}".ToLowerInvariant();
        column.AddText(GetLocalizedText(textKey), inkStyle);
        if (starCount == 0)
            return;

        const float starSize = 28;
        var starRow = column.AddRow(spacing: 4, name: "stars").SetSize(height: starSize);
        AddStars(starRow, starCount, starSize);
    }

    /// <summary>Adds a picture at the top of the page. Its upper and lower edge are cut off.</summary>
    static void AddPagePicture(SceneObject page)
    {
        var visibleArea = page.AddChild("picture").PinAt(Anchor.Top, size: new(PageContentWidth, PagePictureHeight), offset: new(0, -Theme.SpacingL));
        visibleArea.Add<ClipMask>();

        const float fullHeight = 186;
        var fullSize = new Vector2(PageContentWidth, fullHeight);
        visibleArea.AddPicture(Icons.GetModelPicture("guest_book-scene"), fullSize).PinAt(Anchor.Centre, size: fullSize);
    }

    /// <summary>Builds the player's name, and a short text above it. The name looks handwritten.</summary>
    static void BuildPlayerName(SceneObject page)
    {
        const float labelHeight = 30, nameHeight = 50;
        var label = page.AddText(GetLocalizedText("your_line"), Theme.Message);
        label.PinAt(Anchor.Top, size: new(PageContentWidth, labelHeight), offset: new(0, -SignatureLabelTop));

        var name = page.AddEmptyText(inkStyle with { FontSize = 30, MinFontSize = 14, Align = TextAlign.Centre, Wraps = false });
        name.PinAt(Anchor.Top, size: new(PageContentWidth, nameHeight), offset: new(0, -PlayerNameTop));
        name.Object.Add<PlayerNameText>(player => player.text = name);
    }

    /// <summary>Builds the stars with which the player rates the game, and the button that signs the rating.</summary>
    void BuildStarChoice(SceneObject page) => starChoice = page.Add<StarChoiceController>(choice =>
    {
        const float starRowWidth = StarCount * StarView.StarSize + (StarCount - 1) * Theme.SpacingXS;
        choice.content = page.AddRow(spacing: Theme.SpacingXS, name: "stars")
            .PinAt(Anchor.Top, size: new(starRowWidth, StarView.StarSize), offset: new(0, -StarChoiceTop)).CentreChildrenVertically();
        choice.rateButton = page.AddActionButton(ButtonStyle.Primary, GetLocalizedText("sign"), width: 220).PressOnEnterKey();
        choice.rateButton.PinAt(Anchor.Bottom, size: new(220, Theme.ButtonHeight), offset: new(0, Theme.SpacingXL));
    });
}
