namespace Vantor.UI.Kit;

/// <summary>Creates progress bars with marks on them: a moving icon, an arrow, or round marks at equal distances.</summary>
public static class MarkedProgressBarFactory
{
    const float MarkSize = 40, BarHeight = 16, MinWidth = 100;

    /// <summary>Creates a progress bar with an icon at the end of its filled part.</summary>
    public static FillBar AddBarWithMovingIcon(this SceneObject parent, string icon, Colour topColour, Colour bottomColour, float width = -1)
    {
        const float iconSize = 34;
        var (container, bar) = AddBarInContainer(parent, "ridden bar", iconSize, width, topColour, bottomColour);
        var movingIcon = container.AddIcon(icon).PinAt(Anchor.Centre, size: new(iconSize));
        bar.Object.Add<EdgeBar>(edge =>
        {
            edge.fillBar = bar;
            edge.edgeRect = movingIcon.Rect;
        });
        return bar;
    }

    /// <summary>Creates two bars on top of each other. The front one moves quickly to a new value, and the back one follows slowly.
    /// Until they are equal, an arrow marks the value of the back one.</summary>
    /// <param name="width">-1 if the layout of the parent decides the width.</param>
    public static BarGaugeController AddComparisonBars(this SceneObject parent, Colour topColour, Colour bottomColour, float width = -1)
    {
        var (container, backBar) = AddBarInContainer(parent, "compared bars", height: 44, width, Theme.Gold, Theme.OrangeBottom);
        backBar.effectSpeed = 1.6f;

        var frontBar = container.AddAnimatedProgressBar(topColour, bottomColour, BarHeight);
        frontBar.effectSpeed = 16;
        CentreVertically(frontBar.Object);

        // without a background, the front bar doesn't cover the back one
        frontBar.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;

        var arrow = container.AddChild("mark").PinAt(Anchor.Top, size: new(22));
        arrow.Add<CachedUiLayer>();
        arrow.AddIcon("open").FillParent();
        var arrowFade = arrow.Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.2f);
        arrowFade.SetState(false);

        return container.Add<BarGaugeController>(controller =>
        {
            controller.fillBar = frontBar;
            controller.underFillBar = backBar;
            controller.barTransform = backBar.Rect;
            controller.gauge = arrow;
            controller.transition = arrowFade;
        });
    }

    /// <summary>Creates a bar of separate parts. The value is the number of parts that are lit.</summary>
    public static BarCountView AddSegmentedProgressBar(this SceneObject parent, int partCount, Colour topColour, Colour bottomColour, float height = BarHeight)
    {
        var row = parent.AddRow(spacing: 6, name: "count bar").SetSize(height: height);
        return row.Add<BarCountView>(bar => bar.barObjects = [.. Enumerable.Range(1, partCount).Select(AddPart)]);

        SceneObject AddPart(int number)
        {
            var track = row.AddChild($"part {number}").SetSize(height: height, grow: 1);
            track.Add<BoxGraphic>(static shape => shape.Style = Theme.BarTrack);

            var litPart = track.AddChild("lit").FillParent();
            litPart.Add<BoxGraphic>(shape => shape.Style = Theme.CreateBarFill(topColour, bottomColour));
            litPart.IsActiveSelf = false;
            return litPart;
        }
    }

    /// <summary>Creates a progress bar with round marks. Each mark changes its look when the bar reaches it.</summary>
    public static TrailController AddProgressBarWithMarks(this SceneObject parent, float width = -1)
    {
        var (container, bar) = AddBarInContainer(parent, "trail", MarkSize + 6, width, Theme.Green, Theme.GreenBottom);

        // leaves space at both ends of the bar, because the round marks there extend beyond the bar by half their size
        bar.Rect.SizeDelta = new(-MarkSize, BarHeight);

        var marks = container.AddChild("stops").FillParent();
        return container.Add<TrailController>(trail =>
        {
            trail.fillBar = bar;
            trail.content = marks;
            trail.trailCheckItemPrefab = MarkTemplate;
        });
    }

    /// <summary>Template of a round mark on a bar: grey before it is reached, orange where the player is, green once it is passed.</summary>
    public static readonly PooledTemplate<TrailCheckItem> MarkTemplate = new("stop", static parent =>
    {
        var mark = parent.AddChild("stop");
        mark.Rect!.SizeDelta = new(MarkSize);
        mark.Add<CachedUiLayer>();
        return mark.Add<TrailCheckItem>(item =>
        {
            item.lockedObject = AddMarkDisc(mark, "ahead", Theme.GreySign, "lock_white");
            item.inProgressObject = AddMarkDisc(mark, "reached", Theme.OrangeSign, "star_white");
            item.completedObject = AddMarkDisc(mark, "passed", Theme.GreenSign, "check");
            item.inProgressFeedbacks = AddPopAnimation(mark, startScale: 1.5f);
            item.completedFeedbacks = AddPopAnimation(mark, startScale: 1.25f);
        });
    });

    /// <summary>Adds what a mark shows in one of its states. It is hidden until the mark is in this state.</summary>
    static SceneObject AddMarkDisc(SceneObject mark, string name, BoxStyle style, string icon)
    {
        var disc = mark.AddChild(name).FillParent();
        disc.IsActiveSelf = false;
        disc.Add<BoxGraphic>(shape => shape.Style = style);
        disc.AddIcon(icon).PinAt(Anchor.Centre, size: new(MarkSize * 0.5f), offset: new(0, 1.5f));
        return disc;
    }

    /// <summary>Adds an animation that enlarges the mark at once, and then lets it shrink to its normal size.</summary>
    static FeedbacksSystem AddPopAnimation(SceneObject mark, float startScale)
    {
        var settings = new TweenSettings { movementTime = 0.35f, tweenType = Ease.BackOut };
        return mark.Add<FeedbacksSystem>(system => system.Add(new ScaleTweenFeedback
        {
            targetsScaleTweenSettings = [new(mark, settings, [new(startScale), Vector3.One])],
        }));
    }

    /// <summary>Creates a bar inside a taller object. Marks are added to that object, because the bar would cut them off.</summary>
    static (SceneObject Container, FillBar Bar) AddBarInContainer(SceneObject parent,
        string name, float height, float width, Colour topColour, Colour bottomColour)
    {
        var container = parent.AddChild(name).SetSize(width, height);
        container.Rect!.SizeDelta = new(MathF.Max(width, MinWidth), height);

        var bar = container.AddAnimatedProgressBar(topColour, bottomColour, BarHeight);
        CentreVertically(bar.Object);
        return (container, bar);
    }

    /// <summary>Stretches the bar over the width of its parent, at half of the parent's height.</summary>
    static void CentreVertically(SceneObject bar)
    {
        bar.FillParent();
        bar.Rect!.AnchorMin = Anchor.Left;
        bar.Rect.AnchorMax = Anchor.Right;
        bar.Rect.SizeDelta = new(0, BarHeight);
    }
}
