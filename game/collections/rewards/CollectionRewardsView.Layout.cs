namespace Vantor.UI;

partial class CollectionRewardsView
{
    const float PopupWidth = 660, PanelOffset = -28;

    RewardsGridView rewardsGrid = null!;

    public static CollectionRewardsView Build(SceneObject parent)
    {
        var root = parent.AddChild("reward of a collection").FillParent();
        return root.Add<CollectionRewardsView>(view =>
        {
            view.collectRewardGroup = (GroupTransition)root.AddDialogWithUntranslatedTitle("", view.BuildPanel, PopupWidth);
            view.rewardViewTransition = view.collectRewardGroup;

            // moves the panel down, so that the top bar stays visible when the rewards fly to it
            root.Find("panel")!.Rect!.AnchoredPosition = new(0, PanelOffset);
            view.statueUnlockedText = root.Find("title")!.Get<Text>()!;
            view.statueUnlockedText.Style = view.statueUnlockedText.Style with { Align = TextAlign.Centre };
            view.statueUnlockedText.Rect.OffsetMax = new(-30, 0);
            var boxes = root.AddChild("boxes").FillParent();
            boxes.AddBackground(Theme.NightBackground);
            view.BuildBoxes(boxes);
        });
    }

    void BuildPanel(SceneObject body)
    {
        var top = body.AddChild("top").SetSize(height: 214);
        top.AddIcon("glow", 250).PinAt(new(0.27f, 0.5f), size: new(250));
        statueImage = top.AddEmptyPicture(210);
        statueImage.PinAt(new(0.27f, 0.5f), size: new(210));
        boxHolder = top.AddChild("box").PinAt(new(0.77f, 0.5f), size: new(190));
        boxImage = boxHolder.AddEmptyPicture(190);
        boxImage.FillParent();
        rewardsHolder = top.AddChild("rewards").PinAt(new(0.77f, 0.5f), size: new(300, 120));
        rewardsGrid = rewardsHolder.AddRewardsGrid();
        rewardsGrid.FillParent();
        networthText = body.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre, Colour = Theme.GreenEdge });
        BuildBar(body);
        speechText = body.AddSpeechBubble(CharacterType.DOZAVEVI, ExpressionType.HAPPY, 84);
        var buttons = body.AddChild("buttons").SetSize(height: Theme.ButtonHeight);
        openBoxButton = buttons.AddActionButton(ButtonStyle.Accent,
            new LocalizedText(TextTables.Collection, "open_box"), CollectRewards, 280).PressOnEnterKey();
        openBoxButton.PinAt(Anchor.Centre, size: new(280, Theme.ButtonHeight));
        collectButton = buttons.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"), Close, 280).PressOnEnterKey();
        collectButton.PinAt(Anchor.Centre, size: new(280, Theme.ButtonHeight));
        foreach (var button in (ButtonUI[])[openBoxButton, collectButton])
            button.Object.Add<BackButtonUI>(back => back.button = button.button);
    }

    void BuildBar(SceneObject body)
    {
        var track = body.AddChild("metals").SetSize(height: 56);
        var bar = track.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 18);
        bar.FillParent();
        bar.Rect.AnchorMin = new(0, 1);
        bar.Rect.AnchorMax = new(1, 1);
        bar.Rect.SizeDelta = new(0, 18);
        bar.Rect.AnchoredPosition = new(0, -9);
        collectionBar = track.Add<CollectionBar>(one =>
        {
            one.starsBar = bar;
            one.barStatueLabels = [.. Enumerable.Range(1, 3).Select(level =>
            {
                var check = track.AddIcon("check_circle", 30);
                check.PinAt(new(level / 3f, 1), size: new(30), offset: new(FromMark(30), 6));
                var text = track.AddEmptyText(Theme.CardName with { FontSize = 15, Align = level == 3 ? TextAlign.Right : TextAlign.Centre, Wraps = false });
                text.PinAt(new(level / 3f, 0), size: new(100, 22), offset: new(FromMark(100), 4));
                return new CollectionBar.BarStatueLabel { text = text, check = check.Object };

                // returns the offset that centres a label at its mark on the bar. The last label ends at its mark instead, because the bar ends there
                float FromMark(float width) => level == 3 ? 0 : (level / 3f - 0.5f) * width;
            })];
        });
    }
}
