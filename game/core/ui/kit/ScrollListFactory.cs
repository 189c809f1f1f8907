namespace Vantor.UI.Kit;

/// <summary>Creates scrolling lists and grids that reuse their cells.</summary>
public static class ScrollListFactory
{
    const float BarWidth = 8;

    /// <summary>Creates the frame of a list: a view with an optional scrollbar. The component <typeparamref name="TView"/> creates and places the
    /// cells.</summary>
    public static TView AddCellList<TView>(this SceneObject parent, float height,
        Action<TView>? configure = null, bool isHorizontal = false, bool hasScrollbar = true, string name = "list")
        where TView : Component, ICellListView, new()
    {
        var list = parent.AddChild(name).SetSize(height: height);
        list.Rect!.SizeDelta = new(list.Rect.SizeDelta.X, height);
        list.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var view = list.AddChild("view");
        view.FillParent();
        view.Add<ClipMask>(mask => mask.UnclippedMargin = isHorizontal ? new(0, Theme.CardOverhang) : new(Theme.CardOverhang, 0));
        if (hasScrollbar)
            view.Rect!.OffsetMax = isHorizontal ? Vector2.Zero : new(-BarWidth - Theme.SpacingXS, 0);
        if (hasScrollbar && isHorizontal)
            view.Rect!.OffsetMin = new(0, BarWidth + Theme.SpacingXS);
        var bar = hasScrollbar ? list.AddScrollbar(isHorizontal) : null;
        list.Add<Scroller>(scroller =>
        {
            scroller.Viewport = view.Rect;
            scroller.Scrollbar = bar;
            scroller.ScrollDirection = isHorizontal ? ScrollDirection.Horizontal : ScrollDirection.Vertical;
        });
        return list.Add<TView>(cells =>
        {
            cells.cellContainer = view;
            configure?.Invoke(cells);
        });
    }

    public static Scrollbar AddScrollbar(this SceneObject list, bool isHorizontal)
    {
        var track = list.AddChild("scrollbar").FillParent();
        if (isHorizontal)
        {
            track.Rect!.AnchorMax = new(1, 0);
            track.Rect.OffsetMax = new(0, BarWidth);
        }
        else
        {
            track.Rect!.AnchorMin = new(1, 0);
            track.Rect.OffsetMin = new(-BarWidth, 0);
        }

        track.Add<BoxGraphic>(shape => shape.Style = Theme.ScrollTrack);
        var handle = track.AddChild("handle");
        handle.Add<CachedUiLayer>();
        handle.Add<BoxGraphic>(shape => shape.Style = Theme.ScrollHandle);
        return track.Add<Scrollbar>(bar =>
        {
            bar.Handle = handle.Rect!;
            bar.IsHorizontal = isHorizontal;
        });
    }
}
