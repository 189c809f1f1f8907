namespace Vantor.UI;

partial class PopupNews
{
    const float Width = 800, Height = 608, PhotoHeight = 284, PhotoTop = 174, ClipWidth = 136, ClipHeight = 176;

    /// <summary>Text style of the article's two columns.</summary>
    static readonly TextStyle print = Theme.Body with { Size = 20, LineHeight = 1.2f, VerticalAlign = TextVerticalAlign.Top };

    /// <summary>Shows only a part of the picture on a small newspaper, so that its subject is large enough to be recognised.</summary>
    static readonly PictureStyle croppedStyle = PictureStyle.Stretch with { Part = new(new(0.47f, 0), new(0.98f, 1)) };

    static readonly PooledTemplate<WebImageEntry> loadingTemplate = new("picture on its way", static parent =>
    {
        var image = parent!.Picture(null, 1);
        return image.Object.Add<WebImageEntry>(entry =>
            (entry.image, entry.webLoadedImage) = (image, image.Object.Add<UIWebLoadedImageComponent>(loader => loader.image = image)));
    });

    static LocalizedText Words(string key) => new(Texts.Kiosk, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("newspaper").FillParent();
        var window = root.Child("window").FillParent();
        window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        root.Add<PopupNews>(popup =>
        {
            popup.webImagePreloader = root.Add<WebImagePreloader>(static loader => loader.webImageEntryPrefab = loadingTemplate);
            popup.entriesParent = BuildString(window);
            popup.paper = NewspaperStyle.BuildSheet(window, new(Width, Height), new(-150, 0));
            popup.newsContent = BuildPaper(popup.paper);
            window.CloseButton(ClosePopup).Object.PinAt(new(0.5f), new(52), new(Width / 2 - 158, Height / 2 - 8));
            // fades the newspaper separately: it also spins, and would be rendered again in each frame if it faded together with the window
            BaseTransition[] fades = [window.AddFadeTransition(), popup.paper.AddFadeTransition()];
            popup.thisPage = root.Add<UIPage>(page =>
            {
                page.transitions = [.. fades];
                page.onEnterPage.Add(popup.FillView);
                page.onExitPage.Add(popup.OnExitPage);
            });
        });
        return root.Get<UIPage>()!;
    }

    static NewsEntry BuildPaper(SceneObject paper)
    {
        paper.FullWidth(paper.Text(Words("paper_name"), NewspaperStyle.Headline with { Size = 50 }), 18, 60);
        paper.AddLine(82, 3);
        var date = paper.FullWidth(paper.Text("", Theme.Label with { Align = TextAlign.Centre }), 87, 22);
        paper.AddLine(112, 1);
        var title = paper.FullWidth(paper.Text("", NewspaperStyle.Headline with { Wraps = false }), 118, 50);
        var contentWidth = Width - 2 * NewspaperStyle.Margin;
        var frame = paper.Child("picture").PinAt(new(0.5f, 1), new(contentWidth, PhotoHeight), new(0, -PhotoTop));
        frame.AddBackground(NewspaperStyle.PictureBackground);
        var picture = frame.Picture(null, contentWidth);
        picture.Object.FillParent();
        frame.Child("line").FillParent().AddBackground(new BoxStyle { Fill = Colour.Clear, Border = 2, BorderColour = NewspaperStyle.Line });
        var columnWidth = (contentWidth - Theme.SpacingL) / 2;
        Text[] columns = [.. Enumerable.Range(0, 2).Select(index =>
        {
            var text = paper.Text("", print);
            text.Object.PinAt(new(0, 1), new(columnWidth, Height - PhotoTop - PhotoHeight - 2 * Theme.SpacingS),
                new(NewspaperStyle.Margin + index * (columnWidth + Theme.SpacingL), -PhotoTop - PhotoHeight - Theme.SpacingS));
            return text;
        })];
        return paper.Add<NewsEntry>(entry => (entry.titleText, entry.columns, entry.dateText, entry.image) = (title, columns, date, picture));
    }

    /// <summary>Builds two horizontal strings, one above the other. Each has space for two small newspapers.</summary>
    static SceneObject BuildString(SceneObject window)
    {
        var strings = window.Child("strings").PinAt(new(0.5f), new(2 * ClipWidth + Theme.SpacingL, Height - 90), new(445, -10));
        strings.Add<TextureLayer>();
        foreach (var top in (ReadOnlySpan<float>)[0, ClipHeight + Theme.SpacingL])
            strings.Child("string").PinAt(new(0.5f, 1), new(2 * ClipWidth + 90, 3), new(0, -top - 8))
                .AddBackground(new BoxStyle { Fill = Colour.FromHex("D9C7A0"), Radius = 1 });
        return strings.Grid(new(ClipWidth, ClipHeight), 2, Theme.SpacingL, name: "papers").FillParent();
    }

    NewsEntry BuildEntry(SceneObject parent)
    {
        var hangingPaper = parent.Child("paper");
        var sheet = hangingPaper.PressableBox(NewspaperStyle.Paper with { Shadow = 10, ShadowDrop = 4 },
            () => OpenEntry(hangingPaper.Get<NewsEntry>()!), "sheet").Object.FillParent();
        var mark = sheet.Child("chosen").FillParent(-3);
        mark.AddBackground(new BoxStyle { Fill = Colour.Clear, Border = 3, BorderColour = Theme.GoldRim, Radius = 4 });
        var frame = sheet.Child("picture").PinAt(new(0.5f, 1), new(ClipWidth - 20, 92), new(0, -18));
        frame.AddBackground(NewspaperStyle.PictureBackground);
        var picture = frame.Picture(null, 88);
        picture.Object.FillParent();
        var title = sheet.Text("", Theme.Note with { Size = 13, MinSize = 10, Align = TextAlign.Centre, Colour = NewspaperStyle.Line });
        title.Object.PinAt(new(0.5f, 0), new(ClipWidth - 16, 56), new(0, 6));
        var peg = hangingPaper.Child("peg").PinAt(new(0.5f, 1), new(11, 30), new(0, 12));
        peg.AddBackground(new BoxStyle { Fill = Colour.FromHex("D79A55"), FillBelow = Colour.FromHex("B57636"), Radius = 3 });
        var stamp = hangingPaper.Child("stamp").PinAt(new(1, 0), new(62, 26), new(8, 74));
        stamp.AddBackground(new BoxStyle { Fill = Colour.Clear, Border = 3, BorderColour = Theme.Red, Radius = 4 });
        stamp.Text(new LocalizedText(Texts.Base, "new"), Theme.Note with { Size = 15, Align = TextAlign.Centre, Colour = Theme.Red }).Object.FillParent(2);
        stamp.LocalAngles = new(0, 0, 14);
        return hangingPaper.Add<NewsEntry>(entry =>
            (entry.titleText, entry.image, entry.gamePictureStyle, entry.notice, entry.mark) = (title, picture, croppedStyle, stamp, mark));
    }
}
