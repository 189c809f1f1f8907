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

        // the invisible background lets the player also scroll between the cells
        list.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

        var view = list.AddChild("view").FillParent();
        view.Add<ClipMask>(mask => mask.UnclippedMargin = isHorizontal ? new(0, Theme.CardOverhang) : new(Theme.CardOverhang, 0));

        // leaves space for the scrollbar, below a horizontal list or to the right of a vertical one
        const float barSpace = BarWidth + Theme.SpacingXS;
        if (hasScrollbar && isHorizontal)
            view.Rect!.OffsetMin = new(0, barSpace);
        else if (hasScrollbar)
            view.Rect!.OffsetMax = new(-barSpace, 0);

        var scrollbar = hasScrollbar ? list.AddScrollbar(isHorizontal) : null;
        list.Add<Scroller>(scroller =>
        {
            scroller.Viewport = view.Rect;
            scroller.Scrollbar = scrollbar;
            scroller.ScrollDirection = isHorizontal ? ScrollDirection.Horizontal : ScrollDirection.Vertical;
        });
        return list.Add<TView>(cells =>
        {
            cells.cellContainer = view;
            configure?.Invoke(cells);
        });
    }

    /// <summary>Creates a scrollbar at the lower edge of a horizontal list, or at the right edge of a vertical one.</summary>
    public static Scrollbar AddScrollbar(this SceneObject list, bool isHorizontal)
    {
        var track = list.AddChild("scrollbar").FillParent();
        if (isHorizontal)
        {
            // a strip along the lower edge
            track.Rect!.AnchorMax = Anchor.BottomRight;
            track.Rect.OffsetMax = new(0, BarWidth);
        }
        else
        {
            // a strip along the right edge
            track.Rect!.AnchorMin = Anchor.BottomRight;
            track.Rect.OffsetMin = new(-BarWidth, 0);
        }

        track.Add<BoxGraphic>(static shape => shape.Style = Theme.ScrollTrack);
        var handle = track.AddChild("handle");
        handle.Add<CachedUiLayer>();
        handle.Add<BoxGraphic>(static shape => shape.Style = Theme.ScrollHandle);
        return track.Add<Scrollbar>(bar =>
        {
            bar.Handle = handle.Rect!;
            bar.IsHorizontal = isHorizontal;
        });
    }
}
