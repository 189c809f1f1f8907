namespace Vantor.Effects;

/// <summary>The visible texts, buttons and objects around a target. Effects use it to choose a position that hides as little of them as possible.</summary>
public sealed class CoverCostCalculator(Canvas canvas)
{
    /// <summary>The largest share of the screen that a single element may cover. Larger ones are containers or catch taps everywhere.</summary>
    const float MaxElementShare = 0.2f;

    const float MinVisibleAlpha = 0.05f;

    /// <summary>The opacity from which a large area hides what lies below it.</summary>
    const float MinCoveringAlpha = 0.5f;

    /// <summary>How much it costs to cover each kind of element. Objects in the world cost less, because their boxes are larger than they look.</summary>
    const float TextWeight = 3, ButtonWeight = 1.5f, WorldObjectWeight = 0.6f, OffScreenWeight = 3;

    /// <summary>The area up to which a picture counts in full. The larger it is beyond that, the less its covered part costs.</summary>
    const float MaxFullWeightArea = 80 * 80;

    readonly List<(Box2 Box, float Weight)> boxes = [];
    readonly List<ObjectEffectBase> effects = [];
    Box2 target;

    Box2 Screen => canvas.Rect.LocalBounds;

    /// <summary>Collects everything that is visible around a target now.</summary>
    /// <param name="viewer">The effect that looks for a position. It is ignored itself.</param>
    public void CollectElements(EffectReferences one, ObjectEffectBase viewer)
    {
        boxes.Clear();
        target = one.targetValues.rect;
        // elements below an open popup don't matter
        var lowest = DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen
            ? ObjectEffectsController.GetOutermostCanvas(one.targetObject)?.SortOrder ?? int.MinValue
            : int.MinValue;
        // go from back to front, because large areas remove what they cover
        foreach (var body in canvas.World.Colliders)
            if (body.Object.Layer == (int)LayerType.ITEM && body.Object != one.targetObject && canvas.World.Cameras.ToScreen(body.Bounds) is { } box)
                AddUnlessTarget(ToCanvas(box), WorldObjectWeight);
        var canvases = canvas.World.Ui.Canvases;
        for (var index = 0; index < canvases.Count; index++)
            if (canvases[index] != canvas && canvases[index].SortOrder >= lowest)
                CollectFrom(canvases[index].Object, Screen);
        effects.Clear();
        canvas.Object.GetAllInBranch(results: effects);
        foreach (var effect in effects)
            if (effect != viewer)
                effect.AddCoveredAreas(this);
    }

    /// <summary>Adds another area that should stay visible.</summary>
    public void Add(in Box2 box, float weight = 1) => boxes.Add((box, weight));

    /// <summary>Returns the cost of covering an area of the canvas. Parts outside the screen cost most.</summary>
    public float GetCost(in Box2 area)
    {
        var hidden = OffScreenWeight * (GetArea(area) - GetArea(area.Intersect(Screen)));
        foreach (var (box, weight) in boxes)
            hidden += weight * GetArea(area.Intersect(box));
        return hidden;
    }

    static float GetArea(in Box2 box) => box.IsEmpty ? 0 : box.Width * box.Height;

    void CollectFrom(SceneObject at, Box2 seen)
    {
        if (!at.ActiveSelf || at.Rect is not { } rect || at.Get<CanvasGroup>() is { Alpha: < MinVisibleAlpha })
            return;
        if (at.Get<Mask>() is not null)
            seen = seen.Intersect(ToCanvas(rect.WorldBounds));
        var box = ToCanvas(rect.WorldBounds);
        if (GetArea(box) > MaxElementShare * GetArea(Screen) && at.Get<BoxGraphic>() is { Enabled: true, Style.Fill.A: > MinCoveringAlpha })
            boxes.RemoveAll(below => box.Contains(below.Box.Min) && box.Contains(below.Box.Max));
        if (at.Get<IClickable>() is not null)
            AddUnlessTarget(box.Intersect(seen), ButtonWeight);
        else if (at.Get<Graphic>() is { IsInvisible: false } graphic)
            if (graphic is Text text)
                AddUnlessTarget(GetTextArea(text, box).Intersect(seen), TextWeight);
            else
                AddUnlessTarget(box.Intersect(seen), MathF.Min(1, MaxFullWeightArea / GetArea(box)));
        for (var index = 0; index < at.Children.Count; index++)
            if (at.Children[index].Get<Canvas>() is null)
                CollectFrom(at.Children[index], seen);
    }

    /// <summary>Adds an element, unless it is the target itself, contains the target or lies on it.</summary>
    void AddUnlessTarget(in Box2 box, float weight)
    {
        if (!box.IsEmpty && GetArea(box) < MaxElementShare * GetArea(Screen) && !box.Contains(target.Centre) && !target.Contains(box.Centre))
            Add(box, weight);
    }

    /// <summary>Returns the area that the letters of a text cover, which may be smaller than its rectangle.</summary>
    static Box2 GetTextArea(Text text, in Box2 room)
    {
        var size = text.Layout.Size * (room.Width / MathF.Max(1, text.Rect.Width));
        var (x, y) = (text.Style.Align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f },
            text.Style.VerticalAlign switch { TextVerticalAlign.Top => 1, TextVerticalAlign.Bottom => 0, _ => 0.5f });
        return Box2.FromSize(room.Min + (room.Size - size) * new Vector2(x, y), size);
    }

    Box2 ToCanvas(in Box2 pixels)
    {
        var (middle, unit) = (ObjectEffectHelper.LocalToWorldPosition(canvas, Vector2.Zero), canvas.ScaleFactor);
        return new((pixels.Min - middle) / unit, (pixels.Max - middle) / unit);
    }
}
