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

    float CellDistance => CellSize + spacing;

    // number of items that fit into the visible area and the margins around it; 1 / cellInterval counts one item more
    float ScrollLength => 1 / MathF.Max(cellInterval, 0.01f) - 1;
    // length of the visible area, as a number of items
    float ViewportLength => ScrollLength - 2 * reuseCellMarginCount;
    // length of the space before the first item, as a number of items
    float PaddingHeadLength => (paddingHead - 0.5f * spacing) / CellDistance;
    // distance that can be scrolled, as a number of items
    float MaxScrollPosition => ItemsSource.Count - ScrollLength + 2 * reuseCellMarginCount + (paddingHead + paddingTail - spacing) / CellDistance;
    int LastItemIndex => Math.Max(ItemsSource.Count - 1, 1);

    protected override void Initialize()
    {
        Context.ScrollDirection = Scroller.ScrollDirection;
        Context.CalculateScrollSize = () =>
        {
            var reuseMargin = CellDistance * reuseCellMarginCount;
            return (Scroller.ViewportSize + CellDistance + 2 * reuseMargin, reuseMargin);
        };
        AdjustCellIntervalAndScrollOffset();
        Scroller.ValueChanged = OnScrollerValueChanged;
    }

    protected override void UpdateContents(IReadOnlyList<TItemData> itemsSource)
    {
        World.Ui.UpdateLayouts();
        AdjustCellIntervalAndScrollOffset();
        if (!initialized)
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
    protected new void UpdatePosition(float position) => Scroller.Position = ToScrollerPosition(position, 0.5f);

    /// <param name="alignment">0 places the item at the start of the view, 1 at its end.</param>
    protected virtual void JumpTo(int itemIndex, float alignment = 0.5f) => Scroller.Position = ToScrollerPosition(itemIndex, alignment);

    protected virtual void ScrollTo(int itemIndex, float duration, float alignment = 0.5f, Action? onComplete = null) =>
        Scroller.ScrollTo(ToScrollerPosition(itemIndex, alignment), duration, onComplete);

    protected virtual void ScrollTo(int itemIndex, float duration, Ease easing, float alignment = 0.5f, Action? onComplete = null) =>
        Scroller.ScrollTo(ToScrollerPosition(itemIndex, alignment), duration, easing, onComplete);

    public void ResetScroll() => JumpTo(0);

    void AdjustCellIntervalAndScrollOffset()
    {
        lastViewportSize = Scroller.ViewportSize;
        cellInterval = CellDistance / (lastViewportSize + CellDistance * (1 + 2 * reuseCellMarginCount));
        scrollOffset = cellInterval * (1 + reuseCellMarginCount);
    }

    /// <summary>Updates the cells when the size of the view has changed, for example with the window.</summary>
    protected override void OnLateStep()
    {
        if (initialized && Scroller.ViewportSize != lastViewportSize)
            Relayout();
    }

    float ToFancyScrollViewPosition(float position) => position / LastItemIndex * MaxScrollPosition - PaddingHeadLength;

    /// <summary>Converts a scroll position of this list to a position of the <see cref="Scroller"/>. Returns 0 if the list can't be scrolled.</summary>
    float ToScrollerPosition(float position) => Scrollable ? (position + PaddingHeadLength) / MaxScrollPosition * LastItemIndex : 0;

    float ToScrollerPosition(float position, float alignment)
    {
        var offset = alignment * (ScrollLength - (1 + 2 * reuseCellMarginCount)) + (1 - alignment - 0.5f) * spacing / CellDistance;
        return ToScrollerPosition(Maths.Clamp(position - offset, -PaddingHeadLength, MaxScrollPosition - PaddingHeadLength));
    }

    void RefreshScroller()
    {
        Scroller.Draggable = Scrollable;
        Scroller.ScrollSensitivity = ToScrollerPosition(ViewportLength - PaddingHeadLength);
        Scroller.CorrectPosition(ToScrollerPosition(currentPosition));
        if (Scroller.Scrollbar is not { } scrollbar)
            return;

        scrollbar.Object.SetActive(Scrollable);
        UpdateScrollbarSize(ViewportLength);
    }

    void OnScrollerValueChanged(float position)
    {
        base.UpdatePosition(ToFancyScrollViewPosition(Scrollable ? position : 0), forceRefresh: false);
        if (Scroller.Scrollbar is null)
            return;

        if (position > ItemsSource.Count - 1)
            ShrinkScrollbar(position - (ItemsSource.Count - 1));
        else if (position < 0)
            ShrinkScrollbar(-position);
    }

    /// <summary>Makes the scrollbar shorter while the player pulls the list beyond its end.</summary>
    void ShrinkScrollbar(float offset) => UpdateScrollbarSize(ViewportLength - PaddingHeadLength - ToFancyScrollViewPosition(offset));

    void UpdateScrollbarSize(float viewportLength) => Scroller.Scrollbar?.VisibleFraction = Scrollable
        ? Math.Clamp(viewportLength / MathF.Max(ItemsSource.Count + (paddingHead + paddingTail - spacing) / CellDistance, 1), 0, 1)
        : 1;
}

/// <summary>A scrolling list whose cells share only the data in <see cref="ScrollListSharedData"/>.</summary>
public abstract class CustomFancyScrollRect<TItemData> : CustomFancyScrollRect<TItemData, ScrollListSharedData>;
