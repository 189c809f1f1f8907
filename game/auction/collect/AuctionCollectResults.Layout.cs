namespace Vantor;

partial class AuctionCollectResults
{
    const float PanelWidth = 620;

    static readonly BoxStyle
        lossBarStyle = Theme.CreateBarFill(Colour.FromHex("FF9A7A"), Theme.Red),
        nearProfitBarStyle = Theme.CreateBarFill(Theme.Orange, Theme.OrangeBottom),
        profitBarStyle = Theme.CreateBarFill(Theme.GoldLight, Colour.FromHex("F2A21A"));

    public static AuctionCollectResults Build(SceneObject canvas)
    {
        var root = canvas.AddChild("collected").PinAt(Anchor.Top, size: new(PanelWidth, 112), offset: new(0, -16));
        return root.Add<AuctionCollectResults>(results =>
        {
            var panel = root.AddChild("panel").FillParent();
            results.canvasGroup = panel.Add<CanvasGroup>(static group => group.CatchesTouches = false);
            panel.Add<CachedUiLayer>();
            panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 30 });
            panel.AddIcon("sc", 62).PinAt(Anchor.Left, size: new(62), offset: new(14, 4));
            results.profitRingView = BuildProfitRing(panel);
            results.valueText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 40, Align = TextAlign.Left });
            results.valueText.PinAt(Anchor.TopLeft, size: new(260, 50), offset: new(98, -6));
            results.costText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
            results.costText.PinAt(Anchor.TopRight, size: new(220, 30), offset: new(-24, -18));
            results.valueBar = panel.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 24, PanelWidth - 128, isOnDarkBackground: true);
            results.valueBar.PinAt(Anchor.BottomLeft, size: new(PanelWidth - 128, 24), offset: new(100, 18));
            results.barGradient = results.valueBar.Object.GetInBranch<BoxGraphic>(withInactive: true)!.Object.Find("fill")!.Get<BoxGraphic>()!;

            // the mark on the bar at which the collected items are worth the paid price
            var priceMark = panel.AddChild("price").PinAt(Anchor.BottomLeft, size: new(4, 34), offset: new(100 + (PanelWidth - 128) / BarLengthFactor - 2, 13));
            priceMark.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.White, CornerRadius = 2 });
            var profit = root.AddChild("profit").PinAt(Anchor.Bottom, size: new(190, 56), offset: new(0, -60));
            profit.Add<CachedUiLayer>();
            profit.Add<BoxGraphic>(static shape => shape.Style = Theme.ReachedStop with { CornerRadius = 28, BorderWidth = 4, BorderColour = Colour.White });
            results.profitText = profit.AddEmptyText(Theme.CreateTextOnColour(30, Theme.OrangeEdge) with { Wraps = false });
            results.profitText.FillParent(Theme.SpacingXS);
            results.profitTransition = profit.AddScaleTransition();
            var money = root.AddChild("money").FillParent();
            results.moneyTransition = money.AddFadeTransition();
            for (var coin = 0; coin < 7; coin++)
            {
                var fallingCoin = CreateFallingCoin(money, coin);
                fallingCoin.SetActive(false);
                results.moneyParticles.Add(fallingCoin);
            }

            var transition = panel.Add<CanvasGroupTransition>(static fade =>
            {
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            transition.SetState(false);
            results.uiPage = root.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    static AuctionCollectContainerView BuildProfitRing(SceneObject panel)
    {
        // a pale full ring stands behind the coloured arc, so that a short arc can be recognised as part of a ring
        var track = panel.AddIcon("ring", 84);
        track.Tint = Colour.White.WithAlpha(0.16f);
        track.PinAt(Anchor.Left, size: new(84), offset: new(3, 4));
        var ring = panel.AddIcon("ring", 84);
        ring.PinAt(Anchor.Left, size: new(84), offset: new(3, 4));
        ring.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        var arrow = panel.AddIcon("down", 18);
        arrow.PinAt(Anchor.TopRight, size: new(18), offset: new(-24, -46));
        var profit = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        profit.PinAt(Anchor.TopRight, size: new(200, 24), offset: new(-48, -43));
        return ring.Object.Add<AuctionCollectContainerView>(view =>
        {
            view.fillBar = ring.Object.Add<FillBar>(bar =>
            {
                bar.image = ring;
                bar.effectType = FillBar.EffectType.Smooth;
            });
            view.profitText = profit;
            view.profitArrowImage = arrow;
            (view.upArrow, view.downArrow) = (Icons.Get("up"), Icons.Get("down"));
            view.fillBarColorByValue = ring.Object.Add<ColorByValue>(static colours => colours.colorSettingsArray =
                [new(Colour.FromHex("FF8A7A"), 0.5f), new(Colour.FromHex("FFB95A"), 0.999f), new(Colour.FromHex("8BE77F"), 2)]);
            view.completeSliderFeedbacks = ring.Object.AddFeedbackEffects(
                new ScaleTweenFeedback
                {
                    targetsScaleTweenSettings = [new(ring.Object, new() { movementTime = 0.5f, tweenType = Ease.BackOut }, [new(0.7f), Vector3.One])],
                },
                new AudioFeedback(AudioList.AUCTION_CLOSE_ACCOUNTING));
        });
    }

    /// <summary>Creates a coin that falls down the screen again and again.</summary>
    static SceneObject CreateFallingCoin(SceneObject parent, int index)
    {
        var coin = parent.AddIcon("sc", 44).Object.PinAt(new((index + 0.5f) / 7, 1), size: new(44));
        coin.Add<CachedUiLayer>();
        coin.Add<Animator>().AddState(new("fall", 0.9f + 0.13f * (index % 4))
        {
            Loops = true,
            ShowAtProgress = progress =>
            {
                coin.Rect!.AnchoredPosition = new(14 * MathF.Sin(progress * 6 + index), 60 - 560 * progress * progress);
                coin.LocalEulerAngles = new(0, 0, 220 * progress * (index % 2 == 0 ? 1 : -1));
            },
        });
        return coin;
    }
}
