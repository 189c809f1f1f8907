namespace Vantor.UI;

partial class CollectionSelectedMenu
{
    const float TopBarHeight = 92, BarWidth = 820, BarHeight = 92;

    static readonly BoxStyle[] rarityStyles = [.. Enumerable.Range(0, 5).Select(static rarity => HelperConvertAndFormat.GetRarityColor((Rarity)rarity))
        .Select(static colour => new BoxStyle
        {
            FillColour = Colour.Lerp(colour, Colour.Black, 0.25f),
            CornerRadius = 40,
            BorderWidth = 2,
            BorderColour = Colour.White,
        })];

    public static CollectionSelectedMenu Build(SceneObject parent, Collection3DController controller,
        CollectionRewardsView rewards, CollectionCompletedView banner, CollectionCompletedLoreView lore)
    {
        var root = parent.AddChild("one collection").FillParent();
        return root.Add<CollectionSelectedMenu>(menu =>
        {
            menu.collection3DController = controller;
            menu.rewardsView = rewards;
            menu.collectionCompletedView = banner;
            menu.loreView = lore;
            menu.BuildHead(root);
            menu.BuildStatues(root);
            menu.BuildButtons(root);
            var cover = root.AddChild("cover").FillParent();
            cover.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
            menu.initialTransition = cover.AddFadeInAndOut(0.25f);
        });
    }

    void BuildHead(SceneObject parent)
    {
        var back = parent.AddIconButton(ButtonStyle.Accent, "back", () => Close(), 56);
        back.Object.PinAt(Anchor.TopLeft, new(56), new(Theme.SpacingL, -TopBarHeight - Theme.SpacingS)).Add<BackButtonUI>(one => one.button = back);
        exitButton = back.Object.AddFadeInAndOut();
        var sign = parent.AddChild("sign").PinAt(Anchor.TopLeft, size: new(420, 62), offset: new(Theme.SpacingL + 68, -TopBarHeight - Theme.SpacingXS));
        sign.AddBackground(Theme.Pill with { CornerRadius = 18 });
        collectionName = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, MinFontSize = 15, Align = TextAlign.Left });
        collectionName.FillParent();
        collectionName.Rect.OffsetMin = new(Theme.SpacingM, 4);
        collectionName.Rect.OffsetMax = new(-130, -4);
        var rarity = sign.AddChild("rarity").PinAt(Anchor.Right, size: new(112, 30), offset: new(-Theme.SpacingS, 0));
        rarityContent = rarity.Add<RarityContent>(content => content.rarityBackground = [.. rarityStyles.Select(style =>
        {
            var background = rarity.AddChild("ground").FillParent();
            background.AddBackground(style);
            return background;
        })]);
        rarityText = rarity.AddEmptyText(Theme.TextOnGlass with { FontSize = 15 });
        rarityText.FillParent(4);
        var networth = parent.AddChild("worth").PinAt(Anchor.TopRight, size: new(300, 44), offset: new(-Theme.SpacingL, -TopBarHeight - Theme.SpacingM));
        networth.AddBackground(Theme.Pill);
        networth.AddIcon("net_worth").PinAt(Anchor.Left, size: new(46), offset: new(-8, 0));
        var bar = networth.AddProgressBarWithText(Theme.Green, Theme.GreenBottom, height: 30, width: 246);
        bar.PinAt(Anchor.Right, size: new(246, 30), offset: new(-Theme.SpacingXS, 0));
        networthValue = [bar];
    }

    void BuildStatues(SceneObject parent)
    {
        var panel = parent.AddChild("statues").PinAt(Anchor.Bottom, size: new(BarWidth, BarHeight), offset: new(0, Theme.SpacingM));
        panel.AddBackground(Theme.Panel with { CornerRadius = 22, EdgeHeight = 5, ShadowWidth = 16 });
        colectionStatusBar = panel.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 20, BarWidth - 100);
        colectionStatusBar.PinAt(Anchor.Centre, size: new(BarWidth - 100, 20), offset: new(0, -8));
        placedItemCountText = panel.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false, Align = TextAlign.Left });
        placedItemCountText.PinAt(Anchor.TopLeft, size: new(200, 22), offset: new(50, -12));
        statueMilestoneView = [.. Enumerable.Range(0, (int)StatuesLevel.LENGTH)
            .Select(level => CollectionStatueMilestoneView.Build(panel, (StatuesLevel)level, new(50 + (BarWidth - 100) * (level + 1) / 3, BarHeight / 2 + 4)))];
    }

    void BuildButtons(SceneObject parent)
    {
        scoutButton = ScoutButtonController.Build(parent);
        scoutButton.PinAt(Anchor.BottomLeft, size: ScoutButtonController.ButtonSize, offset: new(Theme.SpacingL, Theme.SpacingM));
        var column = parent.AddColumn(spacing: Theme.SpacingS, name: "buttons");
        column.PinAt(Anchor.BottomRight, size: new(60, 260), offset: new(-Theme.SpacingL, Theme.SpacingM));
        column.AlignChildren(Anchor.BottomRight);
        storyButton = column.AddIconButton(ButtonStyle.Navigation, "story", OpenStory, 60).Object.AddFadeInAndOut();
        var eyeButtons = column.AddChild("eye").SetSize(60, 60);
        buttonShowAllItems = eyeButtons.AddIconButton(ButtonStyle.Navigation, "eye", () => ShowAllItems(true), 60, "show all").Object
            .FillParent().AddFadeInAndOut();
        buttonResetShowAllItems =
            eyeButtons.AddIconButton(ButtonStyle.Accent, "eye", () => ShowAllItems(false), 60, "show missing").Object.FillParent().AddFadeInAndOut();
    }
}
