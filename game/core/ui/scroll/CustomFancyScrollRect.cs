namespace Vantor.UI;

/// <summary>A scrolling list for any number of items, with space around and between them. Its <see cref="Engine.Scroller"/> is on the same object.</summary>
public abstract class CustomFancyScrollRect<TItemData, TContext> : CustomFancyScrollView<TItemData, TContext> where TContext : ScrollListSharedData, new()
{
    /// <summary>Tolerance for rounding errors, as a number of items. A list can be scrolled only if it exceeds its view by more than this.</summary>
    const float RoundingTolerance = 0.001f;

    /// <summary>Number of cells that are kept ready beyond each end of the view.</summary>
    public float reuseCellMarginCount;

    public float paddingHead;
    public float paddingTail;
    public float spacing;

    Scroller? cachedScroller;
    float lastViewportSize;

    protected Scroller Scroller => cachedScroller ??= Object.Get<Scroller>()!;

    /// <summary>Size of a cell in the scrolling direction.</summary>
    protected abstract float CellSize { get; }

    /// <summary>True if the list is longer than its view.</summary>
    protected virtual bool Scrollable => MaxScrollPosition > RoundingTolerance;

    /// <summary>Distance between the starts of two neighbouring cells. The following lengths are multiples of it: they count in items.</summary>
    float CellDistance => CellSize + spacing;

    /// <summary>Length of the visible area and the margins around it, in items. The area in which cells exist, 1 / cellInterval, is one item
    /// longer.</summary>
    float ScrollLength => 1 / MathF.Max(cellInterval, 0.01f) - 1;

    /// <summary>Length of the visible area, in items.</summary>
    float ViewportLength => ScrollLength - 2 * reuseCellMarginCount;

    /// <summary>Length of the visible area that a single item leaves free, in items.</summary>
    float ViewportLengthBesideItem => ScrollLength - (1 + 2 * reuseCellMarginCount);

    /// <summary>Length of the space before the first item, in items. Half a <see cref="spacing"/> already belongs to that item.</summary>
    float PaddingHeadLength => (paddingHead - 0.5f * spacing) / CellDistance;

    /// <summary>Distance that can be scrolled, in items.</summary>
    float MaxScrollPosition => ItemsSource.Count - ScrollLength + 2 * reuseCellMarginCount + (paddingHead + paddingTail - spacing) / CellDistance;

    /// <summary>Index of the last item, but at least 1, because other values are divided by it.</summary>
    int LastItemIndex => Math.Max(ItemsSource.Count - 1, 1);

    protected override void Initialize()
    {
        Context.ScrollDirection = Scroller.ScrollDirection;
        Context.CalculateScrollSize = CalculateScrollSize;
        AdjustCellIntervalAndScrollOffset();
        Scroller.ValueChanged = OnScrollerValueChanged;
    }

    (float ScrollSize, float ReuseMargin) CalculateScrollSize()
    {
        var reuseMargin = CellDistance * reuseCellMarginCount;
        var scrollSize = Scroller.ViewportSize + CellDistance + 2 * reuseMargin;
        return (scrollSize, reuseMargin);
    }

    protected override void UpdateContents(IReadOnlyList<TItemData> itemsSource)
    {
        // the cells depend on the size of the view, which the layout determines
        World.Ui.UpdateLayouts();
        AdjustCellIntervalAndScrollOffset();

        // a new list begins with the space before its first item
        var isNewList = !initialized;
        if (isNewList)
            currentPosition = -PaddingHeadLength;

        base.UpdateContents(itemsSource);
        Scroller.TotalCount = itemsSource.Count;
        RefreshScroller();
    }

    public override void Relayout() => Update(forceRefresh: false);

    public override void Refresh() => Update(forceRefresh: true);

    void Update(bool forceRefresh)
    {
        AdjustCellIntervalAndScrollOffset();
        RefreshScroller();
        base.UpdatePosition(currentPosition, forceRefresh);
    }

    /// <summary>Scrolls immediately so that an item is in the middle of the view.</summary>
    protected new void UpdatePosition(float position) => Scroller.Position = ToScrollerPosition(position, alignment: 0.5f);

    /// <summary>Scrolls immediately to an item.</summary>
    /// <param name="alignment">0 places the item at the start of the view, 1 at its end.</param>
    protected virtual void JumpTo(int itemIndex, float alignment = 0.5f) => Scroller.Position = ToScrollerPosition(itemIndex, alignment);

    /// <summary>Scrolls to an item within some seconds.</summary>
    /// <param name="alignment">0 places the item at the start of the view, 1 at its end.</param>
    protected virtual void ScrollTo(int itemIndex, float duration, float alignment = 0.5f, Action? onComplete = null) =>
        Scroller.ScrollTo(ToScrollerPosition(itemIndex, alignment), duration, onComplete);

    protected virtual void ScrollTo(int itemIndex, float duration, Ease easing, float alignment = 0.5f, Action? onComplete = null) =>
        Scroller.ScrollTo(ToScrollerPosition(itemIndex, alignment), duration, easing, onComplete);

    public void ResetScroll() => JumpTo(0);

    /// <summary>Adapts the distance between the cells, which is a fraction of the area in which cells exist, to the size of the view.</summary>
    void AdjustCellIntervalAndScrollOffset()
    {
        lastViewportSize = Scroller.ViewportSize;
        var cellAreaLength = lastViewportSize + CellDistance * (1 + 2 * reuseCellMarginCount);
        cellInterval = CellDistance / cellAreaLength;
        scrollOffset = cellInterval * (1 + reuseCellMarginCount);
    }

    /// <summary>Updates the cells when the size of the view has changed, for example with the window.</summary>
    protected override void OnLateStep()
    {
        if (initialized && Scroller.ViewportSize != lastViewportSize)
            Relayout();
    }

    /// <summary>Converts a position of the <see cref="Scroller"/> to a scroll position of this list.</summary>
    float ToFancyScrollViewPosition(float position) => position / LastItemIndex * MaxScrollPosition - PaddingHeadLength;

    float ToListPosition(float scrollerPosition) => ToFancyScrollViewPosition(scrollerPosition);

    /// <summary>Converts a scroll position of this list to a position of the <see cref="Scroller"/>. Returns 0 if the list can't be scrolled.</summary>
    float ToScrollerPosition(float position) => Scrollable ? (position + PaddingHeadLength) / MaxScrollPosition * LastItemIndex : 0;

    /// <summary>Converts a length, in items, to a distance of the <see cref="Scroller"/>.</summary>
    float ToScrollerDistance(float length) => ToScrollerPosition(length - PaddingHeadLength);

    /// <summary>Returns the position of the <see cref="Scroller"/> that shows an item at a certain place in the view.</summary>
    /// <param name="alignment">0 places the item at the start of the view, 1 at its end.</param>
    float ToScrollerPosition(float itemPosition, float alignment)
    {
        var distanceFromViewStart = alignment * ViewportLengthBesideItem;
        var viewStart = itemPosition - (distanceFromViewStart + GetSpaceAtEdge(alignment));
        return ToScrollerPosition(LimitToEnds(viewStart));
    }

    /// <summary>
    /// Returns how far an item is moved away from the nearest edge of the view, in items. This is half a <see cref="spacing"/> at the start of the view,
    /// nothing in its middle, and minus half a spacing at its end.
    /// </summary>
    float GetSpaceAtEdge(float alignment) => (1 - alignment - 0.5f) * spacing / CellDistance;

    /// <summary>Returns the nearest scroll position of this list at which the view doesn't extend beyond its ends.</summary>
    float LimitToEnds(float position)
    {
        var firstPosition = -PaddingHeadLength;
        var lastPosition = MaxScrollPosition - PaddingHeadLength;
        return Maths.Clamp(position, firstPosition, lastPosition);
    }

    /// <summary>Adapts the <see cref="Scroller"/> and its scrollbar to the number of items and the size of the view.</summary>
    void RefreshScroller()
    {
        Scroller.Draggable = Scrollable;

        // a swipe across the whole view scrolls by the length of the view
        Scroller.ScrollSensitivity = ToScrollerDistance(ViewportLength);
        Scroller.CorrectPosition(ToScrollerPosition(currentPosition));

        Scroller.Scrollbar?.Object.SetActive(Scrollable);
        UpdateScrollbarSize(ViewportLength);
    }

    void OnScrollerValueChanged(float scrollerPosition)
    {
        // a list that can't be scrolled stays at its start
        var listPosition = ToListPosition(Scrollable ? scrollerPosition : 0);
        base.UpdatePosition(listPosition, forceRefresh: false);

        var lastScrollerPosition = ItemsSource.Count - 1;
        var isPulledBeyondEnd = scrollerPosition > lastScrollerPosition;
        var isPulledBeyondStart = scrollerPosition < 0;
        if (isPulledBeyondEnd)
            ShrinkScrollbar(scrollerPosition - lastScrollerPosition);
        else if (isPulledBeyondStart)
            ShrinkScrollbar(-scrollerPosition);
    }

    /// <summary>Makes the scrollbar shorter while the player pulls the list beyond its end.</summary>
    /// <param name="offset">How far the list is pulled, as a distance of the <see cref="Scroller"/>.</param>
    void ShrinkScrollbar(float offset)
    {
        // ToListPosition subtracts the padding too, so that only the distance remains
        var visibleLength = ViewportLength - PaddingHeadLength - ToListPosition(offset);
        UpdateScrollbarSize(visibleLength);
    }

    /// <summary>Sets the length of the scrollbar's handle, if the list has a scrollbar.</summary>
    /// <param name="visibleLength">Length of the visible part of the list, in items.</param>
    void UpdateScrollbarSize(float visibleLength)
    {
        var totalLength = ItemsSource.Count + (paddingHead + paddingTail - spacing) / CellDistance;
        var visibleFraction = Math.Clamp(visibleLength / MathF.Max(totalLength, 1), 0, 1);
        Scroller.Scrollbar?.VisibleFraction = Scrollable ? visibleFraction : 1;
    }
}

/// <summary>A scrolling list whose cells share only the data in <see cref="ScrollListSharedData"/>.</summary>
public abstract class CustomFancyScrollRect<TItemData> : CustomFancyScrollRect<TItemData, ScrollListSharedData>;
