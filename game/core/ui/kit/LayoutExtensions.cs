namespace Vantor.UI.Kit;

/// <summary>Methods that arrange the objects of a page. They add a child, or set the size or position of an object.</summary>
public static class LayoutExtensions
{
    public static SceneObject AddChild(this SceneObject parent, string name) => new(name, parent, rect: true);

    /// <summary>Adds a child that places its own children below each other, over its full width.</summary>
    /// <param name="buildContent">Adds the children. Without it, the caller adds them to the returned column.</param>
    public static SceneObject AddColumn(this SceneObject parent,
        Action<SceneObject>? buildContent = null, float spacing = Theme.SpacingS, Insets padding = default, string name = "column") =>
        AddLinearLayout<ColumnLayout>(parent, name, buildContent, spacing, padding);

    /// <summary>Adds a child that places its own children side by side, over its full height.</summary>
    /// <param name="buildContent">Adds the children. Without it, the caller adds them to the returned row.</param>
    public static SceneObject AddRow(this SceneObject parent,
        Action<SceneObject>? buildContent = null, float spacing = Theme.SpacingS, Insets padding = default, string name = "row") =>
        AddLinearLayout<RowLayout>(parent, name, buildContent, spacing, padding);

    static SceneObject AddLinearLayout<T>(SceneObject parent, string name, Action<SceneObject>? buildContent, float spacing, Insets padding)
        where T : LinearLayout, new()
    {
        var rowOrColumn = parent.AddChild(name);
        rowOrColumn.Add<T>(layout =>
        {
            layout.Spacing = spacing;
            layout.Padding = padding;
        });
        buildContent?.Invoke(rowOrColumn);
        return rowOrColumn;
    }

    /// <summary>Moves the children of a row or column to a point of it, such as <see cref="Anchor.Centre"/>.
    /// They keep their own sizes, instead of being stretched over the row's height or the column's width.</summary>
    public static SceneObject AlignChildren(this SceneObject rowOrColumn, Vector2 anchor)
    {
        var layout = rowOrColumn.Get<LinearLayout>()!;
        layout.StretchesChildrenOnCrossAxis = false;
        layout.Alignment = anchor;
        return rowOrColumn;
    }

    /// <summary>Centres the children of a row or column vertically. In a row, they keep their own heights instead of being stretched.</summary>
    public static SceneObject CentreChildrenVertically(this SceneObject rowOrColumn)
    {
        var layout = rowOrColumn.Get<LinearLayout>()!;
        if (layout is RowLayout)
            layout.StretchesChildrenOnCrossAxis = false;
        layout.Alignment = layout.Alignment with { Y = 0.5f };
        return rowOrColumn;
    }

    /// <summary>Moves the children of a row to its middle. They still get the full height of the row.</summary>
    public static SceneObject CentreChildrenHorizontally(this SceneObject row)
    {
        var layout = row.Get<RowLayout>()!;
        layout.Alignment = layout.Alignment with { X = 0.5f };
        return row;
    }

    /// <summary>Divides the width that a row has left over equally among its children.</summary>
    public static SceneObject ShareWidthAmongChildren(this SceneObject row)
    {
        row.Get<RowLayout>()!.StretchesChildrenOnMainAxis = true;
        return row;
    }

    /// <summary>Adds a child that places its own children in cells of equal size, one row after the other.</summary>
    /// <param name="columns">The number of cells in a row; 0 puts as many into a row as fit.</param>
    public static SceneObject AddGrid(this SceneObject parent, Vector2 cellSize,
        int columns = 0, float spacing = Theme.SpacingS, Action<SceneObject>? buildContent = null, string name = "grid")
    {
        var grid = parent.AddChild(name);
        grid.Add<GridLayout>(layout =>
        {
            layout.CellSize = cellSize;
            layout.ColumnCount = columns;
            layout.CellGap = new(spacing);
        });
        buildContent?.Invoke(grid);
        return grid;
    }

    /// <summary>Sets the size that the parent's layout gives to this object. A value of -1 changes nothing.</summary>
    /// <param name="grow">The object's share of the width that its row has left over, compared with the shares of its siblings.</param>
    public static SceneObject SetSize(this SceneObject target, float width = -1, float height = -1, float grow = -1)
    {
        var element = GetOrAddLayoutElement(target);
        if (width >= 0)
        {
            element.PreferredWidth = width;
            element.MinWidth = width;
        }

        if (height >= 0)
        {
            element.PreferredHeight = height;
            element.MinHeight = height;
        }

        if (grow >= 0)
            element.FlexibleWidth = grow;
        return target;
    }

    /// <summary>Sets the size of an object, whether or not its parent has a layout.</summary>
    public static SceneObject SetFixedSize(this SceneObject target, float width, float height)
    {
        target.SetSize(width, height);
        target.Rect!.SizeDelta = new(width, height);
        return target;
    }

    /// <summary>Adds an empty child that takes all space that its siblings leave.</summary>
    public static void AddFlexibleSpace(this SceneObject parent)
    {
        var element = parent.AddChild("spring").SetSize(0, 0).Get<LayoutElement>()!;
        element.FlexibleWidth = 1;
        element.FlexibleHeight = 1;
    }

    /// <summary>Places an object at a point of its parent, such as <see cref="Anchor.TopLeft"/>, so that the same point of the object lies there.
    /// The parent's layout ignores the object.</summary>
    /// <param name="offset">Moves the object from there, to the right and upwards.</param>
    public static SceneObject PinAt(this SceneObject target, Vector2 anchor, Vector2 size, Vector2 offset = default)
    {
        GetOrAddLayoutElement(target).IgnoresLayout = true;
        target.Rect!.PlaceAtAnchor(anchor, size, offset);
        return target;
    }

    /// <summary>Places a text, picture or control at a point of its parent, such as <see cref="Anchor.TopLeft"/>. The parent's layout ignores it.</summary>
    public static T PinAt<T>(this T part, Vector2 anchor, Vector2 size, Vector2 offset = default) where T : Component
    {
        part.Object.PinAt(anchor, size, offset);
        return part;
    }

    /// <summary>Stretches an object over its whole parent. The parent's layout ignores it.</summary>
    /// <param name="margin">The distance that remains to each edge of the parent. A negative one lets the object extend beyond the parent.</param>
    public static SceneObject FillParent(this SceneObject target, float margin = 0)
    {
        GetOrAddLayoutElement(target).IgnoresLayout = true;
        target.Rect!.FillParent(margin);
        return target;
    }

    /// <summary>Stretches a text, picture or control over its whole parent. The parent's layout ignores it.</summary>
    public static T FillParent<T>(this T part, float margin = 0) where T : Component
    {
        part.Object.FillParent(margin);
        return part;
    }

    static LayoutElement GetOrAddLayoutElement(SceneObject target) => target.Get<LayoutElement>() ?? target.Add<LayoutElement>();

    /// <summary>Adds an area whose content can be scrolled.</summary>
    /// <param name="buildContent">Adds the content. Without it, the caller adds it to the <see cref="ScrollView.Content"/>.</param>
    /// <param name="height">The height of the visible part; -1 if the caller sets the size.</param>
    public static ScrollView AddScrollView(this SceneObject parent, Action<SceneObject>? buildContent = null,
        float height = -1, bool isHorizontal = false, float spacing = Theme.SpacingS, Insets padding = default)
    {
        var view = parent.AddChild("scroll").SetSize(height: height);
        view.Add<ClipMask>(mask => mask.UnclippedMargin = new(Theme.CardOverhang, isHorizontal ? Theme.CardOverhang : 0));

        // the invisible background lets the player also scroll between the objects of the list
        view.Add<BoxGraphic>(shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

        var content = isHorizontal ? view.AddRow(buildContent, spacing, padding, "content") : view.AddColumn(buildContent, spacing, padding, "content");
        content.Add<CachedUiLayer>();
        content.Add<AutoSize>(fit =>
        {
            fit.FitsWidthToContent = isHorizontal;
            fit.FitsHeightToContent = !isHorizontal;
        });

        return view.Add<ScrollView>(scroll =>
        {
            scroll.Content = content.Rect!;
            scroll.ScrollsHorizontally = isHorizontal;
            scroll.ScrollsVertically = !isHorizontal;
            scroll.Scrollbar = isHorizontal ? null : view.AddScrollbar(isHorizontal);
        });
    }
}
