namespace Vantor.UI;

partial class PopupNews
{
    const float SheetWidth = 800, SheetHeight = 608, PhotoHeight = 284, PhotoTop = 174, SmallPaperWidth = 136, SmallPaperHeight = 176;

    /// <summary>Position of the open newspaper at the left of the middle of the screen. The small newspapers hang at its right.</summary>
    const float SheetX = -150;

    /// <summary>Width of the open newspaper without its margins.</summary>
    const float ContentWidth = SheetWidth - 2 * NewspaperStyle.SheetMargin;

    /// <summary>Text style of the article's two columns.</summary>
    static readonly TextStyle articleStyle = Theme.Body with { FontSize = 20, LineHeightFactor = 1.2f, VerticalAlign = TextVerticalAlign.Top };

    /// <summary>Shows only a part of the picture on a small newspaper, so that its subject is large enough to be recognised.</summary>
    static readonly PictureStyle croppedStyle = PictureStyle.Stretch with { VisiblePart = new(new(0.47f, 0), new(0.98f, 1)) };

    /// <summary>Creates an object for each picture that is downloaded from the web.</summary>
    static readonly PooledTemplate<WebImageEntry> pictureDownloadTemplate = new("picture on its way", BuildPictureDownload);

    static LocalizedText GetLocalizedText(string key) => new(TextTables.KioskTableName, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("newspaper").FillParent();
        var window = root.AddChild("window").FillParent();
        var veil = window.AddChild("veil").FillParent();
        veil.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);

        var popup = root.Add<PopupNews>(popup =>
        {
            popup.webImagePreloader = root.Add<WebImagePreloader>(static preloader => preloader.webImageEntryPrefab = pictureDownloadTemplate);
            popup.BuildWindow(window);
            OutsideTapCloser.AddTo(veil, ClosePopup);
            popup.thisPage = popup.AddPageComponent(window);
        });
        return popup.thisPage;
    }

    /// <summary>Builds an object that downloads a picture from the web for the open newspaper.</summary>
    static WebImageEntry BuildPictureDownload(SceneObject parent)
    {
        // both components need an image for the loaded picture. This one is too small to be seen
        var tinyImage = parent.AddEmptyPicture(size: 1);
        var webLoadedImage = tinyImage.Object.Add<UIWebLoadedImageComponent>(loader => loader.image = tinyImage);
        return tinyImage.Object.Add<WebImageEntry>(entry =>
        {
            entry.image = tinyImage;
            entry.webLoadedImage = webLoadedImage;
        });
    }

    /// <summary>Builds the strings on which the small newspapers hang, the large open newspaper, and the cross that closes the popup.</summary>
    void BuildWindow(SceneObject window)
    {
        entriesParent = BuildStringsForNewspapers(window);

        // the newspaper isn't a part of the window, because it still spins away while the window fades out
        openNewspaper = NewspaperStyle.AddNewspaperSheet(Object, size: new(SheetWidth, SheetHeight), offset: new(SheetX, 0));
        newsContent = BuildOpenNewspaper(openNewspaper);

        // the cross lies on the upper right corner of the open newspaper. It has a layer of its own, because it doesn't spin
        const float distanceFromCorner = 8;
        var newspaperCorner = new Vector2(SheetWidth, SheetHeight) / 2;
        crossLayer = Object.AddChild("cross").PinAt(Anchor.Centre, size: new(SheetWidth, SheetHeight), offset: new(SheetX, 0));
        crossLayer.AddCloseButton(ClosePopup).PinAt(Anchor.Centre, size: new(52), offset: newspaperCorner - new Vector2(distanceFromCorner));
    }

    /// <summary>Adds the component that fades the popup in and out, and fills it when it opens.</summary>
    UIPage AddPageComponent(SceneObject window)
    {
        var windowFade = window.AddFadeTransition();
        var crossFade = crossLayer.AddFadeTransition();
        var newspaperFade = openNewspaper.AddFadeTransition();
        openNewspaper.Get<CanvasGroupTransition>()!.exitDelay = SpinOutSeconds / 2;
        return Object.Add<UIPage>(page =>
        {
            page.transitions = [windowFade, newspaperFade, crossFade];
            page.onEnterPage.Add(FillView);
            page.onExitPage.Add(OnExitPage);
        });
    }

    /// <summary>Builds the content of the open newspaper from top to bottom: its name, the date, the title, a picture, and an article in two columns.</summary>
    static NewsEntry BuildOpenNewspaper(SceneObject paper)
    {
        paper.AddTextLine(GetLocalizedText("paper_name"), NewspaperStyle.HeadlineTextStyle with { FontSize = 50 }, distanceFromTop: 18, height: 60);

        // the date stands between two lines
        paper.AddHorizontalLine(distanceFromTop: 82, height: 3);
        var date = paper.AddEmptyTextLine(Theme.Label with { Align = TextAlign.Centre }, distanceFromTop: 87, height: 22);
        paper.AddHorizontalLine(distanceFromTop: 112, height: 1);

        var title = paper.AddEmptyTextLine(NewspaperStyle.HeadlineTextStyle with { Wraps = false }, distanceFromTop: 118, height: 50);
        var picture = AddPhoto(paper);
        var leftColumn = AddArticleColumn(paper, index: 0);
        var rightColumn = AddArticleColumn(paper, index: 1);
        return paper.Add<NewsEntry>(entry =>
        {
            entry.dateText = date;
            entry.titleText = title;
            entry.image = picture;
            entry.textColumns = [leftColumn, rightColumn];
        });
    }

    static Image AddPhoto(SceneObject paper)
    {
        var photo = paper.AddChild("picture").PinAt(Anchor.Top, size: new(ContentWidth, PhotoHeight), offset: new(0, -PhotoTop));
        photo.AddBackground(NewspaperStyle.PictureBackgroundStyle);
        var picture = photo.AddEmptyPicture(ContentWidth);
        picture.FillParent();

        // the border is a separate object, because it must lie on top of the picture
        var border = photo.AddChild("line").FillParent();
        border.AddBackground(new BoxStyle { FillColour = Colour.Transparent, BorderWidth = 2, BorderColour = NewspaperStyle.LineColour });
        return picture;
    }

    /// <summary>Adds a column of the article below the photo. The left column has the index 0, the right one 1.</summary>
    static Text AddArticleColumn(SceneObject paper, int index)
    {
        const float width = (ContentWidth - Theme.SpacingL) / 2;
        const float top = PhotoTop + PhotoHeight + Theme.SpacingS;
        const float height = SheetHeight - top - Theme.SpacingS;
        var left = NewspaperStyle.SheetMargin + index * (width + Theme.SpacingL);
        var column = paper.AddEmptyText(articleStyle);
        column.PinAt(Anchor.TopLeft, size: new(width, height), offset: new(left, -top));
        return column;
    }

    /// <summary>Builds two horizontal strings, one above the other. Returns a grid with space for two small newspapers on each string.</summary>
    static SceneObject BuildStringsForNewspapers(SceneObject window)
    {
        var strings = window.AddChild("strings").PinAt(Anchor.Centre, size: new(2 * SmallPaperWidth + Theme.SpacingL, SheetHeight - 90), offset: new(445, -10));
        strings.Add<CachedUiLayer>();
        AddString(strings, distanceFromTop: 8);
        AddString(strings, distanceFromTop: 8 + SmallPaperHeight + Theme.SpacingL);
        return strings.AddGrid(new(SmallPaperWidth, SmallPaperHeight), columns: 2, spacing: Theme.SpacingL, name: "papers").FillParent();
    }

    static void AddString(SceneObject strings, float distanceFromTop)
    {
        var line = strings.AddChild("string").PinAt(Anchor.Top, size: new(2 * SmallPaperWidth + 90, 3), offset: new(0, -distanceFromTop));
        line.AddBackground(new BoxStyle { FillColour = Colour.FromHex("D9C7A0"), CornerRadius = 1 });
    }

    /// <summary>Builds a small newspaper that hangs on a peg. A tap on it opens its issue.</summary>
    NewsEntry BuildSmallNewspaper(SceneObject parent)
    {
        var hangingPaper = parent.AddChild("paper");
        var sheetStyle = NewspaperStyle.SheetBackgroundStyle with { ShadowWidth = 10, ShadowOffset = 4 };
        var sheet = hangingPaper.AddBoxButton(sheetStyle, () => OpenEntry(hangingPaper.Get<NewsEntry>()!), "sheet").Object.FillParent();
        var selectionFrame = AddSelectionFrame(sheet);
        var picture = AddSmallPicture(sheet);
        var title = AddSmallTitle(sheet);
        AddPeg(hangingPaper);
        var newStamp = AddNewStamp(hangingPaper);
        return hangingPaper.Add<NewsEntry>(entry =>
        {
            entry.titleText = title;
            entry.image = picture;
            entry.gamePictureStyle = croppedStyle;
            entry.newStamp = newStamp;
            entry.selectionFrame = selectionFrame;
        });
    }

    /// <summary>Adds a golden frame around a small newspaper. It is visible while this issue is open.</summary>
    static SceneObject AddSelectionFrame(SceneObject sheet)
    {
        const float borderWidth = 3;
        var frame = sheet.AddChild("chosen").FillParent(margin: -borderWidth);
        frame.AddBackground(new BoxStyle { FillColour = Colour.Transparent, BorderWidth = borderWidth, BorderColour = Theme.GoldFrame, CornerRadius = 4 });
        return frame;
    }

    /// <summary>Adds the picture in the upper half of a small newspaper.</summary>
    static Image AddSmallPicture(SceneObject sheet)
    {
        var pictureArea = sheet.AddChild("picture").PinAt(Anchor.Top, size: new(SmallPaperWidth - 20, 92), offset: new(0, -18));
        pictureArea.AddBackground(NewspaperStyle.PictureBackgroundStyle);
        return pictureArea.AddEmptyPicture(88).FillParent();
    }

    /// <summary>Adds the title below the picture of a small newspaper.</summary>
    static Text AddSmallTitle(SceneObject sheet)
    {
        var title = sheet.AddEmptyText(Theme.Note with { FontSize = 13, MinFontSize = 10, Align = TextAlign.Centre, Colour = NewspaperStyle.LineColour });
        return title.PinAt(Anchor.Bottom, size: new(SmallPaperWidth - 16, 56), offset: new(0, 6));
    }

    static void AddPeg(SceneObject hangingPaper)
    {
        var peg = hangingPaper.AddChild("peg").PinAt(Anchor.Top, size: new(11, 30), offset: new(0, 12));
        peg.AddBackground(new BoxStyle { FillColour = Colour.FromHex("D79A55"), GradientBottomColour = Colour.FromHex("B57636"), CornerRadius = 3 });
    }

    /// <summary>Adds a tilted red stamp with the word "new".</summary>
    static SceneObject AddNewStamp(SceneObject hangingPaper)
    {
        // the stamp lies on the picture, and extends a little beyond the right edge of the newspaper
        const float distanceBeyondEdge = 8, heightAboveLowerEdge = 74, tiltDegrees = 14;
        var stamp = hangingPaper.AddChild("stamp");
        stamp.PinAt(Anchor.BottomRight, size: new(62, 26), offset: new(distanceBeyondEdge, heightAboveLowerEdge));
        stamp.LocalEulerAngles = new(0, 0, tiltDegrees);
        stamp.AddBackground(new BoxStyle { FillColour = Colour.Transparent, BorderWidth = 3, BorderColour = Theme.Red, CornerRadius = 4 });

        var text = stamp.AddText(new LocalizedText(TextTables.Common, "new"), Theme.Note with { FontSize = 15, Align = TextAlign.Centre, Colour = Theme.Red });
        text.FillParent(margin: 2);
        return stamp;
    }
}
