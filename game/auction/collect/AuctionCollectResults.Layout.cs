namespace Vantor;

partial class AuctionCollectResults
{
    const float PanelWidth = 560, BarWidth = PanelWidth - 128, BarX = 100, RingSize = 84;
    const int RisingCoinCount = 7;

    /// <summary>How long the fastest coin needs to rise to the panel.</summary>
    const float FirstCoinSeconds = 0.5f;

    /// <summary>How long the value counts up: from the arrival of an item's first coin to that of its last one.</summary>
    const float CountSeconds = AuctionMoneyParticles.LastArrivalSeconds - AuctionMoneyParticles.FirstArrivalSeconds;

    static readonly BoxStyle
        lossBarStyle = Theme.CreateBarFill(Colour.FromHex("FF9A7A"), Theme.Red),
        nearProfitBarStyle = Theme.CreateBarFill(Theme.Orange, Theme.OrangeBottom),
        profitBarStyle = Theme.CreateBarFill(Theme.GoldLight, Colour.FromHex("F2A21A"));

    public static AuctionCollectResults Build(SceneObject canvas)
    {
        var root = canvas.AddChild("collected").PinAt(Anchor.Top, size: new(PanelWidth, 112), offset: new(0, -16));
        return root.Add<AuctionCollectResults>(results =>
        {
            // the coins disappear behind the panel, so that they don't cover its numbers
            results.BuildRisingCoins(root);
            var panel = root.AddChild("panel").FillParent();
            results.BuildPanel(panel);
            results.BuildProfitSign(root);

            var transition = panel.Add<CanvasGroupTransition>(static fade =>
            {
                fade.disableGOWhenDone = true;
                fade.movementTime = 0.2f;
            });
            transition.SetState(false); // hidden until the page opens
            results.uiPage = root.Add<UIPage>(page => page.transitions = [transition]);
        });
    }

    /// <summary>Builds the panel with the value of the collected items, the paid price, and a bar that compares them.</summary>
    void BuildPanel(SceneObject panel)
    {
        panel.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 30 });
        ownerPicture = panel.AddIcon("sc");
        ownerPicture.PinAt(Anchor.Left, size: new(62), offset: new(14, 4));
        profitRingView = BuildProfitRing(panel);

        valueText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 40, Align = TextAlign.Left });
        valueText.PinAt(Anchor.TopLeft, size: new(260, 50), offset: new(98, -6));
        costText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        costText.PinAt(Anchor.TopRight, size: new(220, 30), offset: new(-24, -18));
        BuildValueBar(panel);
    }

    /// <summary>Builds the bar that grows with the value of the collected items, and a line across it where the paid price is reached.</summary>
    void BuildValueBar(SceneObject panel)
    {
        valueBar = panel.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 24, BarWidth, isOnDarkBackground: true);
        valueBar.PinAt(Anchor.BottomLeft, size: new(BarWidth, 24), offset: new(BarX, 18));
        barGradient = valueBar.FindFilledPart();
        BuildPriceMark(panel);
    }

    /// <summary>Builds a white line across the bar. When the bar reaches it, the collected items are worth the paid price.</summary>
    static void BuildPriceMark(SceneObject panel)
    {
        // the whole bar stands for the paid price times BarLengthFactor
        const float barWidthUpToPrice = BarWidth / BarLengthFactor, markWidth = 4;
        var mark = panel.AddChild("price")
            .PinAt(Anchor.BottomLeft, size: new(markWidth, 34), offset: new(BarX + barWidthUpToPrice - markWidth / 2, 13));
        mark.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.White, CornerRadius = 2 });
    }

    /// <summary>Builds the sign with the profit to the left of the panel. Below the panel it would cover items, and to the right a rival.</summary>
    void BuildProfitSign(SceneObject root)
    {
        const float width = 176, distanceFromPanel = 14;
        var sign = root.AddChild("profit").PinAt(Anchor.Left, size: new(width, 56), offset: new(-width - distanceFromPanel, 0));

        // a tall window has no space to the left of the panel, but enough below it
        sign.Add<TallWindowShift>(static shift => shift.Way = new(width + distanceFromPanel, -98));
        sign.Add<CachedUiLayer>();
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.OrangeSign with { CornerRadius = 28, BorderWidth = 4, BorderColour = Colour.White });
        profitText = sign.AddEmptyText(Theme.CreateTextOnColour(size: 30, Theme.OrangeEdge) with { Wraps = false });
        profitText.FillParent(Theme.SpacingXS);
        profitTransition = sign.AddScaleTransition();
    }

    /// <summary>Builds the coins that rise to the panel while an item is presented. They are hidden at first.</summary>
    void BuildRisingCoins(SceneObject root)
    {
        var coins = root.AddChild("money").FillParent();
        moneyTransition = coins.AddFadeTransition();
        for (var index = 0; index < RisingCoinCount; index++)
        {
            var coin = CreateRisingCoin(coins, index, mustRise: () => AreCoinsOnTheirWay && displayedValue != currentValue);
            coin.SetActive(false);
            moneyParticles.Add(coin);
        }
    }

    /// <summary>Builds the ring that fills up until the collected items are worth the paid price, and the text with the profit or loss.</summary>
    static AuctionCollectContainerView BuildProfitRing(SceneObject panel)
    {
        var ring = AddFillingRing(panel);

        // the profit stands at the right edge of the panel, with an arrow beside it
        var arrow = panel.AddIcon("down");
        arrow.PinAt(Anchor.TopRight, size: new(18), offset: new(-24, -46));
        var profit = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        profit.PinAt(Anchor.TopRight, size: new(200, 24), offset: new(-48, -43));

        return ring.Object.Add<AuctionCollectContainerView>(view =>
        {
            view.fillBar = ring;
            view.profitText = profit;
            view.profitArrowImage = arrow;
            view.upArrow = Icons.Get("up");
            view.downArrow = Icons.Get("down");
            view.fillBarColorByValue = AddRingColours(ring.Object);
            view.completeSliderFeedbacks = AddFullRingEffects(ring.Object);
        });
    }

    /// <summary>Adds a coloured arc that grows until it is a full ring. A pale full ring stands behind it.</summary>
    static FillBar AddFillingRing(SceneObject panel)
    {
        AddRingPicture(panel).Tint = Colour.White.WithAlpha(0.16f);
        var arc = AddRingPicture(panel);
        arc.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
        return arc.Object.Add<FillBar>(bar =>
        {
            bar.image = arc;
            bar.effectType = FillBar.EffectType.Smooth;
        });
    }

    static Image AddRingPicture(SceneObject panel) => panel.AddIcon("ring").PinAt(Anchor.Left, size: new(RingSize), offset: new(3, 4));

    /// <summary>Adds the colours of the ring: red up to half of the price, orange below the price, and green from the price on.</summary>
    static ColorByValue AddRingColours(SceneObject ring) => ring.Add<ColorByValue>(static colours => colours.colorSettingsArray =
    [
        new(Colour.FromHex("FF8A7A"), 0.5f),
        new(Colour.FromHex("FFB95A"), 0.999f),
        new(Colour.FromHex("8BE77F"), 2),
    ]);

    /// <summary>Adds the effects that play when the ring is full: it pops up, and a sound is heard.</summary>
    static FeedbacksSystem AddFullRingEffects(SceneObject ring)
    {
        var popSettings = new TweenSettings { movementTime = 0.5f, tweenType = Ease.BackOut };
        var pop = new ScaleTweenFeedback { targetsScaleTweenSettings = [new(ring, popSettings, [new(0.7f), Vector3.One])] };
        return ring.AddFeedbackEffects(pop, new AudioFeedback(AudioList.AUCTION_CLOSE_ACCOUNTING));
    }

    /// <summary>
    /// Creates a coin that rises from a presented item to the panel, before its value is counted. The coins rise side by side, and not equally fast.
    /// </summary>
    SceneObject CreateRisingCoin(SceneObject parent, int index, Func<bool> mustRise)
    {
        var endPoint = new Vector2((index + 0.5f) / RisingCoinCount, 0.5f);
        var coin = parent.AddIcon("sc").Object.PinAt(endPoint, size: new(44));
        coin.Add<CachedUiLayer>();

        var riseSeconds = FirstCoinSeconds + 0.1f * (index % 4);
        coin.Add<Animator>()
            .AddState(new("rise", riseSeconds) { ShowAtProgress = ShowRise, NextStateName = "wait" })
            .AddState(new("wait") { OnEntered = () => ShowRise(progress: 1) })
            .AddTransition("wait", "rise", _ => mustRise());
        return coin;

        void ShowRise(float progress)
        {
            // the coin sways from side to side, rises faster and faster, and disappears behind the panel
            const float swayWidth = 14;
            var sideways = swayWidth * MathF.Sin(progress * 6 + index) * (1 - progress);
            coin.Rect!.AnchoredPosition = GetWayToSource() * (1 - progress * progress) + new Vector2(sideways, 0);

            // the coin grows at the start; neighbouring coins turn in opposite directions
            const float growthSpeed = 4, turnDegrees = 120;
            var turnDirection = index % 2 == 0 ? 1 : -1;
            coin.LocalScale = new(MathF.Min(1, progress * growthSpeed));
            coin.LocalEulerAngles = new(0, 0, turnDegrees * (1 - progress) * turnDirection);
        }

        // from the end point behind the panel to the price of the presented item
        Vector2 GetWayToSource()
        {
            if (SourceOfCoins is not { } source)
                return Vector2.Zero;

            var panel = parent.Rect!.WorldBounds;
            return (source.Rect!.WorldBounds.Centre - (panel.Min + panel.Size * endPoint)) / parent.WorldScale.X;
        }
    }
}
