namespace Vantor;

partial class LevelUpFX
{
    const float TopBar = 88, RaysAbove = 84, DiscSize = 128, ListWidth = 1216, CellWidth = 150, LeastCellWidth = 110, CellHeight = 158, LineWidth = 204, LineHeight = 52;

    /// <summary>Darkens the page's background picture, but leaves the lit windows of the town visible.</summary>
    static readonly BoxStyle dusk = new() { Fill = Colour.FromHex("1B1E46").WithAlpha(0.24f), FillBelow = Colour.FromHex("14183A").WithAlpha(0.66f) };

    static readonly Template<LevelUpItemCell> newBuilding = new("new building", BuildNew);
    static readonly Template<LevelUpItemCell> higherBuilding = new("higher building", BuildHigher);

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("level up").Filling();
        var page = home.Add<UIPage>(static page => page.showOn = [LevelUpController.IN_LEVEL_UP_PAGE]);
        home.Add<LevelUpFX>(view =>
        {
            view.page = page;
            var window = home.Child("window").Filling();
            // blocks taps on the city, which could open something that covers this page
            window.Child("shield").Filling().Add<Shape>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.Clear });
            var evening = ScenePages.BehindTopBar(window, "evening");
            evening.Add<Shape>(static shape => shape.Style = Theme.Night);
            evening.Art("evening");
            evening.Child("dusk").Filling().Painted(dusk);
            evening.Rays(Colour.FromHex("FFE9B0").WithAlpha(0.3f));
            evening.Find("rays")!.Rect!.AnchoredPosition = new(0, RaysAbove - TopBar / 2);
            var column = window.Column(null, Theme.Space, name: "content");
            column.Get<ColumnGroup>()!.Stretches = false;
            column.Get<ColumnGroup>()!.Alignment = new(0.5f);
            column.Filling();
            column.Rect!.OffsetMax = new(0, -TopBar);
            view.Fill(column);
            view.levelUpFeedbacks = home.AddFeedbacks(new AudioFeedback(AudioList.LEVEL_UP));
            page.transitions = [home.Appearing(window, column)];
        });
        return page;
    }

    void Fill(SceneObject column)
    {
        column.Text(new LocalizedText(Texts.Gains, "level_up"), Theme.OnColour(40, Theme.OrangeEdge) with { Wraps = false }).Object.Sized(ListWidth, 48);
        var place = column.Child("level").Sized(DiscSize, DiscSize);
        var burst = place.Child("confetti").Pinned(new(0.5f), new(10));
        var disc = place.Child("disc").Pinned(new(0.5f), new(DiscSize));
        disc.Add<Layer>();
        disc.Add<Shape>(static shape => shape.Style = Theme.LevelDisc with { Radius = DiscSize / 2, Edge = 9, Border = 5, BorderColour = Colour.White });
        txtLevel = disc.Text("", Theme.OnColour(60, Theme.OrangeEdge) with { Wraps = false });
        txtLevel.Object.Filling(14);
        confetti = burst.Add<Confetti>();
        // the row has its final height from the start, so that the button doesn't move while the rewards appear
        uIListHolderComponent = Line(column, "gains").Sized(height: Rewards.CellSize.Y).Add<UIListHolderComponent>();
        scrollRect = column.Scroll(static _ => { }, CellHeight + 2 * Theme.Gap, horizontal: true, gap: Theme.Gap, padding: new Edges(Theme.Space, Theme.Gap));
        scrollRect.Object.Sized(ListWidth);
        var list = scrollRect.Content.Object;
        list.Get<RowGroup>()!.Stretches = false;
        list.Get<RowGroup>()!.Alignment = new(0.5f);
        list.Add<LayoutElement>(static element => element.MinWidth = ListWidth);
        buildingsHolder = list.Add<UIListHolderComponent>();
        upgradesHolder = Line(column, "upgrades").Sized(ListWidth, LineHeight).Add<UIListHolderComponent>();
        rewardCellsPrefab = Rewards.Cells;
        unlockedBuildingLevelUpItemCellPrefab = newBuilding;
        upgradeBuildingLevelUpItemCellPrefab = higherBuilding;
        column.Row(row =>
        {
            claimButton = row.ActionButton(Style.Buy, new LocalizedText(Texts.Gains, "claim"), Claim, 280).OnEnter();
            adButton = row.AdButton("2x", AdLocations.Level, 200);
        });
    }

    static SceneObject Line(SceneObject column, string name)
    {
        var line = column.Row(null, Theme.Space, name: name).Centred();
        line.Get<RowGroup>()!.Alignment = new(0.5f);
        return line;
    }

    /// <summary>Returns a width at which all cells fit beside each other. Cells don't get narrower than a minimum; the list then scrolls.</summary>
    static float GetCellWidth(int count) => Math.Clamp((ListWidth - 2 * Theme.Space + Theme.Gap) / count - Theme.Gap, LeastCellWidth, CellWidth);

    static float GetLineWidth(int count) => MathF.Min(LineWidth, (ListWidth + Theme.Space) / count - Theme.Space);

    static LevelUpItemCell BuildNew(SceneObject parent)
    {
        var card = parent.Card(Theme.Green, new(CellWidth, CellHeight), name: "new building");
        var icon = card.Picture(null, 104);
        icon.Object.Pinned(new(0.5f, 1), new(104), new(0, -6));
        var name = card.Text("", Theme.CardName with { Size = 16 });
        name.Object.Filling();
        (name.Rect.AnchorMax, name.Rect.OffsetMin, name.Rect.OffsetMax) = (new(1, 0), new(Theme.Gap, 9), new(-Theme.Gap, 54));
        return AddCell(card, icon, name, null);
    }

    /// <summary>Creates the short line for a building that can now be upgraded.</summary>
    static LevelUpItemCell BuildHigher(SceneObject parent)
    {
        var line = parent.Child("higher building").Sized(LineWidth, LineHeight);
        line.Add<Layer>();
        line.Painted(Theme.Tip);
        var icon = line.Picture(null, 46);
        icon.Object.Pinned(new(0, 0.5f), new(46), new(6, 0));
        var name = Beside(line.Text("", Theme.OnGlass with { Size = 15, MinSize = 9, Align = TextAlign.Left }), 0.5f, 1);
        var level = Beside(line.Text("", Theme.OnGlass with { Size = 13, MinSize = 9, Align = TextAlign.Left, Colour = Theme.Experience }), 0, 0.5f);
        return AddCell(line, icon, name, level);

        static Text Beside(Text text, float from, float to)
        {
            text.Object.Filling();
            (text.Rect.AnchorMin, text.Rect.AnchorMax) = (new(0, from), new(1, to));
            (text.Rect.OffsetMin, text.Rect.OffsetMax) = (new(58, from == 0 ? 5 : -1), new(-Theme.Gap, from == 0 ? 1 : -5));
            return text;
        }
    }

    static LevelUpItemCell AddCell(SceneObject home, Image icon, Text name, Text? level)
    {
        home.Add<ScaleTransition>(static one =>
        {
            one.tweenType = Ease.BackOut;
            one.movementTime = 0.35f;
        });
        return home.Add<LevelUpItemCell>(cell => (cell.icon, cell.textName, cell.textLevelUpgrade) = (icon, name, level));
    }
}
