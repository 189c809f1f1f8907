namespace Vantor;

/// <summary>An area of the screen that reports when the player swipes to the left or right.</summary>
public sealed class SwipeArea : Component, IDraggable
{
    /// <summary>The shortest movement that counts as a swipe, as a fraction of the screen's width.</summary>
    const float MinDistance = 0.06f;

    /// <summary>Called after each swipe: 1 if the finger moved to the left (next page), -1 if it moved to the right (previous page).</summary>
    public Action<int> OnMoveByPages { get; set; } = static _ => { };

    protected override void OnCreated() => Object.Add<BoxGraphic>(static touched => touched.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

    bool IDraggable.OnDragBegin(Pointer pointer) => true;

    void IDraggable.OnDrag(Pointer pointer) { }

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        // positive if the finger moved to the right
        var distance = (pointer.Position.X - pointer.StartPosition.X) / World.Ui.ScreenSizeInPixels.X;
        if (MathF.Abs(distance) > MinDistance)
            OnMoveByPages(distance < 0 ? 1 : -1);
    }
}
