namespace Vantor.UI.Kit;

/// <summary>Creates progress bars with marks on them: a moving icon, an arrow, or round marks at equal distances.</summary>
public static class MarkedProgressBarFactory
{
    const float StopSize = 40, BarHeight = 16;

    /// <summary>Creates a progress bar with an icon at the end of its filled part.</summary>
    public static FillBar AddBarWithMovingIcon(this SceneObject parent, string icon, Colour topColour, Colour bottomColour, float width = -1)
    {
        var (container, bar) = AddBarInContainer(parent, "ridden bar", 34, width, topColour, bottomColour);
        var movingIcon = container.AddIcon(icon).Object.PinAt(Anchor.Centre, size: new(34));
        bar.Object.Add<EdgeBar>(edge =>
        {
            edge.fillBar = bar;
            edge.edgeRect = movingIcon.Rect!;
        });
        return bar;
    }

    /// <summary>Creates two bars on top of each other. The front one moves quickly to a new value, and the back one follows slowly.
    /// Until they are equal, an arrow marks the value of the back one.</summary>
    public static BarGaugeController AddComparisonBars(this SceneObject parent, Colour topColour, Colour bottomColour, float width = -1)
    {
        var (container, backBar) = AddBarInContainer(parent, "compared bars", 44, width, Theme.Gold, Theme.OrangeBottom);
        backBar.effectSpeed = 1.6f;
        var frontBar = container.AddAnimatedProgressBar(topColour, bottomColour, BarHeight);
        frontBar.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        CentreVertically(frontBar.Object);
        frontBar.effectSpeed = 16;
        var mark = container.AddChild("mark").PinAt(Anchor.Top, size: new(22));
        mark.Add<CachedUiLayer>();
        mark.AddIcon("open").FillParent();
        var fade = mark.Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.2f);
        fade.SetState(false);
        return container.Add<BarGaugeController>(controller =>
        {
            controller.fillBar = frontBar;
            controller.underFillBar = backBar;
            controller.barTransform = backBar.Rect;
            controller.gauge = mark;
            controller.transition = fade;
        });
    }

    /// <summary>Creates a bar of separate parts. The value is the number of parts that are lit.</summary>
    public static BarCountView AddSegmentedProgressBar(this SceneObject parent, int partCount, Colour topColour, Colour bottomColour, float height = BarHeight)
    {
        var row = parent.AddRow(null, 6, name: "count bar").SetSize(height: height);
        return row.Add<BarCountView>(count => count.barObjects = [.. Enumerable.Range(1, partCount).Select(part =>
        {
            var track = row.AddChild($"part {part}").SetSize(height: height, grow: 1);
            track.Add<BoxGraphic>(static shape => shape.Style = Theme.BarTrack);
            var lit = track.AddChild("lit").FillParent();
            lit.Add<BoxGraphic>(shape => shape.Style = Theme.CreateBarFill(topColour, bottomColour));
            lit.IsActiveSelf = false;
            return lit;
        })]);
    }

    /// <summary>Creates a progress bar with round marks, called stops. Each stop changes its look when the bar reaches it.</summary>
    public static TrailController AddMilestoneProgressBar(this SceneObject parent, float width = -1)
    {
        var (container, bar) = AddBarInContainer(parent, "trail", StopSize + 6, width, Theme.Green, Theme.GreenBottom);
        // leaves space at both ends of the bar, because the round marks there extend beyond the bar by half their size
        bar.Rect.SizeDelta = new(-StopSize, BarHeight);
        var stops = container.AddChild("stops").FillParent();
        return container.Add<TrailController>(trail =>
        {
            trail.fillBar = bar;
            trail.content = stops;
            trail.trailCheckItemPrefab = MilestoneTemplate;
        });
    }

    /// <summary>Template of a round stop on a bar: grey before it is reached, orange where the player is, green once it is passed.</summary>
    public static readonly PooledTemplate<TrailCheckItem> MilestoneTemplate = new("stop", static parent =>
    {
        var stop = parent.AddChild("stop");
        stop.Rect!.SizeDelta = new(StopSize);
        stop.Add<CachedUiLayer>();
        return stop.Add<TrailCheckItem>(item =>
        {
            item.lockedObject = Face("ahead", Theme.UpcomingStop, "lock_white");
            item.inProgressObject = Face("reached", Theme.ReachedStop, "star_white");
            item.completedObject = Face("passed", Theme.PassedStop, "check");
            item.inProgressFeedbacks = Pops(1.5f);
            item.completedFeedbacks = Pops(1.25f);
        });

        SceneObject Face(string name, BoxStyle style, string icon)
        {
            var face = stop.AddChild(name).FillParent();
            face.IsActiveSelf = false;
            face.Add<BoxGraphic>(shape => shape.Style = style);
            face.AddIcon(icon).PinAt(Anchor.Centre, size: new(StopSize * 0.5f), offset: new(0, 1.5f));
            return face;
        }

        FeedbacksSystem Pops(float size) => stop.Add<FeedbacksSystem>(system => system.Add(new ScaleTweenFeedback
        {
            targetsScaleTweenSettings = [new(stop, new TweenSettings { movementTime = 0.35f, tweenType = Ease.BackOut }, [new(size), Vector3.One])],
        }));
    });

    /// <summary>Creates a bar inside a taller object. Marks are added to that object, because the bar would cut them off.</summary>
    static (SceneObject Container, FillBar Bar) AddBarInContainer(SceneObject parent,
        string name, float height, float width, Colour topColour, Colour bottomColour)
    {
        var container = parent.AddChild(name).SetSize(width, height);
        container.Rect!.SizeDelta = new(MathF.Max(width, 100), height);
        var bar = container.AddAnimatedProgressBar(topColour, bottomColour, BarHeight);
        CentreVertically(bar.Object);
        return (container, bar);
    }

    static void CentreVertically(SceneObject bar)
    {
        bar.FillParent();
        bar.Rect!.AnchorMin = new(0, 0.5f);
        bar.Rect.AnchorMax = new(1, 0.5f);
        bar.Rect.SizeDelta = new(0, BarHeight);
    }
}
