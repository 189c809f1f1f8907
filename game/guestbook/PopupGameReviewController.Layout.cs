namespace Vantor.UI;

partial class PopupGameReviewController
{
    const int MostStars = 5;
    const float Width = 640, SceneHeight = 290, BookWidth = 880, BookHeight = 500, PageWidth = 410, EntryHeight = 138, Face = 84;

    static readonly BoxStyle
        leather = new() { Fill = Colour.FromHex("9C4A3C"), FillBelow = Colour.FromHex("7A352B"), Radius = 16, Shadow = 26, ShadowDrop = 10 },
        leaf = new() { Fill = Colour.FromHex("FFF8E6"), FillBelow = Colour.FromHex("F3E5C4"), Radius = 6 };

    /// <summary>Style of the golden frame on the cover of the book.</summary>
    static readonly BoxStyle goldFrame = new() { Fill = Colour.Clear, Border = 3, BorderColour = Theme.GoldRim, Radius = 10 };

    static readonly TextStyle ink = Theme.Body with { Colour = Colour.FromHex("34508A"), Size = 18, MinSize = 12 };

    static LocalizedText Words(string key) => new(Texts.GuestBook, key);

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("guest book").FillParent();
        var popup = root.Add<PopupGameReviewController>();
        var dialog = root.Dialog(Words("title"), popup.BuildClosed, Width, ClosePopup);
        popup.closed = root.Find("panel")!;
        popup.BuildOpen(popup.closed.Parent!);
        popup.BuildCover(popup.closed.Parent!);
        var page = dialog.AsPage(GameReviewController.IN_GAME_REVIEW);
        page.onEnterPage.Add(popup.OnEnterPage);
        page.onExitPage.Add(popup.OnExitPage);
        return page;
    }

    void BuildClosed(SceneObject panel)
    {
        var view = panel.Child("evening").SetSize(height: SceneHeight);
        view.Add<Mask>();
        view.Picture(Icons.Portrait("guest_book-scene"), new Vector2(PanelFactory.GetContentWidth(Width), SceneHeight)).Object.FillParent();
        panel.Message(Words("question"));
        panel.Row(row =>
        {
            row.ActionButton(ButtonStyle.Secondary, Words("not_now"), ClosePopup);
            row.ActionButton(ButtonStyle.Go, Words("open"), DoRate).PressOnEnter();
        });
    }

    /// <summary>Builds the closed book, which is shown after the player has signed the rating.</summary>
    void BuildCover(SceneObject window)
    {
        cover = window.Child("cover").PinAt(new(0.5f), new(BookWidth / 2, BookHeight));
        cover.AddBackground(leather);
        cover.Child("spine").PinAt(new(0, 0.5f), new(44, BookHeight)).AddBackground(new() { Fill = Colour.Black.WithAlpha(0.18f), Radius = 16 });
        var front = cover.Child("front").PinAt(new(1, 0.5f), new(BookWidth / 2 - 84, BookHeight - 48), new(-Theme.SpacingL, 0));
        front.AddBackground(goldFrame);
        front.Child("inner edge").FillParent(Theme.SpacingXS).AddBackground(goldFrame with { Border = 1.5f, Radius = 6 });
        front.Picture(Icons.Portrait("clock_tower"), 230).Object.PinAt(new(0.5f), new(230), new(0, 64));
        front.Text(Words("title"), Theme.TextOnColour(30, leather.FillBelow!.Value) with { Colour = Theme.GoldRim, Align = TextAlign.Centre }).Object
            .PinAt(new(0.5f), new(BookWidth / 2 - 130, 60), new(0, -90));
        var row = front.Row(null, 4, name: "stars").PinAt(new(0.5f), new(200, 32), new(0, -146)).CentreChildren();
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        for (var star = 0; star < MostStars; star++)
            row.Icon("star", 32);
    }

    void BuildOpen(SceneObject window)
    {
        open = window.Child("open book").PinAt(new(0.5f), new(BookWidth, BookHeight));
        open.AddBackground(leather);
        var left = AddPage(-1);
        foreach (var (index, (character, starCount)) in new[] { (CharacterType.BOB, 5), (CharacterType.KAREN, 1), (CharacterType.NED, 0) }.Index())
        {
            var entry = left.Child("entry").PinAt(new(0.5f, 1),
                new(PageWidth - 2 * Theme.SpacingL, EntryHeight), new(0, -Theme.SpacingL - index * EntryHeight));
            entry.Portrait(character, size: Face).Object.PinAt(new(0, 0.5f), new(Face));
            var column = entry.Column(null, Theme.SpacingXS, name: "words").FillParent();
            column.Rect!.OffsetMin = new(Face + Theme.SpacingM, 0);
            column.Get<ColumnLayout>()!.Alignment = new(0, 0.5f);
            column.Text(Words($"entry_{character}".ToLowerInvariant()), ink);
            if (starCount == 0)
                continue;
            var row = column.Row(null, 4, name: "stars").SetSize(height: 28);
            for (var star = 0; star < starCount; star++)
                row.Icon("star", 28);
        }
        var right = AddPage(1);
        var picture = right.Child("picture").PinAt(new(0.5f, 1), new(PageWidth - 2 * Theme.SpacingL, 150), new(0, -Theme.SpacingL));
        picture.Add<Mask>();
        picture.Picture(Icons.Portrait("guest_book-scene"), new Vector2(PageWidth - 2 * Theme.SpacingL, 186)).Object
            .PinAt(new(0.5f), new(PageWidth - 2 * Theme.SpacingL, 186));
        right.Text(Words("your_line"), Theme.Message).Object.PinAt(new(0.5f, 1), new(PageWidth - 2 * Theme.SpacingL, 30), new(0, -188));
        var name = right.Text("", ink with { Size = 30, MinSize = 14, Align = TextAlign.Centre, Wraps = false });
        name.Object.PinAt(new(0.5f, 1), new(PageWidth - 2 * Theme.SpacingL, 50), new(0, -224));
        name.Object.Add<PlayerNameText>(player => player.text = name);
        stars = right.Add<StarChoiceController>(choice =>
        {
            choice.content = right.Row(null, Theme.SpacingXS, name: "stars")
                .PinAt(new(0.5f, 1), new(5 * StarView.Size + 4 * Theme.SpacingXS, StarView.Size), new(0, -288)).CentreChildren();
            choice.rateButton = right.ActionButton(ButtonStyle.Buy, Words("sign"), width: 220).PressOnEnter();
            choice.rateButton.Object.PinAt(new(0.5f, 0), new(220, Theme.ButtonHeight), new(0, Theme.SpacingXL));
        });
        open.CloseButton(ClosePopup).Object.PinAt(Vector2.One, new(52), new(14, 14));

        SceneObject AddPage(int direction)
        {
            var page = open.Child("page").PinAt(new(0.5f), new(PageWidth, BookHeight - 40), new(direction * (PageWidth / 2 + 1), 0));
            page.AddBackground(leaf);
            return page;
        }
    }
}
