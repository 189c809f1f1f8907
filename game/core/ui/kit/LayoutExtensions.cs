namespace Vantor.UI.Kit;

/// <summary>Methods that arrange the objects of a page. They add a child, or set the size or position of an object.</summary>
public static class LayoutExtensions
{
    public static SceneObject AddChild(this SceneObject parent, string name) => new(name, parent, rect: true);

    /// <summary>Adds a child that places its own children below each other, over its full width.</summary>
    public static SceneObject AddColumn(this SceneObject parent,
        Action<SceneObject>? buildContent = null, float spacing = Theme.SpacingS, Insets padding = default, string name = "column") =>
        AddLinearLayout<ColumnLayout>(parent, name, buildContent, spacing, padding);

    /// <summary>Adds a child that places its own children side by side.</summary>
    public static SceneObject AddRow(this SceneObject parent,
        Action<SceneObject>? buildContent = null, float spacing = Theme.SpacingS, Insets padding = default, string name = "row") =>
        AddLinearLayout<RowLayout>(parent, name, buildContent, spacing, padding);

    /// <summary>Centres the children of a row vertically. They keep their own heights instead of being stretched.</summary>
    public static SceneObject CentreChildren(this SceneObject row)
    {
        var group = row.Get<RowLayout>()!;
        group.StretchesChildrenOnCrossAxis = false;
        group.Alignment = new(0, 0.5f);
        return row;
    }

    static SceneObject AddLinearLayout<T>(SceneObject parent, string name, Action<SceneObject>? buildContent, float spacing, Insets padding)
        where T : LinearLayout, new()
    {
        var line = parent.AddChild(name);
        line.Add<T>(group =>
        {
            group.Spacing = spacing;
            group.Padding = padding;
        });
        buildContent?.Invoke(line);
        return line;
    }

    public static SceneObject AddGrid(this SceneObject parent, Vector2 cellSize,
        int columns = 0, float spacing = Theme.SpacingS, Action<SceneObject>? buildContent = null, string name = "grid")
    {
        var grid = parent.AddChild(name);
        grid.Add<GridLayout>(group =>
        {
            group.CellSize = cellSize;
            group.ColumnCount = columns;
            group.CellGap = new(spacing);
        });
        buildContent?.Invoke(grid);
        return grid;
    }

    /// <summary>Sets the size that the parent's layout gives to this object. A width or height of -1 uses the size of the object's content.</summary>
    public static SceneObject SetSize(this SceneObject target, float width = -1, float height = -1, float grow = -1)
    {
        var element = target.Get<LayoutElement>() ?? target.Add<LayoutElement>();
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

    /// <summary>Adds an empty child that takes all space that its siblings leave.</summary>
    public static void AddFlexibleSpace(this SceneObject parent)
    {
        var element = parent.AddChild("spring").SetSize(0, 0).Get<LayoutElement>()!;
        element.FlexibleWidth = 1;
        element.FlexibleHeight = 1;
    }

    /// <summary>Places an object at a point of its parent, such as <see cref="Anchor.TopLeft"/>. The same point of the object lies there, moved by the offset. The
    /// parent's layout ignores the object.</summary>
    public static SceneObject PinAt(this SceneObject target, Vector2 anchor, Vector2 size, Vector2 offset = default)
    {
        (target.Get<LayoutElement>() ?? target.Add<LayoutElement>()).IgnoresLayout = true;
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
    public static SceneObject FillParent(this SceneObject target, float margin = 0)
    {
        (target.Get<LayoutElement>() ?? target.Add<LayoutElement>()).IgnoresLayout = true;
        target.Rect!.FillParent(margin);
        return target;
    }

    /// <summary>Stretches a text, picture or control over its whole parent. The parent's layout ignores it.</summary>
    public static T FillParent<T>(this T part, float margin = 0) where T : Component
    {
        part.Object.FillParent(margin);
        return part;
    }

    /// <summary>Adds a scroll view. <paramref name="buildContent"/> adds its content.</summary>
    public static ScrollView AddScrollView(this SceneObject parent, Action<SceneObject> buildContent,
        float height = -1, bool isHorizontal = false, float spacing = Theme.SpacingS, Insets padding = default)
    {
        var view = parent.AddChild("scroll").SetSize(height: height);
        view.Add<ClipMask>(mask => mask.UnclippedMargin = new(Theme.CardOverhang, isHorizontal ? Theme.CardOverhang : 0));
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
