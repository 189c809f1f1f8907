namespace Vantor;

/// <summary>Tells when a finger has brushed over it, to the left or to the right.</summary>
public sealed class SwipeArea : Component, IDraggable
{
    /// <summary>Of the screen's width.</summary>
    const float Least = 0.06f;

    /// <summary>1 for whoever wants to go on to the right: the finger goes to the left.</summary>
    public Action<int> Swiped { get; set; } = static _ => { };

    protected override void OnCreated() => Object.Add<Shape>(static touched => touched.Style = BoxStyle.Plain with { Fill = Colour.Clear });

    bool IDraggable.OnDragBegin(Pointer pointer) => true;

    void IDraggable.OnDrag(Pointer pointer) { }

    void IDraggable.OnDragEnd(Pointer pointer)
    {
        var way = (pointer.Position.X - pointer.Start.X) / World.Ui.ScreenSize.X;
        if (MathF.Abs(way) > Least)
            Swiped(way < 0 ? 1 : -1);
    }
}
