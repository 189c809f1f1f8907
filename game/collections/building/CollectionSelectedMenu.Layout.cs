namespace Vantor.UI;

partial class CollectionSelectedMenu
{
    const float TopBar = 92, BarWidth = 820, BarHeight = 92;

    static readonly BoxStyle[] labels = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => new BoxStyle { Fill = Colour.Lerp(colour, Colour.Black, 0.25f), Radius = 40, Border = 2, BorderColour = Colour.White })];

    public static CollectionSelectedMenu Build(SceneObject parent, Collection3DController controller, CollectionRewardsView rewards, CollectionCompletedView banner, CollectionCompletedLoreView lore)
    {
        var home = parent.Child("one collection").Filling();
        return home.Add<CollectionSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            menu.rewardsView = rewards;
            menu.collectionCompletedView = banner;
            menu.loreView = lore;
            menu.BuildHead(home);
            menu.BuildStatues(home);
            menu.BuildButtons(home);
            var cover = home.Child("cover").Filling();
            cover.Add<Shape>(static shape => shape.Style = Theme.CurtainTeal);
            menu.initialTransition = cover.Fade(0.25f);
        });
    }

    void BuildHead(SceneObject home)
    {
        var back = home.IconButton(Style.Go, "back", () => Close(), 56);
        back.Object.Pinned(new(0, 1), new(56), new(Theme.Wide, -TopBar - Theme.Space)).Add<BackButtonUI>(one => one.button = back);
        exitButton = back.Object.Fade();
        var sign = home.Child("sign").Pinned(new(0, 1), new(420, 62), new(Theme.Wide + 68, -TopBar - Theme.Gap));
        sign.Painted(Theme.Pill with { Radius = 18 });
        collectionName = sign.Text("", Theme.OnGlass with { Size = 24, MinSize = 15, Align = TextAlign.Left });
        collectionName.Object.Filling();
        collectionName.Rect.OffsetMin = new(Theme.Room, 4);
        collectionName.Rect.OffsetMax = new(-130, -4);
        var rarity = sign.Child("rarity").Pinned(new(1, 0.5f), new(112, 30), new(-Theme.Space, 0));
        rarityContent = rarity.Add<RarityContent>(content => content.rarityBackground = [.. labels.Select(style =>
        {
            var ground = rarity.Child("ground").Filling();
            ground.Painted(style);
            return ground;
        })]);
        rarityText = rarity.Text("", Theme.OnGlass with { Size = 15 });
        rarityText.Object.Filling(4);
        var worth = home.Child("worth").Pinned(new(1, 1), new(300, 44), new(-Theme.Wide, -TopBar - Theme.Room));
        worth.Painted(Theme.Pill);
        worth.Icon("net_worth").Object.Pinned(new(0, 0.5f), new(46), new(-8, 0));
        var bar = worth.ValueBar(Theme.Green, Theme.GreenBelow, 30, 246);
        bar.Object.Pinned(new(1, 0.5f), new(246, 30), new(-Theme.Gap, 0));
        networthValue = [bar];
    }

    void BuildStatues(SceneObject home)
    {
        var panel = home.Child("statues").Pinned(new(0.5f, 0), new(BarWidth, BarHeight), new(0, Theme.Room));
        panel.Painted(Theme.Panel with { Radius = 22, Edge = 5, Shadow = 16 });
        colectionStatusBar = panel.GlidingBar(Theme.Orange, Theme.OrangeBelow, 20, BarWidth - 100);
        colectionStatusBar.Object.Pinned(new(0.5f), new(BarWidth - 100, 20), new(0, -8));
        placedText = panel.Text("", Theme.CardName with { Size = 15, Wraps = false, Align = TextAlign.Left });
        placedText.Object.Pinned(new(0, 1), new(200, 22), new(50, -12));
        statueMilestoneView = [.. Enumerable.Range(0, (int)StatuesLevel.LENGTH).Select(level => CollectionStatueMilestoneView.Build(panel, (StatuesLevel)level, new(50 + (BarWidth - 100) * (level + 1) / 3, BarHeight / 2 + 4)))];
    }

    void BuildButtons(SceneObject home)
    {
        scoutButton = ScoutButtonController.Build(home);
        scoutButton.Object.Pinned(new(0, 0), ScoutButtonController.Size, new(Theme.Wide, Theme.Room));
        var column = home.Column(null, Theme.Space, name: "buttons");
        column.Pinned(new(1, 0), new(60, 260), new(-Theme.Wide, Theme.Room));
        column.Get<ColumnGroup>()!.Alignment = new(1, 0);
        column.Get<ColumnGroup>()!.Stretches = false;
        storyButton = column.IconButton(Style.See, "story", OpenStory, 60).Object.Fade();
        var both = column.Child("eye").Sized(60, 60);
        buttonShowAllItems = both.IconButton(Style.See, "eye", () => ShowAllItems(true), 60, "show all").Object.Filling().Fade();
        buttonResetShowAllItems = both.IconButton(Style.Go, "eye", () => ShowAllItems(false), 60, "show missing").Object.Filling().Fade();
    }
}
