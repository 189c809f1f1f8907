namespace Vantor.UI;

partial class PopupNews
{
    const float SheetWidth = 800, SheetHeight = 608, PhotoHeight = 284, PhotoTop = 174, SmallPaperWidth = 136, SmallPaperHeight = 176;

    /// <summary>Text style of the article's two columns.</summary>
    static readonly TextStyle articleStyle = Theme.Body with { FontSize = 20, LineHeightFactor = 1.2f, VerticalAlign = TextVerticalAlign.Top };

    /// <summary>Shows only a part of the picture on a small newspaper, so that its subject is large enough to be recognised.</summary>
    static readonly PictureStyle croppedStyle = PictureStyle.Stretch with { VisiblePart = new(new(0.47f, 0), new(0.98f, 1)) };

    static readonly PooledTemplate<WebImageEntry> webImageTemplate = new("picture on its way", static parent =>
    {
        var image = parent!.AddPicture(null, 1);
        return image.Object.Add<WebImageEntry>(entry =>
            (entry.image, entry.webLoadedImage) = (image, image.Object.Add<UIWebLoadedImageComponent>(loader => loader.image = image)));
    });

    static LocalizedText GetLocalizedText(string key) => new(TextTables.KioskTableName, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("newspaper").FillParent();
        var window = root.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        root.Add<PopupNews>(popup =>
        {
            popup.webImagePreloader = root.Add<WebImagePreloader>(static loader => loader.webImageEntryPrefab = webImageTemplate);
            popup.entriesParent = BuildStrings(window);
            popup.openNewspaper = NewspaperStyle.AddNewspaperSheet(window, new(SheetWidth, SheetHeight), new(-150, 0));
            popup.newsContent = BuildOpenNewspaper(popup.openNewspaper);
            window.AddCloseButton(ClosePopup).PinAt(Anchor.Centre, size: new(52), offset: new(SheetWidth / 2 - 158, SheetHeight / 2 - 8));

            // fades the newspaper separately: it also spins, and would be rendered again in each frame if it faded together with the window
            BaseTransition[] fades = [window.AddFadeTransition(), popup.openNewspaper.AddFadeTransition()];
            popup.thisPage = root.Add<UIPage>(page =>
            {
                page.transitions = [.. fades];
                page.onEnterPage.Add(popup.FillView);
                page.onExitPage.Add(popup.OnExitPage);
            });
        });
        return root.Get<UIPage>()!;
    }

    static NewsEntry BuildOpenNewspaper(SceneObject paper)
    {
        paper.PlaceAcrossSheet(paper.AddText(GetLocalizedText("paper_name"), NewspaperStyle.HeadlineTextStyle with { FontSize = 50 }), 18, 60);
        paper.AddHorizontalLine(82, 3);
        var date = paper.PlaceAcrossSheet(paper.AddText("", Theme.Label with { Align = TextAlign.Centre }), 87, 22);
        paper.AddHorizontalLine(112, 1);
        var title = paper.PlaceAcrossSheet(paper.AddText("", NewspaperStyle.HeadlineTextStyle with { Wraps = false }), 118, 50);
        var contentWidth = SheetWidth - 2 * NewspaperStyle.SheetMargin;
        var frame = paper.AddChild("picture").PinAt(Anchor.Top, size: new(contentWidth, PhotoHeight), offset: new(0, -PhotoTop));
        frame.AddBackground(NewspaperStyle.PictureBackgroundStyle);
        var picture = frame.AddPicture(null, contentWidth);
        picture.FillParent();
        frame.AddChild("line").FillParent()
            .AddBackground(new BoxStyle { FillColour = Colour.Transparent, BorderWidth = 2, BorderColour = NewspaperStyle.LineColour });
        var columnWidth = (contentWidth - Theme.SpacingL) / 2;
        Text[] columns = [.. Enumerable.Range(0, 2).Select(index =>
        {
            var text = paper.AddText("", articleStyle);
            text.PinAt(Anchor.TopLeft, size: new(columnWidth, SheetHeight - PhotoTop - PhotoHeight - 2 * Theme.SpacingS),
                offset: new(NewspaperStyle.SheetMargin + index * (columnWidth + Theme.SpacingL), -PhotoTop - PhotoHeight - Theme.SpacingS));
            return text;
        })];
        return paper.Add<NewsEntry>(entry => (entry.titleText, entry.textColumns, entry.dateText, entry.image) = (title, columns, date, picture));
    }

    /// <summary>Builds two horizontal strings, one above the other. Each has space for two small newspapers.</summary>
    static SceneObject BuildStrings(SceneObject window)
    {
        var strings = window.AddChild("strings").PinAt(Anchor.Centre, size: new(2 * SmallPaperWidth + Theme.SpacingL, SheetHeight - 90), offset: new(445, -10));
        strings.Add<CachedUiLayer>();
        foreach (var top in (ReadOnlySpan<float>)[0, SmallPaperHeight + Theme.SpacingL])
            strings.AddChild("string").PinAt(Anchor.Top, size: new(2 * SmallPaperWidth + 90, 3), offset: new(0, -top - 8))
                .AddBackground(new BoxStyle { FillColour = Colour.FromHex("D9C7A0"), CornerRadius = 1 });
        return strings.AddGrid(new(SmallPaperWidth, SmallPaperHeight), 2, Theme.SpacingL, name: "papers").FillParent();
    }

    NewsEntry BuildSmallNewspaper(SceneObject parent)
    {
        var hangingPaper = parent.AddChild("paper");
        var sheet = hangingPaper.AddBoxButton(NewspaperStyle.SheetBackgroundStyle with { ShadowWidth = 10, ShadowOffset = 4 },
            () => OpenEntry(hangingPaper.Get<NewsEntry>()!), "sheet").Object.FillParent();
        var mark = sheet.AddChild("chosen").FillParent(-3);
        mark.AddBackground(new BoxStyle { FillColour = Colour.Transparent, BorderWidth = 3, BorderColour = Theme.GoldFrame, CornerRadius = 4 });
        var frame = sheet.AddChild("picture").PinAt(Anchor.Top, size: new(SmallPaperWidth - 20, 92), offset: new(0, -18));
        frame.AddBackground(NewspaperStyle.PictureBackgroundStyle);
        var picture = frame.AddPicture(null, 88);
        picture.FillParent();
        var title = sheet.AddText("", Theme.Note with { FontSize = 13, MinFontSize = 10, Align = TextAlign.Centre, Colour = NewspaperStyle.LineColour });
        title.PinAt(Anchor.Bottom, size: new(SmallPaperWidth - 16, 56), offset: new(0, 6));
        var peg = hangingPaper.AddChild("peg").PinAt(Anchor.Top, size: new(11, 30), offset: new(0, 12));
        peg.AddBackground(new BoxStyle { FillColour = Colour.FromHex("D79A55"), GradientBottomColour = Colour.FromHex("B57636"), CornerRadius = 3 });
        var stamp = hangingPaper.AddChild("stamp").PinAt(Anchor.BottomRight, size: new(62, 26), offset: new(8, 74));
        stamp.AddBackground(new BoxStyle { FillColour = Colour.Transparent, BorderWidth = 3, BorderColour = Theme.Red, CornerRadius = 4 });
        stamp.AddText(new LocalizedText(TextTables.Common, "new"),
            Theme.Note with { FontSize = 15, Align = TextAlign.Centre, Colour = Theme.Red }).FillParent(2);
        stamp.LocalEulerAngles = new(0, 0, 14);
        return hangingPaper.Add<NewsEntry>(entry =>
            (entry.titleText, entry.image, entry.gamePictureStyle, entry.newStamp, entry.selectionFrame) = (title, picture, croppedStyle, stamp, mark));
    }
}
