namespace Vantor.UI;

/// <summary>The side of a speech balloon that has the tail.</summary>
public enum BalloonTailSide
{
    Left,
    Right,
    Down,
}

partial class UIAuctionDialogView
{
    const float Tail = 22;

    static readonly Vector2 talk = new(212, 66), bid = new(158, 62), call = new(360, 78), breath = new(270, 56), clock = new(92, 92);

    static readonly BoxStyle
        paper = Theme.Card with { Radius = 24, Edge = 0, Shadow = 14, ShadowDrop = 5 },
        anger = paper with { Fill = Colour.FromHex("FFD9D2"), FillBelow = Colour.FromHex("FFC2B8"), Border = 3, BorderColour = Theme.Red },
        whisper = paper with { Fill = Colour.FromHex("FFF6E2D9"), FillBelow = Colour.FromHex("F3E2C4D9"), Radius = 28, Shadow = 6 },
        thought = paper with { Fill = Colour.FromHex("E7F1F8"), FillBelow = Colour.FromHex("D3E5F1"), Radius = 34 },
        offer = paper with { Fill = Theme.Orange, FillBelow = Theme.OrangeBelow, Gloss = 0.25f },
        ownOffer = paper with { Fill = Theme.Green, FillBelow = Theme.GreenBelow, Gloss = 0.25f },
        alert = paper with { Fill = Colour.FromHex("FFF0B8"), FillBelow = Colour.FromHex("FFDF7A"), Border = 3, BorderColour = Theme.Orange },
        urgent = paper with { Fill = Colour.FromHex("FF8A6B"), FillBelow = Theme.Red, Border = 4, BorderColour = Colour.White },
        sold = paper with { Fill = Theme.Teal, FillBelow = Theme.TealEdge, Border = 4, BorderColour = Theme.GoldRim };

    /// <summary>Builds the speech balloon of a bidder. It grows out of the side that has the tail.</summary>
    public static UIAuctionDialogView BuildBidder(SceneObject parent, BalloonTailSide tail, bool isPlayer = false, string name = "balloon")
    {
        var root = Home(parent, tail, name);
        return root.Add<UIAuctionDialogView>(view =>
        {
            view.dialogAnimator = Moving(root);
            if (isPlayer)
                view.playerDialog = Balloon(root, tail, bid, ownOffer, Letters(26, Theme.GreenEdge));
            view.botsDialogs =
            [
                Balloon(root, tail, talk, paper, Words(Theme.Ink)),
                Balloon(root, tail, talk, anger, Words(Theme.RedEdge)),
                Balloon(root, tail, talk, thought, Words(Theme.BlueEdge)),
                Balloon(root, tail, bid, offer, Letters(26, Theme.OrangeEdge)),
            ];
            view.HideAllBalloon();
        });
    }

    /// <summary>Builds the speech balloon of the auctioneer, which also shows the countdown of the inspection.</summary>
    /// <param name="whispers">True if the auctioneer whispers, which changes the style of all balloons.</param>
    public static UIAuctionDialogView BuildAuctioneer(SceneObject parent, bool whispers = false)
    {
        var root = Home(parent, BalloonTailSide.Left, "auctioneer balloon");
        return root.Add<UIAuctionDialogView>(view =>
        {
            view.dialogAnimator = Moving(root);
            var clockFace = Balloon(root, BalloonTailSide.Left, clock, paper with { Radius = 46 }, Theme.Number with { Size = 40, Align = TextAlign.Centre });
            view.timer = clockFace.balloon.Icon("ring", clock.X);
            view.timer.Object.FillParent(3);
            view.timer.Style = PictureStyle.Fit with { FillDirection = FillDirection.Circle };
            view.timerColor = [(0, Theme.GreenBelow), (0.55f, Theme.Orange), (0.8f, Theme.Red), (1, Theme.Red)];
            if (whispers)
            {
                view.auctioneerDialogs = [.. Enumerable.Range(0, 4)
                    .Select(_ => Balloon(root, BalloonTailSide.Left, breath, whisper, Words(Theme.Ink) with { Weight = FontWeight.SemiBold })), clockFace];
                view.HideAllBalloon();
                return;
            }
            view.auctioneerDialogs =
            [
                Balloon(root, BalloonTailSide.Left, call, paper, Words(Theme.Ink) with { Size = 24 }),
                Balloon(root, BalloonTailSide.Left, call, alert, Words(Theme.Ink) with { Size = 26 }),
                Balloon(root, BalloonTailSide.Left, call, urgent, Letters(28, Theme.RedEdge)),
                Balloon(root, BalloonTailSide.Left, call, sold, Letters(28, Theme.TealEdge)),
                clockFace,
            ];
            view.HideAllBalloon();
        });
    }

    static TextStyle Words(Colour colour) =>
        Theme.Body with { Size = 18, MinSize = 12, Weight = FontWeight.Bold, Colour = colour, Align = TextAlign.Centre, LineHeight = 1.08f };

    static TextStyle Letters(float size, Colour edge) => Theme.TextOnColour(size, edge) with { Wraps = false };

    static SceneObject Home(SceneObject parent, BalloonTailSide tail, string name)
    {
        var root = parent.Child(name);
        root.Rect!.Pivot = tail switch
        {
            BalloonTailSide.Left => new(0, 0.5f),
            BalloonTailSide.Right => new(1, 0.5f),
            _ => new(0.5f, 0),
        };
        root.Rect.SizeDelta = new(4);
        root.Add<TextureLayer>();
        root.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        return root;
    }

    static AuctionDialogBotDialog Balloon(SceneObject parent, BalloonTailSide tailSide, Vector2 size, BoxStyle style, TextStyle textStyle)
    {
        var balloon = parent.Child("balloon");
        var (anchor, offset) = tailSide switch
        {
            BalloonTailSide.Left => (new Vector2(0, 0.5f), new Vector2(size.X / 2 + Tail * 0.6f, 0)),
            BalloonTailSide.Right => (new Vector2(1, 0.5f), new Vector2(-size.X / 2 - Tail * 0.6f, 0)),
            _ => (new Vector2(0.5f, 0), new Vector2(0, size.Y / 2 + Tail * 0.6f)),
        };
        balloon.Rect!.PlaceAt(anchor, size, offset);
        balloon.Rect.Pivot = new(0.5f);
        balloon.Rect.AnchoredPosition = offset;
        var tip = balloon.Child("tail");
        tip.Add<BoxGraphic>(shape => shape.Style = style with
        {
            Radius = 5,
            Shadow = 0,
            Gloss = 0,
            Border = 0,
            Fill = Colour.Lerp(style.Fill, style.FillBelow ?? style.Fill, 0.5f),
            FillBelow = null,
        });
        tip.Rect!.PlaceAt(tailSide switch
        {
            BalloonTailSide.Left => new(0, 0.5f),
            BalloonTailSide.Right => new(1, 0.5f),
            _ => new(0.5f, 0),
        }, new(Tail));
        tip.Rect.Pivot = new(0.5f);
        tip.Rect.AnchoredPosition = Vector2.Zero;
        tip.LocalAngles = new(0, 0, 45);
        balloon.Child("body").FillParent().Add<BoxGraphic>(shape => shape.Style = style);
        var text = balloon.Text("", textStyle);
        text.Object.FillParent(Theme.SpacingS);
        return new() { balloon = balloon, text = text };
    }

    /// <summary>Adds the animations of a speech balloon: it pops up, shakes when the call is urgent, and drops like a hammer when a unit is sold.</summary>
    static Animator Moving(SceneObject root)
    {
        var group = root.Get<CanvasGroup>()!;
        var animator = root.Add<Animator>()
            .AddState(new("hidden") { Entered = () => Put(0, 0) })
            .AddState(new("hiding", 0.12f) { ShowAt = progress => Put(1 - 0.3f * progress, 1 - progress), Next = "hidden" })
            .AddState(new(BALLOON_SHOW_NORMAL, 0.24f)
            {
                ShowAt = progress => Put(0.5f + 0.5f * Ease.BackOut.At(progress), MathF.Min(1, progress * 4)),
                Next = "shown",
            })
            .AddState(new(BALLOON_SHOW_EXCLAMATION, 0.5f)
            {
                ShowAt = progress => Put(1 + 0.3f * MathF.Sin(progress * MathF.PI * 3) * (1 - progress),
                    1, 7 * MathF.Sin(progress * MathF.PI * 6) * (1 - progress)),
                Next = "shown",
            })
            .AddState(new(BALLOON_SHOW_HAMMER, 0.34f) { ShowAt = progress => Put(progress < 0.5f
                ? 2 - 2 * Ease.QuadIn.At(progress * 2) * 0.5f
                : 1 + 0.12f * MathF.Sin((progress - 0.5f) * 2 * MathF.PI), MathF.Min(1, progress * 5)), Next = "shown" })
            .AddState(new(BALLOON_ELASTIC, 0.2f) { ShowAt = progress => Put(1 + 0.28f * MathF.Sin(progress * MathF.PI), 1), Next = "shown" })
            .AddState(new("shown") { Entered = () => Put(1, 1) });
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
            root.LocalAngles = new(0, 0, turn);
            group.Alpha = alpha;
        }
    }
}
