namespace Vantor.UI;

/// <summary>The side of a speech balloon that has the tail.</summary>
public enum SpeechBalloonTailSide
{
    Left,
    Right,
    Down,
}

partial class UIAuctionDialogView
{
    const float TailSize = 22;

    /// <summary>The size of the object that contains the balloon. It is almost a point, because it only marks the tip of the tail.</summary>
    internal const float RootSize = 4;

    /// <summary>The states of a balloon between the animations.</summary>
    const string HiddenState = "hidden", HidingState = "hiding", ShownState = "shown";

    static readonly Vector2 commentSize = new(212, 58), bidSize = new(158, 56), callSize = new(360, 78), smallCallSize = new(290, 66), timerSize = new(92, 92);

    static readonly BoxStyle
        normalStyle = Theme.Card with { CornerRadius = 24, EdgeHeight = 0, ShadowWidth = 14, ShadowOffset = 5 },
        angryStyle = normalStyle with
        {
            FillColour = Colour.FromHex("FFD9D2"),
            GradientBottomColour = Colour.FromHex("FFC2B8"),
            BorderWidth = 3,
            BorderColour = Theme.Red,
        },
        thoughtfulStyle = normalStyle with { FillColour = Colour.FromHex("E7F1F8"), GradientBottomColour = Colour.FromHex("D3E5F1"), CornerRadius = 34 },
        bidStyle = normalStyle with { FillColour = Theme.Orange, GradientBottomColour = Theme.OrangeBottom, GlossStrength = 0.25f },
        playerBidStyle = normalStyle with { FillColour = Theme.Green, GradientBottomColour = Theme.GreenBottom, GlossStrength = 0.25f },
        alertStyle = normalStyle with
        {
            FillColour = Colour.FromHex("FFF0B8"),
            GradientBottomColour = Colour.FromHex("FFDF7A"),
            BorderWidth = 3,
            BorderColour = Theme.Orange,
        },
        urgentStyle = normalStyle with
        {
            FillColour = Colour.FromHex("FF8A6B"),
            GradientBottomColour = Theme.Red,
            BorderWidth = 4,
            BorderColour = Colour.White,
        },
        soldStyle = normalStyle with { FillColour = Theme.Teal, GradientBottomColour = Theme.TealEdge, BorderWidth = 4, BorderColour = Theme.GoldFrame };

    /// <summary>Builds the speech balloon of a bidder. It grows out of the side that has the tail.</summary>
    public static UIAuctionDialogView BuildBidderBalloon(SceneObject parent, SpeechBalloonTailSide tailSide, bool isPlayer = false, string name = "balloon")
    {
        var root = AddBalloonRoot(parent, tailSide, name);
        return root.Add<UIAuctionDialogView>(view =>
        {
            view.dialogAnimator = AddAnimations(root);
            if (isPlayer)
                view.playerDialog = AddBalloon(root, tailSide, bidSize, playerBidStyle, CreateCallStyle(size: 26, Theme.GreenEdge));

            // the player's view has these balloons as well, but never shows them
            view.botsDialogs = AddRivalBalloons(root, tailSide);
            view.HideAllBalloon();
        });
    }

    /// <summary>Places the balloon to the left of a bidder's portrait, a little above the middle. Its tail must point to the right.</summary>
    internal void PlaceBesidePortrait()
    {
        // the height is a fraction of the portrait's height
        const float height = 0.62f, distance = 6;
        Rect.PlaceAtAnchor(new(0, height), size: new(RootSize), offset: new(-distance, 0));
    }

    /// <summary>Places the balloon above a bidder's portrait near the edge of the screen, where it covers no items. Its tail must point down.</summary>
    /// <param name="isPortraitOnLeft">True if the portrait is at the left edge, false if it is at the right edge.</param>
    internal void PlaceAbovePortrait(bool isPortraitOnLeft)
    {
        // moves the balloon towards the middle of the screen, because it is wider than the portrait
        const float sideways = 30, distance = -4;
        Rect.PlaceAtAnchor(Anchor.Top, size: new(RootSize), offset: new(isPortraitOnLeft ? sideways : -sideways, distance));
        Rect.Pivot = GetTailAnchor(SpeechBalloonTailSide.Down);
    }

    /// <summary>Builds a balloon for each style of a rival's words. <see cref="ShowBotDialog"/> chooses one of them by its index.</summary>
    static AuctionDialogBotDialog[] AddRivalBalloons(SceneObject root, SpeechBalloonTailSide tailSide)
    {
        // the constants are the indices from 0 to 3
        var balloons = new AuctionDialogBotDialog[4];
        balloons[OrdinaryStyle] = AddBalloon(root, tailSide, commentSize, normalStyle, CreateSentenceStyle(Theme.DarkBrown));
        balloons[AngryStyle] = AddBalloon(root, tailSide, commentSize, angryStyle, CreateSentenceStyle(Theme.RedEdge));
        balloons[ThoughtfulStyle] = AddBalloon(root, tailSide, commentSize, thoughtfulStyle, CreateSentenceStyle(Theme.BlueEdge));
        balloons[BidStyle] = AddBalloon(root, tailSide, bidSize, bidStyle, CreateCallStyle(size: 26, Theme.OrangeEdge));
        return balloons;
    }

    /// <summary>Builds the speech balloon of the auctioneer, which also shows the countdown of the inspection.</summary>
    /// <param name="isAboveHead">True if the balloons are above the auctioneer's head. All of them except the countdown are smaller then.</param>
    public static UIAuctionDialogView BuildAuctioneerBalloon(SceneObject parent, bool isAboveHead = false)
    {
        var tailSide = isAboveHead ? SpeechBalloonTailSide.Down : SpeechBalloonTailSide.Left;
        var root = AddBalloonRoot(parent, tailSide, "auctioneer balloon");
        return root.Add<UIAuctionDialogView>(view =>
        {
            view.dialogAnimator = AddAnimations(root, saleScale: isAboveHead ? 1.1f : 2);
            var countdownBalloon = view.AddCountdownBalloon(root, tailSide);

            // the values of ExpressionAuctioneer are the indices of this list: four calls from NEUTRAL to SOLD, and INSPECT for the countdown
            var callBalloons = isAboveHead ? AddSmallCallBalloons(root) : AddCallBalloons(root);
            view.auctioneerDialogs = [.. callBalloons, countdownBalloon];
            view.HideAllBalloon();
        });
    }

    /// <summary>Builds the round balloon for a countdown. A ring around the number shows the remaining time.</summary>
    AuctionDialogBotDialog AddCountdownBalloon(SceneObject root, SpeechBalloonTailSide tailSide)
    {
        var countdown = AddBalloon(root, tailSide, timerSize, normalStyle with { CornerRadius = 46 },
            Theme.Number with { FontSize = 40, Align = TextAlign.Centre });
        timer = countdown.balloon.AddIcon("ring", timerSize.X);
        timer.FillParent(3);
        timer.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };

        // the ring changes from green to orange and red, and stays red during the last fifth of the time
        timerColor = [(At: 0, Theme.GreenBottom), (At: 0.55f, Theme.Orange), (At: 0.8f, Theme.Red), (At: 1, Theme.Red)];
        return countdown;
    }

    /// <summary>Builds the auctioneer's balloons for ordinary, alert and urgent calls and for a sale, in the order of <see cref="ExpressionAuctioneer"/>.
    /// </summary>
    static AuctionDialogBotDialog[] AddCallBalloons(SceneObject root) =>
    [
        AddBalloon(root, SpeechBalloonTailSide.Left, callSize, normalStyle, CreateSentenceStyle(Theme.DarkBrown) with { FontSize = 24 }),
        AddBalloon(root, SpeechBalloonTailSide.Left, callSize, alertStyle, CreateSentenceStyle(Theme.DarkBrown) with { FontSize = 26 }),
        AddBalloon(root, SpeechBalloonTailSide.Left, callSize, urgentStyle, CreateCallStyle(size: 28, Theme.RedEdge)),
        AddBalloon(root, SpeechBalloonTailSide.Left, callSize, soldStyle, CreateCallStyle(size: 28, Theme.TealEdge)),
    ];

    /// <summary>Builds the same balloons in a smaller size, for the place above the auctioneer's head.</summary>
    static AuctionDialogBotDialog[] AddSmallCallBalloons(SceneObject root)
    {
        var darkText = CreateSentenceStyle(Theme.DarkBrown) with { FontSize = 22 };
        return
        [
            AddBalloon(root, SpeechBalloonTailSide.Down, smallCallSize, normalStyle, darkText),
            AddBalloon(root, SpeechBalloonTailSide.Down, smallCallSize, alertStyle, darkText),
            AddBalloon(root, SpeechBalloonTailSide.Down, smallCallSize, urgentStyle, CreateCallStyle(size: 24, Theme.RedEdge)),
            AddBalloon(root, SpeechBalloonTailSide.Down, smallCallSize, soldStyle, CreateCallStyle(size: 24, Theme.TealEdge)),
        ];
    }

    static TextStyle CreateSentenceStyle(Colour colour) =>
        Theme.Body with { FontSize = 18, MinFontSize = 12, Weight = FontWeight.Bold, Colour = colour, Align = TextAlign.Centre, LineHeightFactor = 1.08f };

    static TextStyle CreateCallStyle(float size, Colour edge) => Theme.CreateTextOnColour(size, edge) with { Wraps = false };

    /// <summary>Returns the middle of the side with the tail. A balloon grows from there, and its tail is there.</summary>
    static Vector2 GetTailAnchor(SpeechBalloonTailSide tailSide) => tailSide switch
    {
        SpeechBalloonTailSide.Left => Anchor.Left,
        SpeechBalloonTailSide.Right => Anchor.Right,
        _ => Anchor.Bottom,
    };

    /// <summary>Adds the object that contains all styles of a balloon. It lies at the tip of their tails, so that they grow out of this point.</summary>
    static SceneObject AddBalloonRoot(SceneObject parent, SpeechBalloonTailSide tailSide, string name)
    {
        var root = parent.AddChild(name);
        root.Rect!.Pivot = GetTailAnchor(tailSide);
        root.Rect.SizeDelta = new(RootSize);
        root.Add<CachedUiLayer>();
        root.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        return root;
    }

    /// <summary>Builds one style of a speech balloon, with a text that is set later.</summary>
    static AuctionDialogBotDialog AddBalloon(SceneObject parent, SpeechBalloonTailSide tailSide, Vector2 size, BoxStyle style, TextStyle textStyle)
    {
        // the tip of the tail lies at the parent, so the middle of the balloon must be to the right of it, to the left of it or above it
        const float tailLength = TailSize * 0.6f;
        var middleOfBalloon = tailSide switch
        {
            SpeechBalloonTailSide.Left => new Vector2(size.X / 2 + tailLength, 0),
            SpeechBalloonTailSide.Right => new Vector2(-size.X / 2 - tailLength, 0),
            _ => new Vector2(0, size.Y / 2 + tailLength),
        };

        var balloon = parent.AddChild("balloon");
        balloon.Rect!.PlaceAtAnchor(GetTailAnchor(tailSide), size);
        balloon.Rect.Pivot = Anchor.Centre;
        balloon.Rect.AnchoredPosition = middleOfBalloon;

        AddTail(balloon, tailSide, style);
        balloon.AddChild("body").FillParent().Add<BoxGraphic>(shape => shape.Style = style);
        var text = balloon.AddEmptyText(textStyle);
        text.FillParent(Theme.SpacingS);
        return new() { balloon = balloon, text = text };
    }

    /// <summary>Builds the tail: a square that is turned by 45 degrees, so that one of its corners sticks out behind the balloon.</summary>
    internal static BoxGraphic AddTail(SceneObject balloon, SpeechBalloonTailSide tailSide, BoxStyle balloonStyle)
    {
        // the tail has the colour that the balloon's gradient has in its middle
        var bottomColour = balloonStyle.GradientBottomColour ?? balloonStyle.FillColour;
        var middleColour = Colour.Lerp(balloonStyle.FillColour, bottomColour, 0.5f);

        var tail = balloon.AddChild("tail");
        var graphic = tail.Add<BoxGraphic>(shape => shape.Style = balloonStyle with
        {
            FillColour = middleColour,
            GradientBottomColour = null,
            CornerRadius = 5,
            ShadowWidth = 0,
            GlossStrength = 0,
            BorderWidth = 0,
        });

        // the middle of the square lies on the edge of the balloon
        tail.Rect!.PlaceAtAnchor(GetTailAnchor(tailSide), size: new(TailSize));
        tail.Rect.Pivot = Anchor.Centre;
        tail.LocalEulerAngles = new(0, 0, 45);
        return graphic;
    }

    /// <summary>Adds the animations with which a speech balloon appears and disappears. It is hidden at first.</summary>
    /// <param name="saleScale">The scale at which the balloon for a sale appears. It must be small for a balloon near the edge of the screen.</param>
    static Animator AddAnimations(SceneObject root, float saleScale = 2)
    {
        var group = root.Get<CanvasGroup>()!;
        var animator = root.Add<Animator>()
            .AddState(new(HiddenState) { OnEntered = () => SetLook(scale: 0, alpha: 0) })
            .AddState(new(HidingState, Seconds: 0.12f) { ShowAtProgress = Shrink, NextStateName = HiddenState })
            .AddState(new(BALLOON_SHOW_NORMAL, Seconds: 0.24f) { ShowAtProgress = PopUp, NextStateName = ShownState })
            .AddState(new(BALLOON_SHOW_EXCLAMATION, Seconds: 0.5f) { ShowAtProgress = Shake, NextStateName = ShownState })
            .AddState(new(BALLOON_SHOW_HAMMER, Seconds: 0.34f) { ShowAtProgress = HitLikeHammer, NextStateName = ShownState })
            .AddState(new(BALLOON_ELASTIC, Seconds: 0.2f) { ShowAtProgress = Swell, NextStateName = ShownState })
            .AddState(new(ShownState) { OnEntered = () => SetLook(scale: 1, alpha: 1) });

        // the name of each of these animations is also the trigger that starts it
        foreach (var animation in (string[])[BALLOON_SHOW_NORMAL, BALLOON_SHOW_EXCLAMATION, BALLOON_SHOW_HAMMER, BALLOON_ELASTIC])
            animator.AddTransition(from: null, animation, self => self.GetBool(BALLOON_SHOWING) && self.HasTrigger(animation));

        // a balloon can also be hidden while it pops up. All other animations are played to their end first
        return animator
            .AddTransition(ShownState, HidingState, static self => !self.GetBool(BALLOON_SHOWING))
            .AddTransition(BALLOON_SHOW_NORMAL, HidingState, static self => !self.GetBool(BALLOON_SHOWING));

        void Shrink(float progress) => SetLook(scale: 1 - 0.3f * progress, alpha: 1 - progress);

        void PopUp(float progress) => SetLook(scale: 0.5f + 0.5f * Ease.BackOut.GetProgress(progress), alpha: MathF.Min(1, progress * 4));

        // the balloon swells and turns to and fro, less and less
        void Shake(float progress) => SetLook(scale: 1 + 0.3f * MathF.Sin(progress * MathF.PI * 3) * (1 - progress),
            alpha: 1, degrees: 7 * MathF.Sin(progress * MathF.PI * 6) * (1 - progress));

        // the balloon appears larger than usual, shrinks quickly, and rebounds a little
        void HitLikeHammer(float progress)
        {
            var alpha = MathF.Min(1, progress * 5);
            if (progress < 0.5f)
                SetLook(scale: float.Lerp(saleScale, 1, Ease.QuadIn.GetProgress(progress * 2)), alpha);
            else
                SetLook(scale: 1 + 0.12f * MathF.Sin((progress - 0.5f) * 2 * MathF.PI), alpha);
        }

        void Swell(float progress) => SetLook(scale: 1 + 0.28f * MathF.Sin(progress * MathF.PI), alpha: 1);

        void SetLook(float scale, float alpha, float degrees = 0)
        {
            root.LocalScale = new(MathF.Max(0.001f, scale));
            root.LocalEulerAngles = new(0, 0, degrees);
            group.Alpha = alpha;
        }
    }
}
