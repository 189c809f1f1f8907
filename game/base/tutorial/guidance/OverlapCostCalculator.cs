namespace Vantor.Effects;

/// <summary>Calculates how much an effect would hide of the texts, buttons and objects around its target. Effects use it to find a good position.</summary>
public sealed class OverlapCostCalculator(Canvas canvas)
{
    /// <summary>Elements that fill a larger part of the screen than this are ignored, because they are containers or backgrounds.</summary>
    const float MaxElementFraction = 0.2f;

    /// <summary>Elements with a lower opacity than this are ignored, because they are nearly invisible.</summary>
    const float MinVisibleAlpha = 0.05f;

    /// <summary>Elements behind a large background are ignored if the opacity of this background is higher than this value.</summary>
    const float MinCoveringAlpha = 0.5f;

    /// <summary>Penalties per square unit for placing an effect over a text, a button or an object of the 3D world, or outside the screen.</summary>
    const float TextWeight = 3, ButtonWeight = 1.5f, WorldObjectWeight = 0.6f, OffScreenWeight = 3;

    /// <summary>
    /// The largest area of a picture, in square canvas units, that has the full penalty of 1 per unit if an effect covers it. Larger pictures have a lower
    /// penalty per unit.
    /// </summary>
    const float MaxFullWeightArea = 80 * 80;

    readonly List<(Box2 Box, float Weight)> coveredElements = [];
    readonly List<ObjectEffectBase> effects = [];
    Box2 targetRect;

    Box2 ScreenRect => canvas.Rect.LocalBounds;

    /// <summary>Collects the elements that are now visible around a target.</summary>
    /// <param name="effectToPlace">The effect that needs a position. Its own elements aren't collected.</param>
    public void CollectVisibleElementsAround(EffectReferences target, ObjectEffectBase effectToPlace)
    {
        coveredElements.Clear();
        targetRect = target.targetValues.rect;

        // ignore elements below an open popup
        var lowestSortOrder = GameData.Pages.HasPopupOpen
            ? ObjectEffectsController.GetOutermostCanvas(target.targetObject)?.SortOrder ?? int.MinValue
            : int.MinValue;

        // add the objects of the 3D world first, so that they are removed from the list again if a large background of the interface hides them
        foreach (var body in canvas.World.Colliders)
            if (body.Object.Layer == (int)LayerType.ITEM && body.Object != target.targetObject
                && canvas.World.Cameras.WorldToScreen(body.WorldBounds) is { } box)
                AddElementUnlessTarget(ConvertToCanvas(box), WorldObjectWeight);
        var canvases = canvas.World.Ui.Canvases;
        for (var index = 0; index < canvases.Count; index++)
            if (canvases[index] != canvas && canvases[index].SortOrder >= lowestSortOrder)
                CollectElementsFrom(canvases[index].Object, ScreenRect);
        effects.Clear();
        canvas.Object.GetAllInBranch(results: effects);
        foreach (var effect in effects)
            if (effect != effectToPlace)
                effect.AddCoveredAreas(this);
    }

    /// <summary>Adds another area that effects should not cover.</summary>
    public void AddAvoidedArea(in Box2 box, float weight = 1) => coveredElements.Add((box, weight));

    /// <summary>
    /// Returns the penalty for placing an effect in this area of the canvas. The penalty grows with the parts that cover other elements or lie outside the
    /// screen.
    /// </summary>
    public float GetOverlapCost(in Box2 area)
    {
        var cost = OffScreenWeight * (GetArea(area) - GetArea(area.Intersect(ScreenRect)));
        foreach (var (box, weight) in coveredElements)
            cost += weight * GetArea(area.Intersect(box));
        return cost;
    }

    static float GetArea(in Box2 box) => box.IsEmpty ? 0 : box.Width * box.Height;

    void CollectElementsFrom(SceneObject element, Box2 visibleArea)
    {
        if (!element.IsActiveSelf || element.Rect is not { } rect || element.Get<CanvasGroup>() is { Alpha: < MinVisibleAlpha })
            return;

        if (element.Get<ClipMask>() is not null)
            visibleArea = visibleArea.Intersect(ConvertToCanvas(rect.WorldBounds));
        var box = ConvertToCanvas(rect.WorldBounds);
        if (GetArea(box) > MaxElementFraction * GetArea(ScreenRect) && element.Get<BoxGraphic>() is { Enabled: true, Style.FillColour.A: > MinCoveringAlpha })
            coveredElements.RemoveAll(below => box.Contains(below.Box.Min) && box.Contains(below.Box.Max));
        if (element.Get<IClickable>() is not null)
            AddElementUnlessTarget(box.Intersect(visibleArea), ButtonWeight);
        else if (element.Get<Graphic>() is { IsInvisible: false } graphic)
            if (graphic is Text text)
                AddElementUnlessTarget(GetTextArea(text, box).Intersect(visibleArea), TextWeight);
            else
                AddElementUnlessTarget(box.Intersect(visibleArea), MathF.Min(1, MaxFullWeightArea / GetArea(box)));
        for (var index = 0; index < element.Children.Count; index++)
            if (element.Children[index].Get<Canvas>() is null)
                CollectElementsFrom(element.Children[index], visibleArea);
    }

    /// <summary>
    /// Adds an element's box to the areas that an effect should avoid, unless the element contains the effect's target or lies on that target.
    /// </summary>
    void AddElementUnlessTarget(in Box2 box, float weight)
    {
        if (!box.IsEmpty && GetArea(box) < MaxElementFraction * GetArea(ScreenRect) && !box.Contains(targetRect.Centre) && !targetRect.Contains(box.Centre))
            AddAvoidedArea(box, weight);
    }

    /// <summary>Returns the area that the letters of a text cover. It can be smaller than the text's rectangle.</summary>
    static Box2 GetTextArea(Text text, in Box2 textRect)
    {
        var size = text.Layout.Size * (textRect.Width / MathF.Max(1, text.Rect.Width));
        var x = text.Style.Align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f };
        var y = text.Style.VerticalAlign switch { TextVerticalAlign.Top => 1, TextVerticalAlign.Bottom => 0, _ => 0.5f };
        return Box2.FromSize(textRect.Min + (textRect.Size - size) * new Vector2(x, y), size);
    }

    Box2 ConvertToCanvas(in Box2 pixels)
    {
        var middle = ObjectEffectHelper.LocalToWorldPosition(canvas, Vector2.Zero);
        var unit = canvas.PixelsPerUnit;
        return new((pixels.Min - middle) / unit, (pixels.Max - middle) / unit);
    }
}
