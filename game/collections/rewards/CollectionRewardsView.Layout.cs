namespace Vantor.UI;

partial class CollectionRewardsView
{
    const float Width = 660, BelowTopBar = -28;

    RewardsGridView rewardsGrid = null!;

    public static CollectionRewardsView Build(SceneObject parent)
    {
        var root = parent.Child("reward of a collection").FillParent();
        return root.Add<CollectionRewardsView>(view =>
        {
            view.collectRewardGroup = (GroupTransition)root.PlainDialog("", view.FillPanel, Width);
            view.rewardViewTransition = view.collectRewardGroup;
            // moves the panel below the top bar, to which the rewards fly
            root.Find("panel")!.Rect!.AnchoredPosition = new(0, BelowTopBar);
            view.statueUnlockedText = root.Find("title")!.Get<Text>()!;
            view.statueUnlockedText.Style = view.statueUnlockedText.Style with { Align = TextAlign.Centre };
            view.statueUnlockedText.Rect.OffsetMax = new(-30, 0);
            var boxes = root.Child("boxes").FillParent();
            boxes.AddBackground(Theme.Night);
            view.FillBoxes(boxes);
        });
    }

    void FillPanel(SceneObject body)
    {
        var top = body.Child("top").SetSize(height: 214);
        top.Icon("glow", 250).Object.PinAt(new(0.27f, 0.5f), new(250));
        statueImage = top.Picture(null, 210);
        statueImage.Object.PinAt(new(0.27f, 0.5f), new(210));
        boxHolder = top.Child("box").PinAt(new(0.77f, 0.5f), new(190));
        boxImage = boxHolder.Picture(null, 190);
        boxImage.Object.FillParent();
        rewardsHolder = top.Child("rewards").PinAt(new(0.77f, 0.5f), new(300, 120));
        rewardsGrid = rewardsHolder.RewardsGrid();
        rewardsGrid.Object.FillParent();
        networthText = body.Text("", Theme.Number with { Size = 28, Align = TextAlign.Centre, Colour = Theme.GreenBelow });
        BuildBar(body);
        speech = body.Speech(CharacterType.DOZAVEVI, ExpressionType.HAPPY, 84);
        var buttons = body.Child("buttons").SetSize(height: Theme.ButtonHeight);
        openButton = buttons.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Collection, "open_box"), CollectRewards, 280).PressOnEnter();
        openButton.Object.PinAt(new(0.5f), new(280, Theme.ButtonHeight));
        collectButton = buttons.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), Close, 280).PressOnEnter();
        collectButton.Object.PinAt(new(0.5f), new(280, Theme.ButtonHeight));
        foreach (var button in (ButtonUI[])[openButton, collectButton])
            button.Object.Add<BackButtonUI>(back => back.button = button.button);
    }

    void BuildBar(SceneObject body)
    {
        var track = body.Child("metals").SetSize(height: 56);
        var bar = track.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 18);
        bar.Object.FillParent();
        bar.Rect.AnchorMin = new(0, 1);
        bar.Rect.AnchorMax = new(1, 1);
        bar.Rect.SizeDelta = new(0, 18);
        bar.Rect.AnchoredPosition = new(0, -9);
        collectionBar = track.Add<CollectionBar>(one =>
        {
            one.starsBar = bar;
            one.barStatueLabels = [.. Enumerable.Range(1, 3).Select(level =>
            {
                var check = track.Icon("check_circle", 30);
                check.Object.PinAt(new(level / 3f, 1), new(30), new(FromMark(30), 6));
                var text = track.Text("", Theme.CardName with { Size = 15, Align = level == 3 ? TextAlign.Right : TextAlign.Centre, Wraps = false });
                text.Object.PinAt(new(level / 3f, 0), new(100, 22), new(FromMark(100), 4));
                return new CollectionBar.BarStatueLabel { text = text, check = check.Object };

                // centres the label below its mark; the last label ends with the bar
                float FromMark(float width) => level == 3 ? 0 : (level / 3f - 0.5f) * width;
            })];
        });
    }
}
