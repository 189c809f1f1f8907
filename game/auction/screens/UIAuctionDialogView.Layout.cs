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

    static readonly Vector2 commentSize = new(212, 66), bidSize = new(158, 62), callSize = new(360, 78), whisperSize = new(270, 56), timerSize = new(92, 92);

    static readonly BoxStyle
        normalStyle = Theme.Card with { CornerRadius = 24, EdgeHeight = 0, ShadowWidth = 14, ShadowOffset = 5 },
        angryStyle = normalStyle with
        {
            FillColour = Colour.FromHex("FFD9D2"),
            GradientBottomColour = Colour.FromHex("FFC2B8"),
            BorderWidth = 3,
            BorderColour = Theme.Red,
        },
        whisperStyle = normalStyle with
        {
            FillColour = Colour.FromHex("FFF6E2D9"),
            GradientBottomColour = Colour.FromHex("F3E2C4D9"),
            CornerRadius = 28,
            ShadowWidth = 6,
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
                view.playerDialog = AddBalloon(root, tailSide, bidSize, playerBidStyle, CreateCallStyle(26, Theme.GreenEdge));
            view.botsDialogs =
            [
                AddBalloon(root, tailSide, commentSize, normalStyle, CreateSentenceStyle(Theme.DarkBrown)),
                AddBalloon(root, tailSide, commentSize, angryStyle, CreateSentenceStyle(Theme.RedEdge)),
                AddBalloon(root, tailSide, commentSize, thoughtfulStyle, CreateSentenceStyle(Theme.BlueEdge)),
                AddBalloon(root, tailSide, bidSize, bidStyle, CreateCallStyle(26, Theme.OrangeEdge)),
            ];
            view.HideAllBalloon();
        });
    }

    /// <summary>Builds the speech balloon of the auctioneer, which also shows the countdown of the inspection.</summary>
    /// <param name="whispers">True if the auctioneer whispers, which changes the style of all balloons except the countdown.</param>
    public static UIAuctionDialogView BuildAuctioneerBalloon(SceneObject parent, bool whispers = false)
    {
        var root = AddBalloonRoot(parent, SpeechBalloonTailSide.Left, "auctioneer balloon");
        return root.Add<UIAuctionDialogView>(view =>
        {
            view.dialogAnimator = AddAnimations(root);
            var clockFace = AddBalloon(root, SpeechBalloonTailSide.Left, timerSize, normalStyle with { CornerRadius = 46 },
                Theme.Number with { FontSize = 40, Align = TextAlign.Centre });
            view.timer = clockFace.balloon.AddIcon("ring", timerSize.X);
            view.timer.FillParent(3);
            view.timer.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Circle };
            view.timerColor = [(0, Theme.GreenBottom), (0.55f, Theme.Orange), (0.8f, Theme.Red), (1, Theme.Red)];
            if (whispers)
            {
                view.auctioneerDialogs = [.. Enumerable.Range(0, 4)
                    .Select(_ => AddBalloon(root, SpeechBalloonTailSide.Left, whisperSize, whisperStyle,
                        CreateSentenceStyle(Theme.DarkBrown) with { Weight = FontWeight.SemiBold })), clockFace];
                view.HideAllBalloon();
                return;
            }

            view.auctioneerDialogs =
            [
                AddBalloon(root, SpeechBalloonTailSide.Left, callSize, normalStyle, CreateSentenceStyle(Theme.DarkBrown) with { FontSize = 24 }),
                AddBalloon(root, SpeechBalloonTailSide.Left, callSize, alertStyle, CreateSentenceStyle(Theme.DarkBrown) with { FontSize = 26 }),
                AddBalloon(root, SpeechBalloonTailSide.Left, callSize, urgentStyle, CreateCallStyle(28, Theme.RedEdge)),
                AddBalloon(root, SpeechBalloonTailSide.Left, callSize, soldStyle, CreateCallStyle(28, Theme.TealEdge)),
                clockFace,
            ];
            view.HideAllBalloon();
        });
    }

    static TextStyle CreateSentenceStyle(Colour colour) =>
        Theme.Body with { FontSize = 18, MinFontSize = 12, Weight = FontWeight.Bold, Colour = colour, Align = TextAlign.Centre, LineHeightFactor = 1.08f };

    static TextStyle CreateCallStyle(float size, Colour edge) => Theme.CreateTextOnColour(size, edge) with { Wraps = false };

    static SceneObject AddBalloonRoot(SceneObject parent, SpeechBalloonTailSide tail, string name)
    {
        var root = parent.AddChild(name);
        root.Rect!.Pivot = tail switch
        {
            SpeechBalloonTailSide.Left => new(0, 0.5f),
            SpeechBalloonTailSide.Right => new(1, 0.5f),
            _ => new(0.5f, 0),
        };
        root.Rect.SizeDelta = new(4);
        root.Add<CachedUiLayer>();
        root.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        return root;
    }

    static AuctionDialogBotDialog AddBalloon(SceneObject parent, SpeechBalloonTailSide tailSide, Vector2 size, BoxStyle style, TextStyle textStyle)
    {
        var balloon = parent.AddChild("balloon");
        var (anchor, offset) = tailSide switch
        {
            SpeechBalloonTailSide.Left => (new Vector2(0, 0.5f), new Vector2(size.X / 2 + TailSize * 0.6f, 0)),
            SpeechBalloonTailSide.Right => (new Vector2(1, 0.5f), new Vector2(-size.X / 2 - TailSize * 0.6f, 0)),
            _ => (new Vector2(0.5f, 0), new Vector2(0, size.Y / 2 + TailSize * 0.6f)),
        };
        balloon.Rect!.PlaceAtAnchor(anchor, size, offset);
        balloon.Rect.Pivot = new(0.5f);
        balloon.Rect.AnchoredPosition = offset;
        var tip = balloon.AddChild("tail");
        tip.Add<BoxGraphic>(shape => shape.Style = style with
        {
            CornerRadius = 5,
            ShadowWidth = 0,
            GlossStrength = 0,
            BorderWidth = 0,
            FillColour = Colour.Lerp(style.FillColour, style.GradientBottomColour ?? style.FillColour, 0.5f),
            GradientBottomColour = null,
        });
        tip.Rect!.PlaceAtAnchor(tailSide switch
        {
            SpeechBalloonTailSide.Left => new(0, 0.5f),
            SpeechBalloonTailSide.Right => new(1, 0.5f),
            _ => new(0.5f, 0),
        }, new(TailSize));
        tip.Rect.Pivot = new(0.5f);
        tip.Rect.AnchoredPosition = Vector2.Zero;
        tip.LocalEulerAngles = new(0, 0, 45);
        balloon.AddChild("body").FillParent().Add<BoxGraphic>(shape => shape.Style = style);
        var text = balloon.AddEmptyText(textStyle);
        text.FillParent(Theme.SpacingS);
        return new() { balloon = balloon, text = text };
    }

    /// <summary>
    /// Adds the animations of a speech balloon. It pops up, and shakes when the auctioneer urges the bidders. When a storage unit is sold, it appears at twice
    /// its size and shrinks quickly.
    /// </summary>
    static Animator AddAnimations(SceneObject root)
    {
        var group = root.Get<CanvasGroup>()!;
        var animator = root.Add<Animator>()
            .AddState(new("hidden") { OnEntered = () => Put(0, 0) })
            .AddState(new("hiding", 0.12f) { ShowAtProgress = progress => Put(1 - 0.3f * progress, 1 - progress), NextStateName = "hidden" })
            .AddState(new(BALLOON_SHOW_NORMAL, 0.24f)
            {
                ShowAtProgress = progress => Put(0.5f + 0.5f * Ease.BackOut.GetProgress(progress), MathF.Min(1, progress * 4)),
                NextStateName = "shown",
            })
            .AddState(new(BALLOON_SHOW_EXCLAMATION, 0.5f)
            {
                ShowAtProgress = progress => Put(1 + 0.3f * MathF.Sin(progress * MathF.PI * 3) * (1 - progress),
                    1, 7 * MathF.Sin(progress * MathF.PI * 6) * (1 - progress)),
                NextStateName = "shown",
            })
            .AddState(new(BALLOON_SHOW_HAMMER, 0.34f)
            {
                ShowAtProgress = progress => Put(progress < 0.5f
                    ? 2 - 2 * Ease.QuadIn.GetProgress(progress * 2) * 0.5f
                    : 1 + 0.12f * MathF.Sin((progress - 0.5f) * 2 * MathF.PI), MathF.Min(1, progress * 5)),
                NextStateName = "shown",
            })
            .AddState(new(BALLOON_ELASTIC, 0.2f) { ShowAtProgress = progress => Put(1 + 0.28f * MathF.Sin(progress * MathF.PI), 1), NextStateName = "shown" })
            .AddState(new("shown") { OnEntered = () => Put(1, 1) });
        foreach (var trigger in (ReadOnlySpan<string>)[BALLOON_SHOW_NORMAL, BALLOON_SHOW_EXCLAMATION, BALLOON_SHOW_HAMMER, BALLOON_ELASTIC])
        {
            var wanted = trigger;
            animator.AddTransition(null, wanted, self => self.GetBool(BALLOON_SHOWING) && self.HasTrigger(wanted));
        }

        return animator
            .AddTransition("shown", "hiding", static self => !self.GetBool(BALLOON_SHOWING))
            .AddTransition(BALLOON_SHOW_NORMAL, "hiding", static self => !self.GetBool(BALLOON_SHOWING));

        void Put(float scale, float alpha, float turn = 0)
        {
            root.LocalScale = new(MathF.Max(0.001f, scale));
            root.LocalEulerAngles = new(0, 0, turn);
            group.Alpha = alpha;
        }
    }
}
