namespace Vantor.Effects;

/// <summary>Calculates how much an effect would hide of the texts, buttons and objects around its target. Effects use it to find a good position.</summary>
/// <param name="effectsCanvas">The canvas that shows the effects.</param>
public sealed class OverlapCostCalculator(Canvas effectsCanvas)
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

    /// <summary>The areas that effects should avoid, each with its penalty per square unit.</summary>
    readonly List<(Box2 Box, float Weight)> coveredElements = [];

    /// <summary>Only used while elements are collected. This list is kept, so that no new one is needed each time.</summary>
    readonly List<ObjectEffectBase> effects = [];
    Box2 targetRect;

    Box2 ScreenRect => effectsCanvas.Rect.LocalBounds;

    /// <summary>Collects the elements that are now visible around a target.</summary>
    /// <param name="effectToPlace">The effect that needs a position. Its own elements aren't collected.</param>
    public void CollectVisibleElementsAround(EffectReferences target, ObjectEffectBase effectToPlace)
    {
        coveredElements.Clear();
        targetRect = target.targetValues.rect;

        // the 3D world comes first, because a large background of the interface can hide its objects
        AddWorldObjects(target.targetObject);
        AddInterfaceElements(target.targetObject);
        AddOtherEffects(effectToPlace);
    }

    /// <summary>Adds the items of the 3D world that are visible now, except for the target.</summary>
    void AddWorldObjects(SceneObject targetObject)
    {
        foreach (var body in effectsCanvas.World.Colliders)
        {
            var isItem = body.Object.Layer == (int)LayerType.ITEM;
            var isTarget = body.Object == targetObject;
            if (!isItem || isTarget)
                continue;

            var areaOnScreen = effectsCanvas.World.Cameras.WorldToScreen(body.WorldBounds);
            if (areaOnScreen is not null)
                AddRelevantElement(ConvertToCanvas(areaOnScreen.Value), WorldObjectWeight);
        }
    }

    void AddInterfaceElements(SceneObject targetObject)
    {
        // while a popup is open, effects only point at objects in it, and everything behind it is hidden
        var popupCanvas = GameData.Pages.HasPopupOpen ? ObjectEffectsController.FindOutermostCanvas(targetObject) : null;

        var canvases = effectsCanvas.World.Ui.Canvases;
        for (var index = 0; index < canvases.Count; index++)
        {
            var canvas = canvases[index];
            var isBehindPopup = canvas.SortOrder < popupCanvas?.SortOrder;
            if (canvas != effectsCanvas && !isBehindPopup)
                CollectElementsFrom(canvas.Object, ScreenRect);
        }
    }

    void AddOtherEffects(ObjectEffectBase effectToPlace)
    {
        effects.Clear();
        effectsCanvas.Object.GetAllInBranch(results: effects);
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
        var offScreenArea = GetArea(area) - GetArea(area.Intersect(ScreenRect));
        var cost = OffScreenWeight * offScreenArea;
        foreach (var (box, weight) in coveredElements)
            cost += weight * GetArea(area.Intersect(box));
        return cost;
    }

    static float GetArea(in Box2 box) => box.IsEmpty ? 0 : box.Width * box.Height;

    /// <summary>Adds an element of the interface, and all elements that are part of it.</summary>
    /// <param name="visibleArea">The part of the canvas in which the element can be seen. Scrolling lists hide everything outside their own area.</param>
    void CollectElementsFrom(SceneObject element, Box2 visibleArea)
    {
        if (!element.IsActiveSelf || element.Rect is null)
            return;

        var isTransparent = element.Get<CanvasGroup>() is { Alpha: < MinVisibleAlpha };
        if (isTransparent)
            return;

        var box = ConvertToCanvas(element.Rect.WorldBounds);
        if (IsLargeBackground(element, box))
            RemoveElementsBehind(box);

        // a clip mask hides everything outside the element's own box
        if (element.Get<ClipMask>() is not null)
            visibleArea = visibleArea.Intersect(box);
        AddVisibleElement(element, box, visibleArea);

        // leave out nested canvases, because AddInterfaceElements calls this method for each canvas
        for (var index = 0; index < element.Children.Count; index++)
            if (element.Children[index].Get<Canvas>() is null)
                CollectElementsFrom(element.Children[index], visibleArea);
    }

    bool IsLargeBackground(SceneObject element, in Box2 box) =>
        GetArea(box) > MaxElementFraction * GetArea(ScreenRect)
        && element.Get<BoxGraphic>() is { Enabled: true, Style.FillColour.A: > MinCoveringAlpha };

    void RemoveElementsBehind(Box2 background) =>
        coveredElements.RemoveAll(element => background.Contains(element.Box.Min) && background.Contains(element.Box.Max));

    /// <summary>Adds an element, unless it is invisible. Its kind and its size determine the penalty for covering it.</summary>
    void AddVisibleElement(SceneObject element, in Box2 box, in Box2 visibleArea)
    {
        if (element.Get<IClickable>() is not null)
        {
            AddRelevantElement(box.Intersect(visibleArea), ButtonWeight);
            return;
        }

        var graphic = element.Get<Graphic>();
        if (graphic is null or { IsInvisible: true })
            return;

        if (graphic is Text text)
        {
            AddRelevantElement(GetTextArea(text, box).Intersect(visibleArea), TextWeight);
            return;
        }

        // large pictures may be covered more than small ones
        var pictureWeight = MathF.Min(1, MaxFullWeightArea / GetArea(box));
        AddRelevantElement(box.Intersect(visibleArea), pictureWeight);
    }

    /// <summary>
    /// Adds an element's box to the areas that an effect should avoid. Leaves out invisible elements, backgrounds, and what belongs to the effect's target.
    /// </summary>
    void AddRelevantElement(in Box2 box, float weight)
    {
        var isContainerOrBackground = GetArea(box) >= MaxElementFraction * GetArea(ScreenRect);
        if (box.IsEmpty || isContainerOrBackground)
            return;

        // the element contains the middle of the target, or lies on the target
        var belongsToTarget = box.Contains(targetRect.Centre) || targetRect.Contains(box.Centre);
        if (!belongsToTarget)
            AddAvoidedArea(box, weight);
    }

    /// <summary>Returns the area that the letters of a text cover. It can be smaller than the text's rectangle.</summary>
    static Box2 GetTextArea(Text text, in Box2 textRect)
    {
        // the size of the letters is measured in units of the text, which can be larger or smaller than those of this canvas
        var scale = textRect.Width / MathF.Max(1, text.Rect.Width);
        var size = text.Layout.Size * scale;

        // where the letters lie in the free space: 0 is left or bottom, 1 is right or top
        var x = text.Style.Align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f };
        var y = text.Style.VerticalAlign switch { TextVerticalAlign.Top => 1, TextVerticalAlign.Bottom => 0, _ => 0.5f };
        var freeSpace = textRect.Size - size;
        return Box2.FromSize(textRect.Min + freeSpace * new Vector2(x, y), size);
    }

    /// <summary>Converts an area of the screen, in pixels, to the coordinates of the canvas that shows the effects.</summary>
    Box2 ConvertToCanvas(in Box2 pixels)
    {
        var canvasCentre = effectsCanvas.ConvertToScreen(Vector2.Zero);
        var pixelsPerUnit = effectsCanvas.PixelsPerUnit;
        return new((pixels.Min - canvasCentre) / pixelsPerUnit, (pixels.Max - canvasCentre) / pixelsPerUnit);
    }
}
