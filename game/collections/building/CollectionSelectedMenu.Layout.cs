namespace Vantor.UI;

partial class CollectionSelectedMenu
{
    const float TopBar = 92, BarWidth = 820, BarHeight = 92;

    static readonly BoxStyle[] labels = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => new BoxStyle { Fill = Colour.Lerp(colour, Colour.Black, 0.25f), Radius = 40, Border = 2, BorderColour = Colour.White })];

    public static CollectionSelectedMenu Build(SceneObject parent, Collection3DController controller,
        CollectionRewardsView rewards, CollectionCompletedView banner, CollectionCompletedLoreView lore)
    {
        var root = parent.Child("one collection").FillParent();
        return root.Add<CollectionSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            menu.rewardsView = rewards;
            menu.collectionCompletedView = banner;
            menu.loreView = lore;
            menu.BuildHead(root);
            menu.BuildStatues(root);
            menu.BuildButtons(root);
            var cover = root.Child("cover").FillParent();
            cover.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
            menu.initialTransition = cover.Fade(0.25f);
        });
    }

    void BuildHead(SceneObject parent)
    {
        var back = parent.IconButton(ButtonStyle.Go, "back", () => Close(), 56);
        back.Object.PinAt(new(0, 1), new(56), new(Theme.SpacingL, -TopBar - Theme.SpacingS)).Add<BackButtonUI>(one => one.button = back);
        exitButton = back.Object.Fade();
        var sign = parent.Child("sign").PinAt(new(0, 1), new(420, 62), new(Theme.SpacingL + 68, -TopBar - Theme.SpacingXS));
        sign.AddBackground(Theme.Pill with { Radius = 18 });
        collectionName = sign.Text("", Theme.TextOnGlass with { Size = 24, MinSize = 15, Align = TextAlign.Left });
        collectionName.Object.FillParent();
        collectionName.Rect.OffsetMin = new(Theme.SpacingM, 4);
        collectionName.Rect.OffsetMax = new(-130, -4);
        var rarity = sign.Child("rarity").PinAt(new(1, 0.5f), new(112, 30), new(-Theme.SpacingS, 0));
        rarityContent = rarity.Add<RarityContent>(content => content.rarityBackground = [.. labels.Select(style =>
        {
            var background = rarity.Child("ground").FillParent();
            background.AddBackground(style);
            return background;
        })]);
        rarityText = rarity.Text("", Theme.TextOnGlass with { Size = 15 });
        rarityText.Object.FillParent(4);
        var networth = parent.Child("worth").PinAt(new(1, 1), new(300, 44), new(-Theme.SpacingL, -TopBar - Theme.SpacingM));
        networth.AddBackground(Theme.Pill);
        networth.Icon("net_worth").Object.PinAt(new(0, 0.5f), new(46), new(-8, 0));
        var bar = networth.ValueBar(Theme.Green, Theme.GreenBelow, 30, 246);
        bar.Object.PinAt(new(1, 0.5f), new(246, 30), new(-Theme.SpacingXS, 0));
        networthValue = [bar];
    }

    void BuildStatues(SceneObject parent)
    {
        var panel = parent.Child("statues").PinAt(new(0.5f, 0), new(BarWidth, BarHeight), new(0, Theme.SpacingM));
        panel.AddBackground(Theme.Panel with { Radius = 22, Edge = 5, Shadow = 16 });
        colectionStatusBar = panel.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 20, BarWidth - 100);
        colectionStatusBar.Object.PinAt(new(0.5f), new(BarWidth - 100, 20), new(0, -8));
        placedText = panel.Text("", Theme.CardName with { Size = 15, Wraps = false, Align = TextAlign.Left });
        placedText.Object.PinAt(new(0, 1), new(200, 22), new(50, -12));
        statueMilestoneView = [.. Enumerable.Range(0, (int)StatuesLevel.LENGTH)
            .Select(level => CollectionStatueMilestoneView.Build(panel, (StatuesLevel)level, new(50 + (BarWidth - 100) * (level + 1) / 3, BarHeight / 2 + 4)))];
    }

    void BuildButtons(SceneObject parent)
    {
        scoutButton = ScoutButtonController.Build(parent);
        scoutButton.Object.PinAt(new(0, 0), ScoutButtonController.Size, new(Theme.SpacingL, Theme.SpacingM));
        var column = parent.Column(null, Theme.SpacingS, name: "buttons");
        column.PinAt(new(1, 0), new(60, 260), new(-Theme.SpacingL, Theme.SpacingM));
        column.Get<ColumnLayout>()!.Alignment = new(1, 0);
        column.Get<ColumnLayout>()!.StretchesChildren = false;
        storyButton = column.IconButton(ButtonStyle.See, "story", OpenStory, 60).Object.Fade();
        var eyeButtons = column.Child("eye").SetSize(60, 60);
        buttonShowAllItems = eyeButtons.IconButton(ButtonStyle.See, "eye", () => ShowAllItems(true), 60, "show all").Object.FillParent().Fade();
        buttonResetShowAllItems = eyeButtons.IconButton(ButtonStyle.Go, "eye", () => ShowAllItems(false), 60, "show missing").Object.FillParent().Fade();
    }
}
